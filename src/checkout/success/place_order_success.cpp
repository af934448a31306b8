/*
 * Shows the confirmation of a paid order and updates the user and session from the payment reply.
 * drawIt draws the note first and then asks the shop for a banner, so the confirmation does not
 * wait for the network. The banner comes in two steps, a reply with its address and then the
 * picture, and is appended to contents_. After each addition restack lays contents_ out and takes
 * over its bottom as the height.
 */
#include "checkout/success/place_order_success.h"

#include "app/core/app_session.h"
#include "app/core/i_context.h"
#include "app/net/kq_cloud.h"
#include "app/net/kq_img_handler.h"
#include "app/util/text_util.h"
#include "checkout/success/paid_note.h"
#include "platform/core/ratio.h"
#include "routing/route_handler.h"
#include "toolkit/pictures/image_view.h"
#include "user/kq_user.h"

namespace {

constexpr double margin = 20;

void tapPayedEvent(const QString& link) {
    if (TextUtil::isNotEmpty(link)) RouteHandler::canHandelURLByString(Link::ofShop(link));
}

}  // namespace

void PlaceOrderSuccess::drawIt() {
    setBackground(Qt::white);
    contents_ = addSubview(make<View>(QRectF(0, 0, width(), 0)));
    drawContents();
    getPayedBanner();
}

void PlaceOrderSuccess::drawContents() {
    contents_->addSubview(make<PaidNote>(payResult_, Callback<>(this, &PlaceOrderSuccess::tapMyOrders)));

    IContext* ctx = IContext::getCtx();
    const Json extra = payResult_.safeDict("extra");
    // Set before takeCustomer below, which may fill the user from the same reply and announce the
    // login.
    if (extra.intValueForKey("isNewEmail") != 0) ctx->user->usermail = extra.safeString("payerEmail");
    ctx->session->payComments.clear();
    // Reported only when both settings are 0.
    if (delegate() && ctx->ENVS_DEBUG_APP_LEVEL == 0 && ctx->ENVS_HOST_BETA_USE == 0)
        delegate()->sendStaticsDataToCloud();
    PaidNote::takeCustomer(payResult_);
    restack();
}

void PlaceOrderSuccess::getPayedBanner() {
    const QString method = delegate() ? delegate()->getPaymentMethod() : QString();
    KQCloud::get("/index.php?com=shopcart&t=afterSuccessPayed", {{"payCode", method}},
                 {this, [this](const Json& reply) {
                      if (reply.isOK()) drawPayedBanner(reply.result());
                  }});
}

void PlaceOrderSuccess::drawPayedBanner(const Json& banner) {
    const auto show = [this, link = banner.safeString("deeplink")](const Image& image) {
        if (!image) return;
        // An empty view serves as the gap, since restack places the parts one below another.
        contents_->addSubview(make<View>(QRectF(0, 0, width(), margin)));
        const double bannerWidth = width() - 2 * margin;
        // Keeps the picture's proportions: at width 360, a picture of 640 by 320 is drawn 320 by
        // 160.
        const double bannerHeight = bannerWidth * ratio(image.size().height(), image.size().width(), 0);
        const auto picture = contents_->addSubview(make<ImageView>(QRectF(margin, 0, bannerWidth, bannerHeight)));
        picture->setIdentifier("PayedBanner");
        picture->setImage(image);
        picture->onTap([link] { tapPayedEvent(link); });
        restack();
        // The page was stacked without the banner, so it has to make room for the new height.
        if (delegate()) delegate()->reorderFlows();
    };
    if (const QString address = banner.safeString("imgUrl"); !address.isEmpty())
        KQImgHandler::downImg(address, {this, show});
}

void PlaceOrderSuccess::restack() {
    contents_->reorderSubviews();
    setHeight(contents_->bottom());
}

void PlaceOrderSuccess::tapMyOrders() {
    RouteHandler::goOrders();
}
