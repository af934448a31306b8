#pragma once

#include "platform/queues/task.h"

// Registers the device for pushes and decides what becomes of those that arrive. Main thread.
class PushHandler {
public:
    // The system's question; and the app's own explanation, which may come before it.
    static void askPushPermission();
    static void kindlyAskPushPermission(const Callback<>& onAllow);

    static void onRegisterPushToken(const QByteArray& deviceToken);
    static void tokenRefreshNotification();
    // A step of the start-up, on any thread: the next one waits for the source, which tells whether the shop took a
    // new token.
    static void savePushToken(TaskSource source);

    // The customer's choices as the shop holds them. Without any, those last heard of count; at first all are on.
    static void setPushStatus(const Json& notifySettings);
    // These do nothing before there is a token.
    static void subscribeToPromoTopic();
    static void unSubscribeToPromoTopic();
    static void subscribeToDebugTopic();
    static void unSubscribeToDebugTopic();

    // A push that the customer has tapped opens its screen; one that arrives while the app is in use shows a banner.
    static void handlePush(const Json& payload);

    static void onAppBecomeActive();
    static void onAppEnterBackground();
};
