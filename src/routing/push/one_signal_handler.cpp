#include "routing/push/one_signal_handler.h"

#include "platform/core/pending.h"

void OneSignalHandler::initOnStartup(const LaunchOptions& options) {
    PENDING("OneSignalHandler::initOnStartup");
}

void OneSignalHandler::sendUserInfos() {
    PENDING("OneSignalHandler::sendUserInfos");
}

void OneSignalHandler::saveOrders(int count) {
    PENDING("OneSignalHandler::saveOrders");
}
