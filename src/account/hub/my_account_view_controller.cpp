/*
 * Draws the account hub from the user, orderStatuses_ and hasMessages_, rebuilding the whole menu
 * each time. viewWillAppear first shows what is known, then fetches the summary and the order
 * counts for a logged-in user. Both replies lead back to drawIt: the counts directly, the summary
 * through the userInfoUpdate notification that this screen observes. loads_ numbers the fetches,
 * and a reply whose number is no longer the current one is dropped.
 */
#include "account/hub/my_account_view_controller.h"

#include "account/hub/account_header.h"
#include "account/hub/account_menu.h"
#include "analytics/kq_analytics.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/net/assumed.h"
#include "app/net/shop_change.h"
#include "orders/list/my_orders_view_controller.h"
#include "routing/push/one_signal_handler.h"
#include "routing/route_handler.h"
#include "toolkit/lists/scroll_view.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/screens/screen_registry.h"
#include "ui/base/alert_utils.h"
#include "ui/base/errands.h"
#include "user/credentials/credentials.h"
#include "user/credentials/set_new_email_view_controller.h"
#include "user/currency/currency_handler.h"
#include "user/currency/currency_view_controller.h"
#include "user/kq_user.h"
#include "user/language/language_select_view_controller.h"
#include "user/user_handler.h"

SCREEN(MyAccountViewController);

namespace {

void report(const char* label) {
    KQAnalytics::logEvent("UserCenter", label);
}

void push(const Ref<ViewController>& screen) {
    IContext::getCtx()->rootNavController->push(screen);
}

// The action keeps the bare pointers, so both texts must live as long as the menu row; string
// literals do. Without an event label nothing is reported.
View::Action behindLogin(const char* screen, const char* eventLabel = nullptr) {
    return [screen, eventLabel] {
        if (eventLabel) report(eventLabel);
        RouteHandler::loginThenGo(screen);
    };
}

// A confirmation link leaves its secret with the user until somebody is logged in.
void sendPendingConfirmation(KQUser& user) {
    if (!user.isWebEmailConfirm || user.emailConfirmEncrypt.isEmpty()) return;
    // Holds its own copy of the secret, since the user's is cleared below. It puts back both
    // fields, as the check above wants both, and the next appearance of the hub then tries again.
    const auto keepForNextTime = [secret = user.emailConfirmEncrypt] {
        KQUser& owner = *IContext::getCtx()->user;
        owner.emailConfirmEncrypt = secret;
        owner.isWebEmailConfirm = true;
    };
    // A real refusal is told and the secret is dropped. A refusal that counts as unanswered, or an
    // unknown outcome, keeps it for another try.
    KQCloud::change(
        Assumed::path("mailConfirmation"), {{Assumed::field("mailConfirmationSecret"), user.emailConfirmEncrypt}},
        {.done = [] { AlertUtils::ok(KQLanguage::get("ACCOUNT.MAIL.CONFIRMED")); },
         .refused = [keepForNextTime](
                        const Json& refusal) { isUnanswered(refusal) ? keepForNextTime() : tellRefusal(refusal); },
         .unknown = keepForNextTime});
    // Cleared once the request is started and not when it succeeds, so that coming back to the hub
    // in the meantime does not send the secret twice.
    user.isWebEmailConfirm = false;
    user.emailConfirmEncrypt.clear();
}

}  // namespace

void MyAccountViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    page_ = containerView()->addSubview(make<ScrollView>(containerView()->bounds()));
    page_->setIdentifier("AccountPage");
    page_->setCss("#page");
    header_ = page_->addSubview(make<AccountHeader>(page_->width()));
    header_->onTap(this, &MyAccountViewController::tapHeader);
    header_->onTapGift = {this, &MyAccountViewController::claimGift};
    // Starts with height 0, because the menu places its first block at its current height.
    menu_ = page_->addSubview(make<AccountMenu>(QRectF(0, header_->bottom(), page_->width(), 0)));
    setNaviTitle(KQLanguage::get("ACCOUNT.TITLE"));
    Notifications::observe(Notify::userInfoUpdate, this, &MyAccountViewController::drawIt);
}

void MyAccountViewController::viewWillAppear(bool animated) {
    KelbViewController::viewWillAppear(animated);
    replaceNavigationTitle(KQLanguage::get("ACCOUNT.TITLE"));
    // Drawn before anything is fetched, so the page shows the last known numbers while the
    // requests run. A guest's page stops here.
    drawIt();
    if (!ctx->user->isLogined) return;
    sendPendingConfirmation(*ctx->user);
    load();
}

void MyAccountViewController::drawIt() {
    header_->showUser();
    menu_->clear();
    drawOrderRows();
    drawWalletRows();
    drawSettingRows();
    if (ctx->user->isLogined) {
        menu_->beginGroup();
        menu_->addButton(KQLanguage::get("ACCOUNT.LOGOUT"), [] { Notifications::post(Notify::forceLogout); });
    }
    // Has to come last: the menu's bottom is known only when all rows are in.
    page_->setContentSize({page_->width(), menu_->bottom() + 20});
}

void MyAccountViewController::drawOrderRows() {
    // The total appears only together with the statuses, so no number stands here before the
    // counts have been fetched. Without statuses addOrderStatuses adds nothing either.
    menu_->addRow({0xf0f6, KQLanguage::get("PAGE.TITLE.MYORDERS"), behindLogin("MyOrdersViewController"),
                   orderStatuses_.count() > 0 ? QString::number(ctx->user->orders) : QString()});
    menu_->addOrderStatuses(orderStatuses_, [](const QString& statusId) {
        RouteHandler::loginThenGoToVC(make<MyOrdersViewController>(statusId));
    });
    menu_->beginGroup();
    menu_->addRow({.glyph = 0xf0a2,
                   .title = KQLanguage::get("LABEL.NOTIFY.TITLE"),
                   .action = {this, &MyAccountViewController::tapMessages},
                   .hasDot = hasMessages_});
    menu_->addRow({0xf017, KQLanguage::get("MY.PREORDERS"), behindLogin("MyPreordersViewController")});
    menu_->addRow(
        {0xf097, KQLanguage::get("MY.SAVE.FOR.LATER"), behindLogin("MySaveForLaterViewController", "Save_For_Later")});
    menu_->addRow({0xf0e6, KQLanguage::get("LABEL.COMMUNITY.TABMYPOSTS"), behindLogin("MyReviewsViewController")});
}

void MyAccountViewController::drawWalletRows() {
    const KQUser& user = *ctx->user;
    // A guest gets no number at all instead of a 0.
    const auto count = [&](int number) { return user.isLogined ? QString::number(number) : QString(); };
    menu_->beginGroup();
    menu_->addRow({0xf145, KQLanguage::get("PAGE.TITLE.MYCOUPON"), behindLogin("MyCouponViewController", "Coupons"),
                   count(user.userCoupons)});
    menu_->addRow(
        {0xf1c0, KQLanguage::get("MY.POINTS"), behindLogin("PointsExchangeViewController"), count(user.userPoints)});
    menu_->addRow({0xf06b, KQLanguage::get("MY.GIFT.CARDS"), behindLogin("MyGiftCardsViewController")});
    if (user.isVipUser)
        menu_->addRow({0xf219, KQLanguage::get("VIP.CENTER"), behindLogin("VipCenterViewController"), user.levelName});
}

void MyAccountViewController::drawSettingRows() {
    const KQUser& user = *ctx->user;
    menu_->beginGroup();
    menu_->addRow({0xf2c0, KQLanguage::get("PROFILE.TITLE"), behindLogin("EditProfileViewController")});
    menu_->addRow({0xf041, KQLanguage::get("SHIPPING.ADDRESS"), behindLogin("AddressListViewController")});
    if (user.isLogined && Credentials::isOfAutomaticAccount(user.usermail))
        menu_->addRow({0xf003, KQLanguage::get("PAGE.SET.EMAIL.TITLE"), {this, &MyAccountViewController::tapSetEmail}});
    menu_->addRow({0xf023, KQLanguage::get("PAGE.TITLE.CHANGPWD"), behindLogin("ChangePwdViewController")});
    menu_->addRow({0xf0ac, KQLanguage::get("LABEL.ACCOUNT.LANGUAGE"), {this, &MyAccountViewController::doLanguage}});
    menu_->addRow({0xf0d6,
                   KQLanguage::get("CURRENCY"),
                   {this, &MyAccountViewController::doCurrencySet},
                   CurrencyHandler::usingCurrencyName()});
}

// A request that fails leaves the numbers as they were: the rows lead on without them.
void MyAccountViewController::load() {
    // Raises loads_ and keeps the new value. If it was 3, both requests carry 4; a tap on the
    // messages makes it 5, and replies with 4 are then ignored. The login is checked again because
    // the user may have logged out while the request ran.
    httpGet(Assumed::path("accountSummary"), [this, number = ++loads_](const Json& reply) {
        if (reply.isOK() && number == loads_ && ctx->user->isLogined) takeSummary(reply.result());
    });
    // Takes loads_ as the request above has just raised it, so the two belong to one load and must
    // stay in this order.
    httpGet("/index.php?com=customer&t=orderListAndDetail", {{"page", 1}}, [this, number = loads_](const Json& reply) {
        if (reply.isOK() && number == loads_) takeOrderCounts(reply);
    });
}

void MyAccountViewController::takeSummary(const Json& summary) {
    UserHandler::takeSummary(summary);
    hasMessages_ = summary.intValueForKey(Assumed::field("summaryMessages")) > 0;
    header_->showGift(summary.intValueForKey(Assumed::field("summaryHasGift")) == 1);
    // Comes after the user and hasMessages_ are up to date, because it leads to drawIt, which
    // reads both.
    Notifications::post(Notify::userInfoUpdate);
}

void MyAccountViewController::takeOrderCounts(const Json& reply) {
    orderStatuses_ = reply.safeArray("countInfo");
    ctx->user->orders = reply.intValueForKey("count");
    OneSignalHandler::saveOrders(ctx->user->orders);
    drawIt();
}

void MyAccountViewController::tapHeader() {
    push(makeScreen(ctx->user->isLogined ? "EditProfileViewController" : "LoginViewController"));
}

void MyAccountViewController::tapMessages() {
    // Makes a load under way out of date. Its summary may have been counted before the messages
    // were opened and would bring the dot back.
    ++loads_;
    hasMessages_ = false;
    drawIt();
    report("Notifications");
    RouteHandler::loginThenGo("MessageNotifyViewController");
}

void MyAccountViewController::tapSetEmail() {
    report("set_email");
    const auto screen = make<SetNewEmailViewController>();
    screen->setNewEmailSuccess = {this, &MyAccountViewController::drawIt};
    push(screen);
}

void MyAccountViewController::doLanguage() {
    push(make<LanguageSelectViewController>());
}

void MyAccountViewController::doCurrencySet() {
    push(make<CurrencyViewController>());
}

void MyAccountViewController::claimGift() {
    const auto showCoupons = [this] {
        // A summary still under way may have been made before the claim and would show the gift
        // again.
        ++loads_;
        header_->showGift(false);
        RouteHandler::loginThenGo("MyCouponViewController");
    };
    // Without an answer the claim may or may not have gone through. Loading again lets the new
    // summary decide whether the gift is still shown.
    const auto lookAgain = [this] {
        tellAnswerLost();
        load();
    };
    change(Assumed::path("giftClaim"), {},
           {.done = showCoupons,
            .refused = tellRefusal,
            .unknown = lookAgain,
            .always = [hud = showHUD()] { hud->hide(); },
            .onceFor = "the gift"});
}
