/*
 * Runs the log-in and keeps the resulting account for each app. start() sets the delegate that
 * presents the screen and hears the outcome from finishAuthorization(); account() later reads what
 * was kept.
 */
#include "platform/kits/vk_kit.h"

#include "platform/core/per_app.h"
#include "platform/kits/kit.h"
#include "platform/kits/stand_in.h"

namespace {

struct Session {
    Weak<VkDelegate> delegate;
    Json account;
};

PerApp<Session> session;

void finishAuthorization(const KitAnswer& answer) {
    const bool needsCaptcha = answer.value["captcha"].toBool();
    // A request for a captcha is also a done answer, but it holds no account to keep.
    if (answer.isDone() && !needsCaptcha) session->account = answer.value;

    const auto delegate = session->delegate.hold();
    // The account is kept by now, so a log-in counts even when its delegate is gone.
    if (!delegate) return;
    if (answer.isFailed()) return delegate->authorizationFailed();
    if (needsCaptcha) return delegate->needsCaptcha();
    delegate->didAuthorize(answer.value);
}

}  // namespace

void VkKit::start(const Weak<VkDelegate>& delegate) {
    Kit::note("vk.start", {{"appId", Kit::setting("vk.appId")}});
    session->delegate = delegate;
}

Json VkKit::account() {
    const KitAnswer answer = Kit::askNow("vk.account");
    // Kit's own answer goes first; the kept account serves only when there is none.
    return answer.isDone() ? answer.value : session->account;
}

void VkKit::authorize(const QStringList& scope) {
    StandIn::ask("vk.authorize", {{"scope", scope}}, &finishAuthorization,
                 {.present = Kit::toDelegate(session->delegate, &VkDelegate::presentAuthorization)});
}

void VkKit::logOut() {
    Kit::note("vk.logOut");
    session->account = Json();
}

bool VkKit::openAddress(const QString& address, const QString& sourceApp) {
    return Kit::offerAddress("vk.openAddress", address, sourceApp).value.toBool();
}
