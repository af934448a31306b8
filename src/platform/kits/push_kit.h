#pragma once

#include "platform/kits/kit_answer.h"

// The push-messaging service: its token, its topics and its direct messages.
class PushKit {
public:
    static constexpr auto tokenRefreshed = "com.firebase.iid.notif.refresh-token";

    static void launch();
    // Empty while there is none.
    static QString token();
    static void connect(const KitCompletion& completion);
    static void disconnect();
    static void subscribe(const QString& topic);
    static void unsubscribe(const QString& topic);
    static void onMessage(const Callback<void(const Json&)>& receiver);

    // What the service does of its own accord.
    static void refreshToken(const QString& token);
    static void deliverMessage(const Json& data);
};
