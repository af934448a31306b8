#pragma once

#include "toolkit/pictures/image_view.h"

// What stands at the beginning of a row: a picture, a film's still, or a grey box with the name of a forum. Each call
// ends what the one before it began.
class PostThumbnail : public ImageView {
public:
    static constexpr int side = 65;

    PostThumbnail();

    void showPicture(const QString& encodedUrl);
    // A tap plays it.
    void showFilm(const QString& videoId);
    // Nothing for an empty name.
    void showForumName(const QString& name);

private:
    void clear();

    Ref<View> box_;
    Ref<Label> name_;
};
