#pragma once

#include "toolkit/pictures/image_view.h"

// Shows the app's own picture of the same file name where there is one, and loads it from the web otherwise.
class LocalableWebImageView : public ImageView {
public:
    using ImageView::ImageView;

    void setLocalableUrl(const QString& url);
    // Waits for a picture that has not arrived yet.
    void setHightLightColor(QColor color);
    // Takes the colour off again.
    void resetSrcImage();

private:
    void didLoad(const Loaded& loaded);

    Image srcImg_;
    // Not valid unless a colour is waiting.
    QColor deferColor_;
};
