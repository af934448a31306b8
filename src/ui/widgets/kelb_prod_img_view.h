#pragma once

#include "toolkit/pictures/image_view.h"

// A product's picture, as high as its proportions ask.
class KelbProdImgView : public ImageView {
public:
    // A square that takes no taps.
    static Ref<KelbProdImgView> withImgUrl(const QString& url, double x, double y, double width);
    // A tap opens the product's page. With a fixed height above 0 the picture fills the frame and is cropped.
    KelbProdImgView(const Json& product, double x, double y, double width, bool tappable = true, float fixedHeight = 0);

    static float getFixHeight(const Json& product, float width);

private:
    void tapImg();
    void didLoad();

    const Json product_;
};
