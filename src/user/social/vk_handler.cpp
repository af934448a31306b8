#include "user/social/vk_handler.h"

#include "platform/core/pending.h"
#include "platform/core/per_app.h"
#include "routing/open_pending_screen.h"

namespace {

PerApp<VKHandler> handler;

}  // namespace

VKHandler* VKHandler::instance() {
    return &*handler;
}

void VKHandler::login(const Callback<>& completion) {
    PENDING("VKHandler::login");
    openPendingScreen("VKLogin");
}
