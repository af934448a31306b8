#pragma once

#include "toolkit/lists/cell.h"

class DigNumLabel;
class ReplyNumLabel;
struct ForumPost;

// A picture or film of the forum as a card. Its parts are made once.
class CommunityCardCell : public Cell {
public:
    static QSizeF sizeFor(const ForumPost& post);
    // The key that the card's counters follow; empty unless the post is just one of picture and film.
    static QString listenIdOf(const ForumPost& post);

    explicit CommunityCardCell(QRectF frame);

    void show(const ForumPost& post);
    void prepareForReuse() override;

private:
    void setImageSize(double width, double height);
    void setUserDigged();
    void loadPicture();
    void showReloadBtn(bool shown);
    void tapReloadImage();

    Ref<ImageView> image_;
    Ref<View> infoContainer_, heart_;
    Ref<Label> author_, title_, postTime_, reload_;
    Ref<DigNumLabel> diggs_;
    Ref<ReplyNumLabel> replys_;
    QString imageURL_, vcode_;
};
