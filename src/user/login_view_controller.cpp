/*
 * Makes the login screen together with a plan of what follows a successful login. Each public
 * factory sets only the plan fields that differ from their defaults and passes them to with(),
 * which makes the screen and copies the plan into it before the caller gets it.
 */
#include "user/login_view_controller.h"

#include "ui/view/screen_registry.h"

SCREEN(LoginViewController);

Ref<LoginViewController> LoginViewController::with(const Plan& plan) {
    const auto screen = make<LoginViewController>();
    screen->plan_ = plan;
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

// loginBlock is an optional, so a block given here counts as set even if the callback itself is
// empty.
Ref<LoginViewController> LoginViewController::withBlock(const Callback<>& block) {
    return with({.loginBlock = block});
}
