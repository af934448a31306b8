#include "user/login_view_controller.h"

Ref<LoginViewController> LoginViewController::withAutoBack() {
    const auto screen = make<LoginViewController>();
    screen->isAutoBack_ = true;
    return screen;
}
