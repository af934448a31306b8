/*
 * Runs a cart page that is thrown away and rebuilt from each reply. Reloads and country changes
 * take their ends from actionThenRedraw, which counts the call, hands the reply to the caller
 * first and then lets drawIt clear the page, pass the cart on to the app and build the flows and
 * the payment sheet. The count of running calls holds back payments and further reloads, and the
 * count of payments keeps replies to older questions from being drawn over a confirmation. After a
 * payment a note stands in place of the flows until the next drawIt.
 */
#include "cart/older/shop_cart_new_view_controller.h"

#include "account/points/points_exchange_view_controller.h"
#include "analytics/kq_analytics.h"
#include "analytics/statbox_tracker.h"
#include "app/core/app_session.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/store/cache_handler.h"
#include "cart/cart_requests.h"
#include "cart/local/local_cart_handler.h"
#include "cart/local/shopcart_handler.h"
#include "cart/older/cart_address_view.h"
#include "cart/older/cart_flows.h"
#include "cart/older/cart_gate.h"
#include "cart/older/cart_inputs.h"
#include "checkout/success/paid_note.h"
#include "payment/again/payment_view.h"
#include "payment/payment.h"
#include "platform/device/other_apps.h"
#include "platform/store/memory_cache.h"
#include "routing/route_handler.h"
#include "routing/web/cookie_synchronous_handler.h"
#include "routing/web/web_view_controller.h"
#include "toolkit/controls/pull_to_refresh.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/screens/screen_registry.h"
#include "ui/base/alert_utils.h"
#include "ui/base/closing.h"
#include "ui/base/errands.h"
#include "ui/base/kq_ui_handler.h"
#include "user/currency/currency_change.h"
#include "user/kq_user.h"
#include "user/session_renewal.h"

SCREEN(ShopCartNewViewController);

namespace {

// For the last kind of target, what follows the first @ is opened: "x@host/a" leads to host/a. A
// target that fits none of the three does nothing.
void openLinkOfPaidNote(const QString& target) {
    const auto stack = IContext::getCtx()->rootNavController;
    if (target == u"exchange")
        stack->push(make<PointsExchangeViewController>());
    else if (target == u"KQPoints")
        stack->push(WebViewController::withLocalHtml("Pay-2", {}, "pointAnchor"));
    else if (target.contains(u'@'))
        OtherApps::open("http://" + target.section(u'@', 1));
}

void tapMyAccount() {
    RouteHandler::loginThenGo("MyAccountViewController");
}

}  // namespace

void ShopCartNewViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    KQAnalytics::logEvent("Shopping_Cart");
    StatboxTracker::sharedIntance()->trackCall(CartGroup::loadPath, className());
    setNaviTitle(KQLanguage::get("PAGE.TITLE.SHOPCART"));
    if (ctx->user->isLogined) addRightMenuWithImage(Image::named("icn_account"), &tapMyAccount);

    // The inputs are made once and outlive the redraws. They must exist before the first drawIt,
    // which takes them out of the old flows and resumes editing in the new ones.
    inputs_ = make<CartInputs>();
    containerView()->setBackground(Qt::white);
    containerView()->setClips(true);
    container_ = containerView()->addSubview(make<CartFlows>(containerView()->bounds(), this));
    container_->onContinueShop = {this, &ShopCartNewViewController::close};
    PullToRefresh::attach(container_, {this, &ShopCartNewViewController::reloadShopcart});
    observeChanges();

    // A kept reply, such as onNotifyCurrencyChange leaves, is drawn at once so that the customer
    // sees a cart during the reload. It is emptied before use, or a later opening would start from
    // the same old reply.
    const Json kept = ShopcartHandler::tempJsonData();
    if (kept.isNothing()) return initCartEnv();
    ShopcartHandler::setTempJsonData({});
    drawIt(kept);
    reloadShopcartWithHUDAndUpdateToken();
}

void ShopCartNewViewController::viewWillAppear(bool animated) {
    KelbViewController::viewWillAppear(animated);
    // The first appearance is skipped because viewDidLoad has already begun a load.
    if (std::exchange(hasAppeared_, true)) follow();
}

void ShopCartNewViewController::viewWillDisappear(bool animated) {
    KelbViewController::viewWillDisappear(animated);
    inputs_->saveToSession();
}

void ShopCartNewViewController::onNotifyRightWishShowed(const QString& shown) {
    KelbViewController::onNotifyRightWishShowed(shown);
    if (shown == u"0" && isShown()) follow();
}

void ShopCartNewViewController::observeChanges() {
    Notifications::observe(Notify::currencyChange, this, &ShopCartNewViewController::onNotifyCurrencyChange);
    Notifications::observe(Notify::shopcartAddCartDone, this, &ShopCartNewViewController::onNotifyShopCartAddCartDone);
    Notifications::observe(Notify::shopCartAddressChange, this, &ShopCartNewViewController::onNotifyAddrChange);
    Notifications::observe(Notify::userLogined, this, [this] {
        // A login while the page is covered needs nothing here: viewWillAppear calls follow() on
        // the way back.
        if (isShown()) follow();
    });
}

// What is said after a payment must not take its confirmation away, which may still lie unseen under the provider's
// page.
void ShopCartNewViewController::follow() {
    // A running call is left to bring its own reply. One more beside it would count as an overlap
    // and so cause yet another reload.
    if (!afterPayView_ && backgroundCalls_ == 0 && !Payment::isUnderWay()) reloadShopcartWithHUDAndUpdateToken();
}

void ShopCartNewViewController::onNotifyAddrChange() {
    ctx->user->brainTreeClientToken.clear();
    // No country is known here, and an empty one makes this a plain reload.
    changeToCountryId({});
}

void ShopCartNewViewController::onNotifyCurrencyChange() {
    const auto navigation = navigationController();
    if (!navigation) return;
    ctx->session->lastPopViewControllerClass = QString("ReopenShopcart");
    // The reply has to be put by before the pop, so that a cart page opened afterwards can draw it
    // in viewDidLoad.
    ShopcartHandler::setTempJsonData(group_.reply);
    navigation->popToRoot(false);
}

void ShopCartNewViewController::onNotifyShopCartAddCartDone() {
    visit_.deletedProds.remove(visit_.lastTapBuyCartId);
    reloadShopcartWithHUD();
}

void ShopCartNewViewController::close() {
    closeScreen(*this);
}

void ShopCartNewViewController::initCartEnv() {
    showPageLoading();
    const auto endWaiting = [this](const Json& reply) {
        removePageLoading();
        if (!reply.isOK()) drawNoNetwork(reply);
    };
    // The load waits until saveLocalAddress calls back. It runs without a HUD because the page's
    // own loading sign is up, and endWaiting takes that sign down before the reply is drawn.
    CartAddressView::saveLocalAddress({this, [this, endWaiting] { reload({this, endWaiting}, Wait::InBackground); }});
}

void ShopCartNewViewController::onNetworkReload() {
    removeNoNetwork();
    initCartEnv();
}

void ShopCartNewViewController::reloadShopcart() {
    // The callback runs for a refused reply as well as for a good one, so the pull sign stops
    // either way.
    reload({this, [this] { PullToRefresh::of(container_)->stop(); }}, Wait::InBackground);
}

void ShopCartNewViewController::reloadShopcartWithHUD() {
    const auto closeOnError = [this, paidBefore = paidOrders_](const Json& reply) {
        // A failed reload closes the page, unless a payment succeeded after it was asked for: then
        // the page holds the confirmation and has to stay.
        if (!reply.isOK() && paidOrders_ == paidBefore) close();
    };
    reload({this, closeOnError}, Wait::UnderHUD);
}

void ShopCartNewViewController::reload(const Finish& onReply, Wait wait) {
    if (isGone()) return;
    // The ends are made with this lambda, before the request goes out, so the call is already
    // counted and the HUD shown when it starts. The unknown end is left unused on purpose of the
    // loop it would make: it reloads itself, and a shop out of reach would be asked again and
    // again.
    const auto take = [ends = actionThenRedraw(onReply, wait)](const Json& reply) {
        ends.always();
        reply.isOK() ? ends.done(reply) : ends.refused(reply);
    };
    // Once: to be asked makes the shop select every line.
    httpGet(CartGroup::loadPath, Json::dict(), false, take);
}

// Calling this already counts as a running call. Whoever takes the ends must therefore run exactly
// one of done, refused and unknown, or backgroundCalls_ never returns to zero and both payments
// and follow() stay blocked.
ChangeEnds ShopCartNewViewController::actionThenRedraw(const Finish& onReply, Wait wait) {
    markBackgroundCalling();
    const auto endWaiting = [hud = wait == Wait::UnderHUD ? showHUD() : nullptr] {
        if (hud) hud->hide();
    };
    // What was asked before a payment does not take its confirmation away.
    const auto takeReply = [this, onReply, paidBefore = paidOrders_](const Json& reply) {
        // The caller comes first, while the old views still stand, and can leave marks in the
        // visit for the redraw. The count goes down last, since that may start another reload.
        onReply(reply);
        if (paidOrders_ == paidBefore) reply.isOK() ? drawIt(reply) : tellRefusal(reply);
        unmarkBackgroundCalling();
    };
    // When the answer to a change is lost, the shop may or may not have carried it out, so the
    // cart is asked for again. The count goes down before the test for a payment, because it has
    // to fall in that case too.
    const auto look = [this, onReply, paidBefore = paidOrders_] {
        onReply(KQCloud::errorHttpJson());
        unmarkBackgroundCalling();
        if (paidOrders_ != paidBefore) return;
        tellAnswerLost();
        reloadShopcartWithHUDAndUpdateToken();
    };
    return {.done = {this, takeReply}, .refused = {this, takeReply}, .unknown = {this, look}, .always = endWaiting};
}

// The option selector and the coupon chooser speak to the current cart, whose replies lack parts of this page.
void ShopCartNewViewController::onCartJsonUpdate(const Json& reply) {
    reply.has("temp_products") ? drawIt(reply) : reloadShopcartWithHUDAndUpdateToken();
}

void ShopCartNewViewController::changeToAddress(const QString& addressId, const QString& countryId) {
    markBackgroundCalling();
    const auto endWaiting = [this, hud = showHUD()] {
        hud->hide();
        unmarkBackgroundCalling();
    };
    // Prices and the card token depend on the country.
    const auto follow = [this](const QString& country) {
        MemoryCache::shared().clear();
        ctx->user->brainTreeClientToken.clear();
        changeToCountryId(country);
    };
    // It is not known whether the new address was taken, so no country is sent; the reload shows
    // what the shop now holds.
    const auto look = [follow] {
        tellAnswerLost();
        follow({});
    };
    change("/index.php?com=customer&t=setDefaultAddressBook", {{"addr_id", addressId}},
           {.done = [=] { follow(countryId); }, .refused = tellRefusal, .unknown = look, .always = endWaiting});
}

void ShopCartNewViewController::changeToCountryId(const QString& countryId) {
    // An empty id stands for an unknown country and must not reach the shop as a change.
    if (countryId.isEmpty()) return reloadShopcartWithHUDAndUpdateToken();
    change(CartGroup::path("modifyShipCountry"), {{"country", countryId}}, actionThenRedraw());
}

void ShopCartNewViewController::changeToCurrencyAndReload(const QString& currency) {
    markBackgroundCalling();
    changeCurrency(*this, currency, {this, [this](bool isChanged) {
                                         // The count goes down before the reload starts, or the
                                         // two would pass for overlapping calls. If the page is
                                         // covered, the reload is left to viewWillAppear.
                                         unmarkBackgroundCalling();
                                         if (isChanged && isShown()) reloadShopcartWithHUD();
                                     }});
}

void ShopCartNewViewController::markBackgroundCalling() {
    // Two calls at once take the count from 0 to 1 and then to 2, and the second sets the flag.
    // Their ends bring it back to 0, where the flag is cleared and one reload goes out; running
    // alone, that one leaves the flag unset, so it is not repeated.
    if (backgroundCalls_++ > 0) haveCallsOverlapped_ = true;
}

// Of calls that overlapped, the reply that came last need not be the newest: the shop is asked once more.
void ShopCartNewViewController::unmarkBackgroundCalling() {
    // The flag is cleared before the note is looked at, so an overlap from before a payment does
    // not linger until a later call.
    if (--backgroundCalls_ == 0 && std::exchange(haveCallsOverlapped_, false) && !afterPayView_)
        reloadShopcartWithHUDAndUpdateToken();
}

// The order matters: group_ is replaced first because the later steps read it, the old page goes
// before the new flows come, and editing resumes once the fields are back in place. The alpha
// undoes what drawSuccessOrder set, and the edited line's id is cleared only after the drawing.
void ShopCartNewViewController::drawIt(const Json& reply) {
    group_ = {reply};
    removeNoNetwork();
    clearPage();
    takeOverCart();
    container_->setAlpha(1);
    container_->drawIt(group_);
    drawBottomBar();
    inputs_->resumeEditing();
    visit_.lastEditAttrsCartId.clear();
    // A guest's cart is empty too.
    if (group_.isShopcartEmptyMode()) SessionRenewal::check();
}

void ShopCartNewViewController::drawBottomBar() {
    if (!group_.isShopcartEmptyMode()) cartPaymentView_ = PaymentView::withCartJson(group_.json(), this);
}

// What the rest of the app knows of the cart: its count, its country and a guest's own copy.
void ShopCartNewViewController::takeOverCart() {
    const bool isEmpty = group_.isShopcartEmptyMode();
    // For an empty cart the country known so far is kept.
    if (!isEmpty) ctx->user->shippingToCountryCode = group_.record().countryId();
    CartRequests::announceCount(isEmpty ? 0 : group_.record().productsNum());

    // A signed-in customer's local copy is left alone unless the reply is blank. For a guest the
    // copy is replaced by the orders of this reply, and an empty cart hands over an empty list.
    if (ctx->user->isLogined && !group_.isBlank()) return;
    Json orders = Json::list();
    for (const SplitOrder& order : group_.splitOrders()) orders.append(order.json);
    // Should the app be killed meanwhile, the former copy is still there.
    ctx->cacheHandler->mainDBQueue.transaction([&] {
        LocalCartHandler::clearLocalShopcartIfNeeded();
        LocalCartHandler::fullyUpdateLocalCart(orders);
    });
}

// A payment that the sheet has begun goes on.
void ShopCartNewViewController::clearPage() {
    // Both members are emptied before their views are told to go, so code that runs meanwhile
    // finds null and not a view that is closing.
    if (const auto sheet = std::exchange(cartPaymentView_, nullptr)) sheet->closePaymentView();
    if (const auto note = std::exchange(afterPayView_, nullptr)) note->removeFromSuperview();
    // The fields are taken out before the flows are cleared, as they are used again in the next
    // ones.
    inputs_->takeOut();
    container_->clearAllFlows();
}

CartInputs& ShopCartNewViewController::inputs() {
    return *inputs_;
}

void ShopCartNewViewController::reorderFlows() {
    container_->reorderFlows();
}

void ShopCartNewViewController::resetContainer() {
    container_->resetContainer();
}

void ShopCartNewViewController::removeContainerFromFlows(const Ref<View>& flow) {
    container_->removeContainerFromFlows(flow);
}

// A tap made while the keyboard is up only puts the keyboard away. Callers drop their action when
// this answers true, so the customer has to tap once more.
bool ShopCartNewViewController::isKeyboardMasking() {
    if (!KQUIHandler::isKeyboardShowing()) return false;
    view()->endEditing();
    return true;
}

void ShopCartNewViewController::tapProdDetail(const Json& product) {
    if (!isKeyboardMasking()) RouteHandler::openProdDetailFromJson(product);
}

QString ShopCartNewViewController::getPaymentPhoneNum() {
    return inputs_->phone();
}

Json ShopCartNewViewController::getPaymentAppendInfo() {
    return inputs_->payInfo();
}

bool ShopCartNewViewController::isPaymentViewCanShow(const QString& payCode) {
    // The gate sees the count of running calls, since a cart that is still changing may not show
    // the amount to be paid.
    const CartGate gate{.group = group_,
                        .inputs = *inputs_,
                        .isBackgroundCalling = backgroundCalls_ > 0,
                        .onNothingToPay = {this, &ShopCartNewViewController::close},
                        .onOtherCountry = {this, &ShopCartNewViewController::changeToCountryId},
                        .onEmptyField = {this, [this] { container_->showField(); }},
                        .onSwitchCurrency = {this, &ShopCartNewViewController::changeToCurrencyAndReload}};
    if (!gate.isPaymentViewCanShow(payCode)) return false;
    view()->endEditing();
    // The cart is kept only once the gate has let the payment pass. By the time of success group_
    // may come from a later reply, so the purchase is reported from this copy.
    paidJson_ = group_.json();
    return true;
}

// The provider's page may have changed the currency, and the cart has to come in that one.
void ShopCartNewViewController::onPaymentFail() {
    // The cookie comes first, because the reload is to be answered in its currency.
    CookieSynchronousHandler::SetCookieLocalCurrency();
    reloadShopcartWithHUD();
}

void ShopCartNewViewController::onPaymentSuccess(const Json& payResult) {
    // The count rises before anything else, so calls still running are outdated from here on: one
    // begun at 0 finds 1, still tells its caller and lowers the call count, but draws nothing.
    ++paidOrders_;
    drawSuccessOrder(payResult);
    if (ctx->ENVS_DEBUG_APP_LEVEL == 0 && ctx->ENVS_HOST_BETA_USE == 0)
        KQAnalytics::shopcartPurchase(paidJson_, ctx->session->lastUsePayment, orderNumbersOf(payResult));

    CookieSynchronousHandler::SetCookieLocalCurrency();
    CartRequests::announceCount(0);
    // The local copy is cleared before the notification goes out, so that listeners who reload do
    // not find the paid lines there.
    LocalCartHandler::clearLocalShopcartIfNeeded();
    Notifications::post(Notify::cartProdsReload);
    PaidNote::takeCustomer(payResult);
}

void ShopCartNewViewController::drawSuccessOrder(const Json& payResult) {
    view()->endEditing();
    // This has to come before the note is made, since it also removes a former note. The flows
    // view itself stays, empty and transparent, for the next drawIt.
    clearPage();
    forgetFormerCustomer();
    inputs_->txtCartMemo->setText({});
    ctx->session->payComments.clear();
    setNaviTitle({});
    addLogo();
    container_->setAlpha(0);
    afterPayView_ = containerView()->addSubview(make<PaidNote>(
        payResult, [] { RouteHandler::loginThenGo("MyOrdersViewController"); }, &openLinkOfPaidNote));
    afterPayView_->setY(10);
}
