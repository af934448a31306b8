/*
 * Both entry points report their name through `PENDING`. A login then pushes a `PendingScreen`
 * onto the root navigation controller, which has to exist by then.
 */
#include "user/facebook_handler.h"

#include "app/core/i_context.h"
#include "platform/core/pending.h"
#include "ui/view/navigation_controller.h"
#include "ui/view/pending_screen.h"

void FacebookHandler::initOnStartup(const LaunchOptions& options) {
    PENDING("FacebookHandler::initOnStartup");
}

void FacebookHandler::login(const Callback<>& completion, const Ref<ViewController>& screen) {
    PENDING("FacebookHandler::login");
    IContext::getCtx()->rootNavController->push(make<PendingScreen>("FacebookLogin"));
}
