/*
 * Builds the page of an empty cart: a picture, a text and a button back to the shop, with a strip
 * of recommended products at the foot of taller screens. The constructor draws the fixed part at
 * once and then sends the request for products. The strip and its title are added when the reply
 * brings rows, so the page is complete without them if the reply is empty.
 */
#include "cart/empty/cart_no_data_view.h"

#include "analytics/recommend_tracker.h"
#include "analytics/statbox_tracker.h"
#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/net/kq_cloud.h"
#include "app/util/collection_utils.h"
#include "app/util/text_util.h"
#include "cart/cart_look.h"
#include "cart/empty/hori_card_prods_view.h"
#include "platform/core/random.h"
#include "toolkit/screens/navigation_controller.h"
#include "ui/style/decoration.h"

namespace {

constexpr auto recommendationPath = "/index.php?com=index&t=showRecommendation";
constexpr double cardImageHeight = 130;
constexpr int tallestScreenWithoutStrip = 504;

// The categories visited last share a weight of 20: "ID,WEIGHT|ID,WEIGHT".
QString likedCategories() {
    QStringList ids = RecommendTracker::sharedInstance()->getLastUpdateCateIds(5).split(u',', Qt::SkipEmptyParts);
    // The division is whole: three ids get 6 each, 18 in sum. With no ids the loop has no turn, so
    // nothing is divided by zero, and the empty result keeps `cate_like` out of the request.
    for (QString& id : ids) id = format("%@,%i", id, 20 / int(ids.size()));
    return ids.join(u'|');
}

}  // namespace

CartNoDataView::CartNoDataView() {
    const AppEnvs& envs = *IContext::getCtx()->envs;
    setFrame(QRectF(0, 0, envs.screenWidth, envs.screenHeightNoNavBar));
    setIdentifier("CartEmpty");
    setBackground(Qt::white);
    drawIt();
    if (envs.screenHeight > tallestScreenWithoutStrip) loadRecommendData();
}

void CartNoDataView::drawIt() {
    // Centres a block of 180 above the 240 kept for the strip. A height of 600 gives (600 - 180 -
    // 240) / 2 = 90, and a height below 420 gives 0 instead of a place above the edge.
    const double top = std::max(0.0, (height() - 180 - (cardImageHeight + 110)) / 2);
    const auto picture = addSubview(make<View>(QRectF(0, top, width(), 84.5)));
    picture->setContents(Image::named("pic_shoppingcart_car"), ContentMode::Center);

    const auto text = addLabel({10, picture->bottom() + 20, width() - 20, 0}, "18,#quiet,line0,center,fitHeight",
                               KQLanguage::get("LABEL.SHOPCART.EMPTY"));
    const auto button = addLabel({0, text->bottom() + 20, 0, 33}, "16,#ff8920,8,{#ff8920:1},fitWidth30,center",
                                 KQLanguage::get("GO.SHOPPING"));
    button->setCenterX(width() / 2);
    button->onTap(this, &CartNoDataView::goShopping);
}

void CartNoDataView::goShopping() {
    IContext::getCtx()->rootNavController->popToRoot();
}

void CartNoDataView::loadRecommendData() {
    Json params{{"uid", TextUtil::generateRandomStr()}, {"page", Random::below(10)}};
    if (const QString liked = likedCategories(); !liked.isEmpty()) params.set("cate_like", liked);
    // The reply may come when the page is gone, so the view is held weakly. The call is tracked in
    // either case.
    KQCloud::get(recommendationPath, params, [view = weak(this)](const Json& reply) {
        StatboxTracker::sharedIntance()->trackCall(recommendationPath, "CartNoDataView");
        if (view && reply.rows().count() > 0) view->drawRecommendProds(CollectionUtils::getRandomRows(reply.rows()));
    });
}

void CartNoDataView::drawRecommendProds(const Json& products) {
    const auto strip =
        addSubview(make<HoriCardProdsView>(products, cardImageHeight, format("%@ NoData_RecProd_Tap", CartLook::page)));
    strip->setBottom(height());

    const auto title =
        addLabel({0, strip->y() - 20, 0, 20}, "b14,black,fitWidth20,center", KQLanguage::get("JUST.FOR.YOU"));
    title->setCenterX(width() / 2);
    // The title is centred, so its x is also the width of the space to its right, and one length
    // serves both lines.
    for (const double x : {0.0, title->right()})
        addLine(x, title->centerY(), title->x(), Decoration::hairline(), "#b5b5b5");
}
