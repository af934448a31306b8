#pragma once

#include "platform/json/json.h"

// The second push service, which aims its messages by tags.
class OneSignalKit {
public:
    enum class InFocusDisplay { None, Alert, Notification };

    static void launch(bool asksForPermission);
    static void setInFocusDisplay(InFocusDisplay display);
    static void sendTags(const Json& tags);
    // Empty while the device is not subscribed.
    static QString playerId();
    static void syncHashedEmail(const QString& email);
};
