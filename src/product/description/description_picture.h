#pragma once

#include "toolkit/pictures/image_view.h"

// A picture in a description. It is 50 high until it has come, then as high as its proportions say.
class DescriptionPicture : public ImageView {
public:
    DescriptionPicture(double width, const QString& url);

    // A tap on a picture that has not come asks for it again, in place of this.
    Callback<> onOpen;
    Callback<> onResize;

    void asyncDownEmbedImg();
    // Neither come nor failed.
    bool isAwaited() const { return !drawnImage(); }

private:
    void tapDetailImage();
    void tapReloadDetailImg();
    void take(const Loaded& loaded);

    QString url_;
    bool hasCome_ = false;
};
