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
#include "toolkit/screens/navigation_controller.h"
#include "ui/base/alert_utils.h"
#include "user/kq_user.h"
#include "user/login/login_view_controller.h"
#include "user/user_handler.h"

namespace {

using Visitor = SessionRenewal::Visitor;

// A shop that takes the login, and refuses all the same, would be asked for ever.
constexpr double shortestPause = 10;
constexpr auto indexDataPath = "/index.php?com=index&t=getIndexData";
constexpr int noSession = -1;

struct Renewal {
    bool isUnderWay = false;
    double nextAllowed = 0;
    // The user's session count for as long as the shop has not said who she is. A login or logout ends the doubt.
    std::atomic<int> sessionInDoubt = noSession;
    // Until the next question then: each waits twice as long.
    double pause = shortestPause;
    Timer nextQuestion;
    QList<Callback<void(Visitor)>> waiting;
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

Visitor visitor() {
    if (isInDoubt()) return Visitor::Unknown;
    return user().isLogined ? Visitor::Customer : Visitor::Guest;
}

void askAgain() {
    // What is being paid must not become another order.
    if (isInDoubt() && !renewal->isUnderWay && !Payment::isUnderWay()) SessionRenewal::settle();
}

void end() {
    renewal->isUnderWay = false;
    renewal->nextQuestion.cancel();
    const double pause = std::exchange(renewal->pause, isInDoubt() ? 2 * renewal->pause : shortestPause);
    if (isInDoubt()) renewal->nextQuestion = MainQueue::after(pause, &askAgain);
    for (const auto& done : std::exchange(renewal->waiting, {})) done(visitor());
}

void endTry() {
    renewal->nextAllowed = Clock::monotonic() + shortestPause;
    end();
}

void openLogin() {
    const Ref<NavigationController> stack = IContext::getCtx()->rootNavController;
    if (!stack->top().as<LoginViewController>()) stack->push(LoginViewController::withAutoBack());
}

void becomeGuest() {
    setInDoubt(false);
    if (!user().isLogined) return;
    user().becomeGuest();
    Notifications::post(Notify::userLogout);
    Notifications::post(Notify::userInfoUpdate);
    AlertUtils::confirm(KQLanguage::get("SESSION.ENDED"), &openLogin, KQLanguage::get("MENU.LOGIN"));
}

void askShop();

// The shop may have taken a login whose answer was lost, so the first time it is asked.
void logIn(bool asksAfterLoss) {
    UserHandler::logInAgain([asksAfterLoss, session = user().sessionCount.load()](const Json& reply) {
        const bool isLost = !reply.isAbsent() && !reply.isOK() && isUnanswered(reply);
        if (session == user().sessionCount) {
            isLost ? setInDoubt(true) : becomeGuest();
            if (isLost && asksAfterLoss) return askShop();
        }
        endTry();
    });
}

void askShop() {
    KQCloud::get(indexDataPath, [session = user().sessionCount.load()](const Json& reply) {
        const Json profile = reply.result();
        if (profile.intValueForKey("isLogin") != 0)
            UserHandler::takeLogin(profile, session);
        else if (reply.isOK() && session == user().sessionCount)
            return logIn(false);
        endTry();
    });
}

}  // namespace

bool SessionRenewal::isDue(const Json& reply) {
    return reply.isError() && reply.safeString("code") == Assumed::code("loginFirst");
}

void SessionRenewal::renew(int session, const Callback<void(Visitor)>& done) {
    // Meanwhile she has logged in or out.
    if (session != user().sessionCount || visitor() == Visitor::Guest) return done(visitor());
    if (visitor() == Visitor::Customer && !renewal->isUnderWay && Clock::monotonic() < renewal->nextAllowed)
        return done(Visitor::Guest);
    renewal->waiting.append(done);
    if (!std::exchange(renewal->isUnderWay, true)) logIn(true);
}

void SessionRenewal::check(const Callback<void(Finding)>& done) {
    if (!user().isLogined) {
        settle();
        return done(Finding::AsBefore);
    }
    // The network layer hears a refusal by itself.
    KQCloud::get(Assumed::path("accountSummary"), [done, session = user().sessionCount.load()](const Json& reply) {
        if (reply.isOK() && user().isLogined) UserHandler::takeSummary(reply.result());
        if (user().isLogined && user().sessionCount != session) return done(Finding::Renewed);
        // The shop has ended her session again so soon that she is not logged in once more yet.
        const bool isRefused = user().isLogined && isDue(reply);
        done(isRefused || (!reply.isOK() && isUnanswered(reply)) ? Finding::Unanswered : Finding::AsBefore);
    });
}

void SessionRenewal::lookForAccount(const Callback<void(Visitor)>& done) {
    if (user().isLogined) return done(visitor());
    setInDoubt(true);
    settle(done);
}

void SessionRenewal::beginStart() {
    renewal->isUnderWay = true;
    setInDoubt(true);
}

void SessionRenewal::endStart(bool hasAnswered) {
    if (hasAnswered) setInDoubt(false);
    end();
}

void SessionRenewal::settle(const Callback<void(Visitor)>& done) {
    if (!isInDoubt()) return;
    renewal->waiting.append(done);
    if (!std::exchange(renewal->isUnderWay, true)) askShop();
}

void SessionRenewal::hearShop() {
    if (!isInDoubt()) return;
    MainQueue::post([] {
        if (Clock::monotonic() >= renewal->nextAllowed) askAgain();
    });
}

void SessionRenewal::afterwards(const Callback<>& job) {
    if (!renewal->isUnderWay) return job();
    renewal->waiting.append([job] { job(); });
}
