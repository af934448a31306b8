#include "product/page/detail_predraw_view.h"

#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/util/text_util.h"
#include "platform/core/ratio.h"
#include "platform/device/device.h"
#include "product/page/detail_title_block.h"
#include "product/page/detail_top_prod_imgs_banner.h"
#include "toolkit/controls/ring_spinner.h"
#include "toolkit/pictures/image_view.h"
#include "ui/base/kq_ui_handler.h"
#include "ui/cells/product_cells.h"

namespace {

// On a tablet the picture takes the middle half of the width. On a phone it is fitted into a
// square as wide as the screen: at 375, a shape of 0.75 gives 281.25 x 375 and 1.5 gives 375 x
// 250, both centred. When less than 10 points would stay free at the sides, as with 0.98, it is
// widened to 375.
QRectF pictureFrame(const Json& card, int screenWidth) {
    const bool isSized = card["width"].toFloat() >= 1 && card["height"].toFloat() >= 1;
    const double shape =
        isSized ? pictureRatio(card["width"], card["height"]) : pictureRatio(card["image_width"], card["image_height"]);
    if (Device::current().isPad()) {
        const int width = screenWidth / 2;
        return QRectF((screenWidth - width) / 2.0, 0, width, width / shape);
    }
    QSizeF size(shape * screenWidth, screenWidth);
    if (shape > 1) size = {double(screenWidth), screenWidth / shape};
    if (screenWidth - size.width() < 10) size.setWidth(screenWidth);
    return {QPointF(screenWidth - size.width(), screenWidth - size.height()) / 2, size};
}

double titleY(const Json& card, int screenWidth) {
    // The square's lower edge, whatever the picture's shape.
    if (!Device::current().isPad()) return screenWidth;
    return std::trunc(screenWidth / 2 * KQUIHandler::pictureSlimness(card));
}

}  // namespace

DetailPredrawView::DetailPredrawView(const Json& card) : View(QRectF(0, 20, IContext::getCtx()->envs->screenWidth, 0)) {
    setIdentifier("ProdPredraw");
    picture_ = addSubview(make<ImageView>(pictureFrame(card, int(width()))));
    picture_->setIdentifier("ProdPredrawPicture");
    picture_->load(TextUtil::fixUrlEncode4ImageUrl(getPredrawProdImg(card)));
    DetailTopProdImgsBanner::addActivityBadge(*this, card);
    // Called before the title block is added, so only the picture and the badge are mirrored here.
    rtlChilds();

    addSubview(make<DetailTitleBlock>(inCurrentCurrency(card), QString(), true))->setY(titleY(card, int(width())));
    resizeHightToFitSubviews();
    addLoadingIndicator();
}

// The first key with a value wins; a card with none gives an empty string.
QString DetailPredrawView::getPredrawProdImg(const Json& card) {
    for (const char* key : {"image_url", "products_image", "big_image"})
        if (TextUtil::isNotEmpty(card[key])) return card[key].toText();
    return {};
}

Image DetailPredrawView::drawnImage() const {
    return picture_->drawnImage();
}

void DetailPredrawView::addLoadingIndicator() {
    const int screenHeight = IContext::getCtx()->envs->screenHeight;
    Ref<View> indicator;
    // Tall content gets a translucent band laid over it. Its y, the view's own offset of 20 and
    // its height of 50 add up to the screen's height. Shorter content gets the spinner in a box
    // below.
    if (height() > screenHeight - 80) {
        indicator = addSubview(make<View>(QRectF(0, screenHeight - 70, width(), 50)));
        indicator->setBackground(QColor::fromRgbF(1, 1, 1, 0.6f));
    } else {
        indicator = addSubview(make<View>(QRectF((width() - 80) / 2, height(), 80, 80)));
    }
    indicator->setIdentifier("PageLoading");
    const auto ring = indicator->addSubview(make<RingSpinner>(QRectF(0, 0, 40, 40)));
    ring->alignCenter();
    ring->setStroke(1.2);
    ring->setColor({0xa3, 0xb0, 0xb6});
    ring->setSecondsPerTurn(0.5);
    ring->setRadius(12);
    ring->start();
}
