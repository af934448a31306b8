/*
 * Takes a customer from Facebook's own log-in to a login at the shop, and starts the Facebook kit
 * with the app. The log-in goes in steps: the kit grants permissions and a token, a second request
 * fetches the profile for that token, and SocialLogin sends both to the shop. A step that fails
 * hides its overlay and goes no further, so the completion is reached only through the last one.
 */
#include "user/social/facebook_handler.h"

#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/util/ex_util.h"
#include "app/util/text_util.h"
#include "platform/kits/facebook_kit.h"
#include "routing/deeplink_handler.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/screens/view_controller.h"
#include "ui/base/alert_utils.h"
#include "ui/base/kq_ui_handler.h"
#include "user/login/login_handler.h"
#include "user/social/social_login.h"

namespace {

void logInWithProfile(const QString& token, const Callback<>& completion) {
    const Ref<ProgressOverlay> hud = KQUIHandler::showHUDFullScreen();
    // The overlay is passed on to `send`, which hides it. The path without a name never gets there
    // and has to hide it here.
    FacebookKit::me("id,name,email", [=](const KitAnswer& answer) {
        const QString name = answer.value["name"].toText();
        if (TextUtil::isEmpty(name)) {
            AlertUtils::error(KQLanguage::get("ERRMSG.LOGIN.NONAME"));
            return hud->hide();
        }
        const QString userId = answer.value["id"].toText();
        // "Anna Maria Petrova" becomes "Anna" and "Maria Petrova". For a single word `section(' ',
        // 0, 0)` would answer the whole word, hence the test for a space; both parts then stay
        // empty, and `saveNames` leaves what is stored.
        const SocialLogin login{.type = LoginType::facebook,
                                .provider = "Facebook",
                                .userId = userId,
                                .email = answer.value["email"].toText(),
                                .name = name,
                                .givenName = name.contains(u' ') ? name.section(' ', 0, 0) : QString(),
                                .familyName = name.section(' ', 1),
                                .token = token,
                                .avatar = FacebookKit::pictureAddress(userId)};
        login.send(hud, completion);
    });
}

// A log-in can succeed although the customer has declined to share her address, so the granted
// permissions are searched for it.
bool grantsEmail(const Json& permissions) {
    for (int index = 0; index < permissions.count(); ++index)
        if (permissions.at(index).toText() == u"email") return true;
    return false;
}

}  // namespace

void FacebookHandler::initOnStartup(const LaunchOptions&) {
    FacebookKit::launch();
    if (!EXUtil::isFirstTimeUse("FacebookADFetched")) return;
    FacebookKit::fetchDeferredLink([](const KitAnswer& answer) {
        const QString link = answer.value.toText();
        // Having no deferred link is an ordinary outcome and passes without a message.
        if (answer.isDone() && !link.isEmpty()) DeeplinkHandler::handleOpenURL(link, "Facebook Deferred Ads");
    });
}

void FacebookHandler::login(const Callback<>& completion, const Ref<ViewController>& screen) {
    const Ref<ProgressOverlay> hud = KQUIHandler::showHUDFullScreen();
    // Ends the former Facebook session first, so that the token used below comes from this
    // attempt.
    FacebookKit::logOut();
    FacebookKit::logIn({"email"}, screen, [=](const KitAnswer& answer) {
        // Hidden before the answer is looked at, since every branch ends here or, in
        // `logInWithProfile`, shows an overlay of its own. Cancelling is no error and gets no
        // message.
        hud->hide();
        if (answer.isCancelled()) return;
        if (answer.isFailed())
            AlertUtils::error(answer.error);
        else if (!grantsEmail(answer.value["permissions"]))
            AlertUtils::error(KQLanguage::get("ERRMSG.LOGIN.NOMAIL"));
        else
            logInWithProfile(answer.value["token"].toText(), completion);
    });
}

void FacebookHandler::webShareFacebook(const Json& parameters) {
    FacebookKit::shareLink(parameters.safeString("url"), FacebookKit::ShareMode::Automatic,
                           IContext::getCtx()->rootViewController);
}
