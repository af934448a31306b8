#include "user/session_renewal.h"

#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/net/assumed.h"
#include "app/net/kq_cloud.h"
#include "app/net/shop_change.h"
#include "payment/payment.h"
#include "platform/core/notifications.h"
#include "platform/core/per_app.h"
#include "platform/queues/clock.h"
#include "platform/queues/main_queue.h"
#include "routing/links/link_action.h"
#include "toolkit/screens/navigation_controller.h"
#include "ui/base/alert_utils.h"
#include "user/kq_user.h"
#include "user/login/login_view_controller.h"
#include "user/user_handler.h"

namespace {

using Finding = SessionRenewal::Finding;

// A shop that takes the login, and refuses all the same, would be asked for ever.
constexpr double shortestPause = 10;
constexpr auto indexDataPath = "/index.php?com=index&t=getIndexData";
constexpr int noSession = -1;

struct Renewal {
    bool isUnderWay = false;
    double nextAllowed = 0;
    // The user's session count for as long as the shop has not said who she is. A login or logout ends the doubt.
    std::atomic<int> sessionInDoubt = noSession;
    QList<Callback<void(bool isKnown)>> waiting;
};
PerApp<Renewal> renewal;

KQUser& user() {
    return *IContext::getCtx()->user;
}

bool isInDoubt() {
    return renewal->sessionInDoubt == user().sessionCount;
}

void setInDoubt(bool isInDoubt) {
    renewal->sessionInDoubt = isInDoubt ? int(user().sessionCount) : noSession;
}

bool isTooSoon() {
    return !isInDoubt() && Clock::monotonic() < renewal->nextAllowed;
}

Finding findingSince(int session, bool isKnown) {
    if (isInDoubt()) return Finding::Unanswered;
    if (user().sessionCount != session) return user().isLogined ? Finding::Renewed : Finding::Ended;
    return isKnown || !user().isLogined ? Finding::AsBefore : Finding::Unanswered;
}

// One renewal serves all who ask for it meanwhile.
void renewBy(void (*begin)(), const Callback<void(Finding)>& done) {
    renewal->waiting.append(
        [done, session = user().sessionCount.load()](bool isKnown) { done(findingSince(session, isKnown)); });
    if (!std::exchange(renewal->isUnderWay, true)) begin();
}

void end(bool isKnown = true) {
    renewal->isUnderWay = false;
    for (const auto& done : std::exchange(renewal->waiting, {})) done(isKnown);
}

bool isLoginOpen() {
    const Ref<NavigationController> stack = IContext::getCtx()->rootNavController;
    return stack && stack->top().as<LoginViewController>();
}

void openLogin() {
    LinkSteps::uncoverStack();
    if (!isLoginOpen()) IContext::getCtx()->rootNavController->push(LoginViewController::withAutoBack());
}

void becomeGuest() {
    setInDoubt(false);
    if (user().isGuest()) return;
    user().becomeGuest();
    Notifications::post(Notify::userLogout);
    Notifications::post(Notify::userInfoUpdate);
    SessionRenewal::offerLogin();
}

void askShop();

// The shop may have taken a login whose answer was lost, so the first time it is asked.
void logIn(bool asksAfterLoss) {
    UserHandler::logInAgain([asksAfterLoss, session = user().sessionCount.load()](const Json& reply) {
        const bool isLost = !reply.isAbsent() && !reply.isOK() && isUnanswered(reply);
        renewal->nextAllowed = Clock::monotonic() + shortestPause;
        if (session == user().sessionCount) {
            isLost ? setInDoubt(true) : becomeGuest();
            if (isLost && asksAfterLoss) return askShop();
        }
        end();
    });
}

bool isHers(const Json& profile) {
    const QString id = profile.safeString("userid");
    return user().isLogined && (id.isEmpty() || id == user().userId.get());
}

void askShop() {
    KQCloud::get(indexDataPath, [session = user().sessionCount.load()](const Json& reply) {
        const Json profile = reply.result();
        const bool isCustomer = profile.intValueForKey("isLogin") != 0;
        if (isCustomer && isHers(profile) && !isInDoubt()) return end();
        if (isCustomer)
            UserHandler::takeLogin(profile, session);
        else if (reply.isOK() && session == user().sessionCount && !isTooSoon())
            return logIn(false);
        end(isCustomer);
    });
}

}  // namespace

bool SessionRenewal::isDue(const Json& reply) {
    return reply.isError() && reply.safeString("code") == Assumed::code("loginFirst");
}

void SessionRenewal::renew(int session, const Callback<void(Finding)>& done) {
    const bool isSurelyGuest = !user().isLogined && !isInDoubt();
    const bool isRefusedAnew = !renewal->isUnderWay && isTooSoon();
    // Or she has logged in or out meanwhile.
    if (session != user().sessionCount || isSurelyGuest || isRefusedAnew) return done(findingSince(session, true));
    renewBy([] { logIn(true); }, done);
}

void SessionRenewal::check(const Callback<void(Finding)>& done) {
    if (isInDoubt()) return renewBy(&askShop, done);
    if (!user().isLogined) return done(Finding::AsBefore);
    // The network layer hears a refusal by itself.
    KQCloud::get(Assumed::path("accountSummary"), [done, session = user().sessionCount.load()](const Json& reply) {
        // An empty one may be a guest's.
        const bool isKnown = reply.result().count() > 0 && isHers(reply.result());
        // From before a login or a change of her address it may hold the former one.
        if (isKnown && session == user().sessionCount) UserHandler::takeSummary(reply.result());
        // That call may fail by itself.
        if (!isKnown && !isDue(reply) && session == user().sessionCount) return renewBy(&askShop, done);
        done(findingSince(session, isKnown));
    });
}

void SessionRenewal::offerLogin() {
    if (!isLoginOpen())
        AlertUtils::confirm(KQLanguage::get("SESSION.ENDED"), &openLogin, KQLanguage::get("MENU.LOGIN"));
}

void SessionRenewal::lookForAccount(const Callback<>& done) {
    if (user().isLogined) return done();
    setInDoubt(true);
    check(done);
}

void SessionRenewal::beginStart() {
    renewal->isUnderWay = true;
    setInDoubt(true);
}

void SessionRenewal::endStart(bool hasAnswered) {
    if (hasAnswered) setInDoubt(false);
    // The shop no longer knows her who was logged in at the end of the last run.
    if (hasAnswered && !user().isLogined) becomeGuest();
    end();
}

void SessionRenewal::hearShop() {
    if (!isInDoubt()) return;
    MainQueue::post([] {
        if (!isInDoubt() || renewal->isUnderWay || Clock::monotonic() < renewal->nextAllowed) return;
        // What is being paid must not become another order.
        if (Payment::isUnderWay()) return;
        renewal->nextAllowed = Clock::monotonic() + shortestPause;
        check();
    });
}

void SessionRenewal::afterwards(const Callback<>& job) {
    renewal->isUnderWay ? renewal->waiting.append(job) : job();
}
