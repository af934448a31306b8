#include "user/social/facebook_handler.h"

#include "platform/core/pending.h"
#include "routing/open_pending_screen.h"

void FacebookHandler::initOnStartup(const LaunchOptions& options) {
    PENDING("FacebookHandler::initOnStartup");
}

void FacebookHandler::login(const Callback<>& completion, const Ref<ViewController>& screen) {
    PENDING("FacebookHandler::login");
    openPendingScreen("FacebookLogin");
}

void FacebookHandler::webShareFacebook(const Json& parameters) {
    PENDING("FacebookHandler::webShareFacebook");
}
