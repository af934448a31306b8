#pragma once

#include "toolkit/pictures/image_view.h"

// A picture in a description. It is 50 high until it has come, then as high as its proportions say.
class DescriptionPicture : public ImageView {
public:
    DescriptionPicture(double width, const QString& url);

    // A tap on a picture that has not come asks for it again, in place of this.
    Callback<> onOpen;
    Callback<> onResize;

    // Loads it, unless it is there, on its way or has failed.
    void show();
    // Ends its load, or takes a picture that has come out of memory. Its height stays.
    void letGo();
    bool isLoading() const { return isAsked_ && !drawnImage(); }
    // Before, its place may yet grow.
    bool knowsHeight() const { return knowsHeight_; }

private:
    void asyncDownEmbedImg();
    void tapDetailImage();
    void tapReloadDetailImg();
    void take(const Loaded& loaded);

    QString url_;
    bool isAsked_ = false;
    bool hasCome_ = false;
    bool knowsHeight_ = false;
};
