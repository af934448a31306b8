/*
 * Hands out the VKHandler that is held per app, and answers a login by pushing a PendingScreen
 * made for "VKLogin" on the root navigation controller.
 */
#include "user/vk_handler.h"

#include "app/core/i_context.h"
#include "platform/core/pending.h"
#include "platform/core/per_app.h"
#include "ui/view/navigation_controller.h"
#include "ui/view/pending_screen.h"

namespace {

PerApp<VKHandler> handler;

}  // namespace

VKHandler* VKHandler::instance() {
    return &*handler;
}

void VKHandler::login(const Callback<>& completion) {
    PENDING("VKHandler::login");
    IContext::getCtx()->rootNavController->push(make<PendingScreen>("VKLogin"));
}
