#include "user/login/login_view_controller.h"

#include "account/hub/my_account_view_controller.h"
#include "analytics/kq_analytics.h"
#include "app/core/app_session.h"
#include "app/core/app_state.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "platform/queues/main_queue.h"
#include "platform/text/format.h"
#include "toolkit/overlays/alert.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/screens/screen_registry.h"
#include "ui/base/closing.h"
#include "ui/base/errands.h"
#include "user/kq_user.h"
#include "user/login/login_handler.h"
#include "user/session_renewal.h"
#include "user/social/facebook_handler.h"
#include "user/social/google_handler.h"
#include "user/social/vk_handler.h"

SCREEN(LoginViewController);

namespace {

QString providerName(const QString& loginType) {
    if (loginType == LoginType::facebook) return "Facebook";
    if (loginType == LoginType::google) return "Google";
    return loginType == LoginType::vk ? "VK" : "";
}

}  // namespace

Ref<LoginViewController> LoginViewController::with(const Plan& plan) {
    const auto screen = make<LoginViewController>();
    screen->plan_ = plan;
    screen->opener_ = IContext::getCtx()->rootNavController->top();
    return screen;
}

Ref<LoginViewController> LoginViewController::withAutoBack() {
    return with({.isAutoBack = true});
}

Ref<LoginViewController> LoginViewController::withAutoBackTwo() {
    return with({.isAutoBackTwo = true});
}

Ref<LoginViewController> LoginViewController::withAutoBackDefaultSignup() {
    return with({.isAutoBack = true, .isDefaultSignup = true});
}

Ref<LoginViewController> LoginViewController::withDefaultSignup() {
    return with({.isAutoBackTwo = true, .isDefaultSignup = true});
}

Ref<LoginViewController> LoginViewController::withNavTo(const QString& className) {
    return with({.navToClassName = className});
}

Ref<LoginViewController> LoginViewController::withNavToVC(const Ref<ViewController>& screen) {
    return with({.navToViewController = screen});
}

Ref<LoginViewController> LoginViewController::withNavToVCDefaultSingUp(const Ref<ViewController>& screen) {
    return with({.isAutoBackTwo = true, .isDefaultSignup = true, .navToViewController = screen});
}

Ref<LoginViewController> LoginViewController::withBlock(const Callback<>& block) {
    return with({.loginBlock = block});
}

void LoginViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    KQAnalytics::logEvent("Login");
    view()->setClips(true);
    addLogo();
    drawTabBar();
    drawLoginInputs();
    drawSigupInputs();
    onSegChange(plan_.isDefaultSignup ? SignupForm : LoginForm);
    signinChange();
    signupChange();
    offerLastLoginType();
    if (!ctx->user->isLogined)
        SessionRenewal::check({this, [this](SessionRenewal::Finding finding) {
                                   if (isGone()) return;
                                   if (finding == SessionRenewal::Finding::Renewed) afterLogined();
                                   if (finding == SessionRenewal::Finding::Unanswered)
                                       tellRefusal(KQCloud::errorHttpJson());
                               }});
}

void LoginViewController::afterLogined() {
    if (guide_) guide_->close();
    if (!plan_.navToClassName.isEmpty()) return goNavToController(makeScreen(plan_.navToClassName));
    // When it is somebody else, a screen of hers has closed, and what she was about to open from there is hers too.
    const bool isHers = !visit_ && !isOpenerThere();
    if (plan_.navToViewController) return isHers ? leaveStack() : goNavToController(plan_.navToViewController);
    const bool onlyGoesBack = plan_.isAutoBack || plan_.isAutoBackTwo;
    if (!onlyGoesBack && !plan_.loginBlock) return MainQueue::post({this, &LoginViewController::goToAccountHub});

    // Before the pop: the screen below reads it as it appears.
    if (onlyGoesBack) ctx->session->lastPopViewControllerClass = className();
    leaveStack();
    if (plan_.loginBlock) (*plan_.loginBlock)();
}

void LoginViewController::goNavToController(const Ref<ViewController>& screen) {
    leaveStack();
    ctx->rootNavController->push(screen);
}

void LoginViewController::leaveStack() {
    // A link can have opened another screen over this one while the shop was asked.
    if (ctx->rootNavController->top().get() != this) return closeScreen(*this);
    ctx->rootNavController->pop(false);
    if (!plan_.isAutoBackTwo || !isOpenerThere()) return;
    // A form in which she has written something stays.
    const auto below = ctx->rootNavController->top().as<KelbViewController>();
    if (!below || below->leaveQuestion().text.isEmpty()) ctx->rootNavController->pop(false);
}

bool LoginViewController::isOpenerThere() const {
    return opener_ && opener_->navigationController();
}

void LoginViewController::goToAccountHub() {
    leaveStack();
    // This screen is gone by then, so it cannot be the owner.
    MainQueue::after(0.1, ctx->rootNavController.get(),
                     [] { IContext::getCtx()->rootNavController->push(make<MyAccountViewController>()); });
}

void LoginViewController::offerLastLoginType() {
    const QString type = LoginHandler::getLastLoginType();
    if (type.isEmpty() || ctx->state->isAutoLastStatusLoginCancel) return;
    const auto guide = make<Alert>("", format(KQLanguage::get("LAST.TIME.LOGIN.GUIDE"), providerName(type)));
    guide->addAction(KQLanguage::get("OK"), {this, &LoginViewController::autoLoginUseLastLoginType});
    guide->addCancel(KQLanguage::get("CANCEL"), [] { IContext::getCtx()->state->isAutoLastStatusLoginCancel = true; });
    guide->show();
    guide_ = guide;
}

void LoginViewController::autoLoginUseLastLoginType() {
    KQAnalytics::logEvent("Login", "Guide_Last_OK");
    const QString type = LoginHandler::getLastLoginType();
    if (type == LoginType::facebook) tapLoginByFacebook();
    if (type == LoginType::google) tapLoginByGoogle();
    if (type == LoginType::vk) tapLoginByVK();
}

void LoginViewController::tapLoginByFacebook() {
    FacebookHandler::login({this, &LoginViewController::afterLogined}, this);
}

void LoginViewController::tapLoginByGoogle() {
    GoogleHandler::instance()->login({this, &LoginViewController::afterLogined});
}

void LoginViewController::tapLoginByVK() {
    VKHandler::instance()->login({this, &LoginViewController::afterLogined});
}
