#include "checkout/success/place_order_success.h"

#include "app/core/app_session.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/net/kq_cloud.h"
#include "app/net/kq_img_handler.h"
#include "app/util/text_util.h"
#include "platform/core/ratio.h"
#include "routing/route_handler.h"
#include "toolkit/controls/html_label.h"
#include "toolkit/view/image_view.h"
#include "ui/style/decoration.h"
#include "user/kq_user.h"

namespace {

constexpr QColor green{0x3b, 0xc6, 0xa5};
constexpr QChar checkCircle{0xf058};
constexpr double margin = 20;

constexpr auto boletoNote =
    "Seu pedido de compra foi realizado! \n"
    "Pague agora seu Boleto Bancário para agilizar a confirmação do seu pedido. :)\n\n"
    "As informações sobre o seu pedido e uma cópia do Boleto Bancário foram enviadas para seu e-mail cadastrado. "
    "Obrigado pela sua preferência em comprar na Kelbrin!";

}  // namespace

void PlaceOrderSuccess::drawIt() {
    setBackground(Qt::white);
    contents_ = addSubview(make<View>(QRectF(0, 0, width(), 0)));
    drawContents();
    Notifications::post(Notify::cartProdsReload);
    getPayedBanner();
}

void PlaceOrderSuccess::drawContents() {
    const auto block = contents_->addSubview(make<View>(QRectF(0, 0, width(), 60)));
    drawTitle(*block);
    const double buttonY = drawMessage(*block)->bottom() + margin;
    const auto button = block->addLabel({margin, buttonY, width() - 2 * margin, 40}, {14, "white", green, 2, "center"},
                                        KQLanguage::get("VIEW.ORDER.LIST"));
    button->onTap(this, &PlaceOrderSuccess::tapMyOrders);
    block->setHeight(button->bottom());

    IContext* ctx = IContext::getCtx();
    const Json extra = payResult_.safeDict("extra");
    if (extra.intValueForKey("isNewEmail") != 0) ctx->user->usermail = extra.safeString("payerEmail");
    ctx->session->payComments.clear();
    if (delegate() && ctx->ENVS_DEBUG_APP_LEVEL == 0 && ctx->ENVS_HOST_BETA_USE == 0)
        delegate()->sendStaticsDataToCloud();
    takeCustomer();
    restack();
}

void PlaceOrderSuccess::drawTitle(View& block) {
    const auto mark = Decoration::addGlyph(block, {50, 10, 50, 40}, checkCircle, 30, green);
    const auto title =
        block.addLabel({100, 10, width() - 100, 40}, "16,black", KQLanguage::get("LABEL.SHOPCART.PAYSUCCESS"));
    mark->setX((int(width()) - title->autoMaxWidth(300) - 50) / 2);
    title->setX(mark->right());
    block.rtlChilds();
}

Ref<View> PlaceOrderSuccess::drawMessage(View& block) {
    // The older payment sheet has a name of its own for this method.
    const bool isBoleto = payResult_.intValueForKey("ocean_boleto") == 1 || payResult_.intValueForKey("boleto") == 1;
    QString text = payResult_.safeString("display_msg");
    if (TextUtil::isEmpty(text)) text = KQLanguage::get("LABEL.SHOPCART.ORDERSUCCESS");

    const auto message = block.addSubview(make<HtmlLabel>(QRectF(margin, 60, width() - 2 * margin, 50)));
    message->setCss("12,#quiet,lh1.5,line0");
    message->setAlignment(isBoleto ? Alignment::Left : Alignment::Center);
    message->setHtml(isBoleto ? QString(boletoNote) : text);
    message->setHeight(message->sizeThatFits(message->size()).height());
    return message;
}

void PlaceOrderSuccess::takeCustomer() {
    const Ref<KQUser> user = IContext::getCtx()->user;
    if (user->isLogined || TextUtil::isEmpty(payResult_.safeString("userid"))) return;
    user->fetchProperties(payResult_);
    Notifications::post(Notify::userLogined, Json());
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
        contents_->addSubview(make<View>(QRectF(0, 0, width(), margin)));
        const double bannerWidth = width() - 2 * margin;
        const double bannerHeight = bannerWidth * ratio(image.size().height(), image.size().width(), 0);
        const auto picture = contents_->addSubview(make<ImageView>(QRectF(margin, 0, bannerWidth, bannerHeight)));
        picture->setIdentifier("PayedBanner");
        picture->setImage(image);
        if (TextUtil::isNotEmpty(link)) picture->onTap([link] { RouteHandler::canHandelURLByString(link); });
        restack();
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
    constexpr auto orderList = "MyOrdersViewController";
    if (!RouteHandler::backHasViewController(orderList)) RouteHandler::loginThenGo(orderList);
}
