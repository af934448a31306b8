/*
 * Loads a product's picture into a frame whose height follows from the product's data, and opens
 * the product on a tap. The height is worked out before the load starts, so the layout needn't
 * wait for the picture.
 */
#include "ui/widgets/kelb_prod_img_view.h"

#include "app/core/i_context.h"
#include "app/util/text_util.h"
#include "routing/route_handler.h"
#include "toolkit/motion/animation.h"

Ref<KelbProdImgView> KelbProdImgView::withImgUrl(const QString& url, double x, double y, double width) {
    return make<KelbProdImgView>(Json{{"image_url", url}}, x, y, width, false);
}

KelbProdImgView::KelbProdImgView(const Json& product, double x, double y, double width, bool tappable,
                                 float fixedHeight)
    : ImageView({x, y, width, getFixHeight(product, width)}), product_(product) {
    if (fixedHeight > 0) {
        setHeight(fixedHeight);
        setClips(true);
        setMode(ContentMode::Fill);
    }
    setImageWithURL(TextUtil::fixUrlEncode4ImageUrl(product.safeString("image_url")),
                    Completion(this, &KelbProdImgView::didLoad), SpinnerStyle::Gray);
    if (tappable) onTap(this, &KelbProdImgView::tapImg);
}

float KelbProdImgView::getFixHeight(const Json& product, float width) {
    const auto side = [&](const char* key) {
        const float pixels = product.safeFloatKeyPath(key);
        // A side of 0 counts as 361. With neither side known the ratio is 1, hence the square of
        // withImgUrl(); a 400 by 200 picture at width 100 gets height 50.
        return pixels == 0 ? 361 : pixels;
    };
    return side("image_height") / side("image_width") * width;
}

void KelbProdImgView::tapImg() {
    RouteHandler::openProdDetailFromJson(product_);
}

void KelbProdImgView::didLoad() {
    // The fade runs only at a debug level above 10; otherwise the picture simply appears.
    if (IContext::debugLevel() <= 10) return;
    setAlpha(0);
    basic(this, "show", Animated::Alpha, 1);
}
