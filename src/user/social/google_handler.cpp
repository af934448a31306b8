#include "user/social/google_handler.h"

#include "platform/core/pending.h"
#include "platform/core/per_app.h"
#include "routing/open_pending_screen.h"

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
    openPendingScreen("GoogleLogin");
}
