#pragma once

#include "platform/core/task.h"

// Registers the device for pushes and acts on those that arrive.
class PushHandler {
public:
    static void askPushPermission();
    static void kindlyAskPushPermission(const Callback<>& onAllow);
    static void onRegisterPushToken(const QByteArray& deviceToken);
    // A step of the start-up: the next one waits for the source.
    static void savePushToken(TaskSource source);
    static void setPushStatus(const Json& notifySettings);
    static void subscribeToDebugTopic();
    static void unSubscribeToDebugTopic();

    static void handlePush(const Json& payload);
    static void onAppBecomeActive();
    static void onAppEnterBackground();
};
