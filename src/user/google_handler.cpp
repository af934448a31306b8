/*
 * Keeps one `GoogleHandler` per app, which `instance` hands out. Its entry points report to
 * `PENDING`, and a login also pushes a `PendingScreen` onto the root navigation controller.
 */
#include "user/google_handler.h"

#include "app/core/i_context.h"
#include "platform/core/pending.h"
#include "platform/core/per_app.h"
#include "ui/view/navigation_controller.h"
#include "ui/view/pending_screen.h"

namespace {

PerApp<GoogleHandler> handler;

}  // namespace

GoogleHandler* GoogleHandler::instance() {
    return &*handler;
}

void GoogleHandler::initOnStartup() {
    PENDING("GoogleHandler::initOnStartup");
}

void GoogleHandler::login(const Callback<>& completion) {
    PENDING("GoogleHandler::login");
    IContext::getCtx()->rootNavController->push(make<PendingScreen>("GoogleLogin"));
}
