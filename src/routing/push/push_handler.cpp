#include "routing/push/push_handler.h"

#include "platform/core/pending.h"

void PushHandler::askPushPermission() {
    PENDING("PushHandler::askPushPermission");
}

void PushHandler::onRegisterPushToken(const QByteArray& deviceToken) {
    PENDING("PushHandler::onRegisterPushToken");
}

void PushHandler::savePushToken(TaskSource source) {
    PENDING("PushHandler::savePushToken");
    source.finish(true);
}

void PushHandler::setPushStatus(const Json& notifySettings) {
    PENDING("PushHandler::setPushStatus");
}

void PushHandler::subscribeToDebugTopic() {
    PENDING("PushHandler::subscribeToDebugTopic");
}

void PushHandler::unSubscribeToDebugTopic() {
    PENDING("PushHandler::unSubscribeToDebugTopic");
}

void PushHandler::handlePush(const Json& payload) {
    PENDING("PushHandler::handlePush");
}

void PushHandler::onAppBecomeActive() {
    PENDING("PushHandler::onAppBecomeActive");
}

void PushHandler::onAppEnterBackground() {
    PENDING("PushHandler::onAppEnterBackground");
}

void PushHandler::kindlyAskPushPermission(const Callback<>& onAllow) {
    PENDING("PushHandler::kindlyAskPushPermission");
}
