/*
 * Logs a customer in with VK, either with the account the kit still remembers or by asking her to
 * authorize. Both ways end in `loginWithVK`, which sends the account to the shop as a SocialLogin.
 * The kit is started on first need by `login` or `signOut`, with this object as its delegate.
 */
#include "user/social/vk_handler.h"

#include "app/core/i_context.h"
#include "platform/core/journal.h"
#include "platform/core/per_app.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/screens/navigation_controller.h"
#include "ui/base/kq_ui_handler.h"
#include "user/login/login_handler.h"
#include "user/social/social_login.h"

namespace {

PerApp<Ref<VKHandler>> handler;

}  // namespace

VKHandler* VKHandler::instance() {
    if (!*handler) *handler = make<VKHandler>();
    return handler->get();
}

void VKHandler::login(const Callback<>& completion) {
    // Must be set before the kit is asked: a remembered account uses it at once, a new
    // authorization only later in `didAuthorize`.
    loginSuccess_ = completion;
    startKit();
    const Json account = VkKit::account();
    // A remembered account is a dictionary and goes straight to the shop. Otherwise the kit opens
    // its authorization and answers to the delegate methods.
    account.isDict() ? loginWithVK(account) : VkKit::authorize({"email"});
}

void VKHandler::signOut() {
    startKit();
    if (VkKit::account().isDict()) VkKit::logOut();
}

void VKHandler::didAuthorize(const Json& account) {
    // An answer without a token could not be exchanged at the shop, so it is dropped before any
    // overlay is shown.
    if (!account["token"].toText().isEmpty()) loginWithVK(account);
}

void VKHandler::authorizationFailed() {
    log("Auth fail");
}

void VKHandler::needsCaptcha() {
    log("Need Captcha Enter");
}

void VKHandler::presentAuthorization(const Ref<Counted>& screen) {
    IContext::getCtx()->rootNavController->present(screen.as<ViewController>(), true);
}

void VKHandler::startKit() {
    // The flag is set before the kit starts, so a second call, even one made during the start,
    // does not start it again.
    if (!std::exchange(hasStartedKit_, true)) VkKit::start(this);
}

void VKHandler::loginWithVK(const Json& account) {
    // The address also serves as the name. Given and family names stay empty, so stored ones are
    // kept, and the absent avatar is left out of the request.
    const SocialLogin login{.type = LoginType::vk,
                            .provider = "VK",
                            .userId = account["userId"].toText(),
                            .email = account["email"].toText(),
                            .name = account["email"].toText(),
                            .token = account["token"].toText()};
    login.send(KQUIHandler::showHUDFullScreen(), loginSuccess_);
}
