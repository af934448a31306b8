#include "user/session_renewal.h"

#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/net/assumed.h"
#include "app/net/kq_cloud.h"
#include "app/net/shop_change.h"
#include "platform/core/notifications.h"
#include "platform/core/per_app.h"
#include "platform/queues/clock.h"
#include "toolkit/screens/navigation_controller.h"
#include "ui/base/alert_utils.h"
#include "user/kq_user.h"
#include "user/login/login_view_controller.h"
#include "user/user_handler.h"

namespace {

// A shop that takes the login, and refuses all the same, would be asked for ever.
constexpr double shortestPause = 10;
constexpr auto indexDataPath = "/index.php?com=index&t=getIndexData";

struct Renewal {
    bool isUnderWay = false;
    double nextAllowed = 0;
    QList<Callback<void(bool)>> waiting;
};
PerApp<Renewal> renewal;

void end(bool isLoggedIn) {
    renewal->isUnderWay = false;
    for (const auto& done : std::exchange(renewal->waiting, {})) done(isLoggedIn);
}

void openLogin() {
    const Ref<NavigationController> stack = IContext::getCtx()->rootNavController;
    if (!stack->top().as<LoginViewController>()) stack->push(LoginViewController::withAutoBack());
}

void becomeGuest() {
    IContext::getCtx()->user->becomeGuest();
    Notifications::post(Notify::userLogout);
    Notifications::post(Notify::userInfoUpdate);
    AlertUtils::confirm(KQLanguage::get("SESSION.ENDED"), &openLogin, KQLanguage::get("MENU.LOGIN"));
}

void takeReply(const Json& reply) {
    if (reply.isOK())
        renewal->nextAllowed = Clock::monotonic() + shortestPause;
    else if (reply.isAbsent() || !isUnanswered(reply))
        becomeGuest();
    end(reply.isOK() && IContext::getCtx()->user->isLogined);
}

}  // namespace

bool SessionRenewal::isDue(const Json& reply) {
    return reply.isError() && reply.safeString("code") == Assumed::code("loginFirst");
}

void SessionRenewal::renew(int session, const Callback<void(bool)>& done) {
    const KQUser& user = *IContext::getCtx()->user;
    // Meanwhile she has logged in or out.
    if (session != user.sessionCount || !user.isLogined) return done(user.isLogined);
    if (!renewal->isUnderWay && Clock::monotonic() < renewal->nextAllowed) return done(false);
    renewal->waiting.append(done);
    if (!std::exchange(renewal->isUnderWay, true)) UserHandler::logInAgain(&takeReply);
}

void SessionRenewal::check(const Callback<void(bool)>& done) {
    const Ref<KQUser> user = IContext::getCtx()->user;
    if (!user->isLogined) return done(false);
    // The network layer hears a refusal by itself.
    KQCloud::get(Assumed::path("accountSummary"), [user, done, before = user->sessionCount.load()](const Json&) {
        done(user->isLogined && user->sessionCount != before);
    });
}

void SessionRenewal::lookForAccount() {
    const Ref<KQUser> user = IContext::getCtx()->user;
    if (user->isLogined || std::exchange(renewal->isUnderWay, true)) return;
    KQCloud::get(indexDataPath, [session = user->sessionCount.load()](const Json& reply) {
        const Json visitor = reply.result();
        if (visitor.intValueForKey("isLogin") != 0) UserHandler::takeLogin(visitor, session);
        end(IContext::getCtx()->user->isLogined);
    });
}

void SessionRenewal::afterwards(const Callback<>& job) {
    if (!renewal->isUnderWay) return job();
    renewal->waiting.append([job] { job(); });
}
