/*
 * Puts the app's screens on the root stack and looks after the two views that float above them.
 * Screens that need a customer go through the loginThen calls, which act at once or push a login
 * screen that carries the aim along. The calls that go back search the stack first and otherwise
 * push a new screen. Chat and translation are held in the context, which is how a later call finds
 * the view again, until closeFloatingViews() lets go of both.
 */
#include "account/service/chat_view_controller.h"
#include "analytics/kq_analytics.h"
#include "app/core/app_envs.h"
#include "app/core/app_state.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/net/cookie_utils.h"
#include "app/util/ex_util.h"
#include "orders/list/my_orders_view_controller.h"
#include "payment/payment_form.h"
#include "platform/device/pasteboard.h"
#include "platform/text/format.h"
#include "product/page/prod_detail_new_view_controller.h"
#include "reviews/prod_reviews_view_controller.h"
#include "routing/route_handler.h"
#include "routing/web/google_translate_view.h"
#include "routing/web/web_view_controller.h"
#include "toolkit/screens/screen_registry.h"
#include "toolkit/window/window.h"
#include "ui/base/alert_utils.h"
#include "ui/base/kelb_view_controller.h"
#include "ui/base/kq_navigation_controller.h"
#include "ui/drawer/drawer_controller.h"
#include "ui/drawer/rtl_helper.h"
#include "user/kq_user.h"
#include "user/login/login_view_controller.h"

namespace {

Ref<NavigationController> rootStack() {
    return IContext::getCtx()->rootNavController;
}

bool isLoggedIn() {
    return IContext::getCtx()->user->isLogined;
}

// The three ways to open a product end here, so the newsletter's event is logged whichever of them
// was taken.
void pushProductPage(const Ref<ProdDetailNewViewController>& page) {
    RouteHandler::LogEventEmailOpenAPP("Email_Product_Detail");
    rootStack()->push(page);
}

void goBackOrOpen(const QString& className) {
    if (!RouteHandler::backHasViewController(className)) rootStack()->push(makeScreen(className));
}

void slideIn(const Ref<View>& floating, const Ref<View>& host) {
    // On a screen 390 wide the view starts at x = 390, just outside, and moves to 0.
    floating->setX(IContext::getCtx()->envs->screenWidth);
    host->addSubview(floating);
    animate(0.3, [floating] { floating->setX(0); });
}

}  // namespace

void RouteHandler::loginThenGo(const QString& className) {
    if (isLoggedIn()) return rootStack()->push(makeScreen(className));
    rootStack()->push(LoginViewController::withNavTo(className));
}

// The caller has already built the screen, so it exists while the customer logs in; loginThenGo()
// hands over just a class name.
void RouteHandler::loginThenGoToVC(const Ref<ViewController>& screen) {
    if (isLoggedIn()) return rootStack()->push(screen);
    rootStack()->push(LoginViewController::withNavToVC(screen));
}

// For a customer who is logged in the block runs before this call returns. Otherwise the login
// screen gets it, so whatever it captures must outlive the caller.
void RouteHandler::loginThenBlock(const Callback<>& block) {
    if (isLoggedIn()) return block();
    rootStack()->push(LoginViewController::withBlock(block));
}

void RouteHandler::openProdDetail(const QString& productId) {
    pushProductPage(make<ProdDetailNewViewController>(productId));
}

void RouteHandler::openProdDetail(const QString& productId, int warehouse) {
    const auto page = make<ProdDetailNewViewController>(productId);
    // Set before the push, so that the page knows its warehouse before it goes on the stack.
    page->updateInitWarehouse(warehouse);
    pushProductPage(page);
}

void RouteHandler::openProdDetailFromJson(const Json& product) {
    pushProductPage(ProdDetailNewViewController::withProductCardCell(product));
}

void RouteHandler::openProdReviews(const QString& productId) {
    rootStack()->push(make<ProdReviewsViewController>(productId));
}

void RouteHandler::goShopcart() {
    goBackOrOpen("CartViewController");
}

void RouteHandler::goShopcartOld() {
    // The shop serves the one-page cart to this version of the app.
    if (IContext::debugLevel() > 0)
        CookieUtils::setCookie(IContext::getCtx()->envs->hostServer.get(), "app_version", "4.1.0");
    goBackOrOpen("ShopCartNewViewController");
}

void RouteHandler::goOrders() {
    const auto stack = rootStack().as<KQNavigationController>();
    const auto orders = stack->find<MyOrdersViewController>();
    // The device's sheet may still be closing over what it has paid.
    const bool mayGoBack = orders && !PaymentForm::isOpen() && !stack->formAbove(orders);
    mayGoBack ? stack->popTo(orders) : loginThenGo("MyOrdersViewController");
}

bool RouteHandler::backHasViewController(const QString& className) {
    // The list is a copy, so the iterator stays valid while popTo() changes the stack.
    const QList<Ref<ViewController>> screens = rootStack()->screens();
    const auto found =
        std::ranges::find_if(screens, [&](const auto& screen) { return screen->className() == className; });
    // The search runs from the bottom. With home, cart, product, cart on the stack it stops at the
    // first cart, and popTo() removes the two screens above that.
    if (found == screens.end()) return false;
    rootStack()->popTo(*found);
    return true;
}

void RouteHandler::openWishListRight() {
    if (const auto drawer = IContext::getCtx()->rootViewController->drawerController())
        drawer->openDrawerSide(RTLHelper::isRTL() ? DrawerSide::Left : DrawerSide::Right, true);
}

void RouteHandler::openMyAccount() {
    // Logged before the login is checked, so the event counts even if the customer turns back at
    // the login screen.
    LogEventEmailOpenAPP("Email_UserCenter");
    loginThenGo("MyAccountViewController");
}

// Unlike goOrders() this does not look for a list on the stack, but opens a new one.
void RouteHandler::openOrderList() {
    LogEventEmailOpenAPP("Email_Order_List");
    loginThenGo("MyOrdersViewController");
}

void RouteHandler::openWebViewUrl(const Link& link) {
    rootStack()->push(make<WebViewController>(link));
}

void RouteHandler::openLiveChatView(const QString& refererPage, const QString& orderId) {
    // A reference to the context's own slot: the assignment below is what lets the next call find
    // the chat.
    Ref<ChatViewController>& chat = IContext::getCtx()->chatView;
    if (chat) {
        // A chat that is already there keeps its order when none is given, and refererPage plays
        // no part.
        if (!orderId.isEmpty()) chat->setOrderIdToForm(orderId);
        return chat->switchToMax();
    }
    chat = orderId.isEmpty() ? make<ChatViewController>(refererPage) : make<ChatViewController>(orderId, refererPage);
    slideIn(chat, rootStack()->view());
}

void RouteHandler::openTranslateView(const QString& text) {
    // The text is copied at every call, but the message about it appears only the first time.
    Pasteboard::setText(text);
    if (EXUtil::isFirstTimeUse("TextTranslate"))
        AlertUtils::showTopWinMessage(format(KQLanguage::get("LABEL.MYCOUPON.COPYED")), 1);

    Ref<GoogleTranslateView>& translation = IContext::getCtx()->translateView;
    if (translation && translation->isOfUse()) return translation->switchToMaxWithText(text);
    // The old view leaves its parent before the slot is filled anew; else it would stay on the
    // window with nothing in the context leading to it.
    if (translation) translation->removeFromSuperview();
    translation = make<GoogleTranslateView>(text);
    slideIn(translation, IContext::getCtx()->rootWindow);
}

void RouteHandler::shrinkFloatingViews() {
    const IContext* ctx = IContext::getCtx();
    if (ctx->chatView) ctx->chatView->switchToMinus();
    if (ctx->translateView) ctx->translateView->tapMinus();
}

void RouteHandler::closeFloatingViews() {
    IContext* ctx = IContext::getCtx();
    // The slot is emptied before the view is removed, so code that runs during the removal finds
    // no chat, and the next opening builds a fresh one.
    if (const Ref<View> chat = std::exchange(ctx->chatView, nullptr)) chat->removeFromSuperview();
    if (const Ref<View> translation = std::exchange(ctx->translateView, nullptr)) translation->removeFromSuperview();
}

void RouteHandler::LogEventEmailOpenAPP(const QString& event) {
    // Reading and clearing the flag are one step, so of two events in a row only the first sees
    // true and is logged.
    if (IContext::getCtx()->state->isEDMEmailOpen.exchange(false)) KQAnalytics::logEvent(event);
}
