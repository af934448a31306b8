#include "user/facebook_handler.h"

#include "platform/core/pending.h"

void FacebookHandler::initOnStartup(const LaunchOptions& options) {
    PENDING("FacebookHandler::initOnStartup");
}

void FacebookHandler::login(const Callback<>& completion, const Ref<ViewController>& screen) {
    PENDING("FacebookHandler::login");
}
