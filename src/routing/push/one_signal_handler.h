#pragma once

#include <QString>

struct LaunchOptions;

// Starts the second push service and describes the customer to it, by the tags with which it aims its messages.
class OneSignalHandler {
public:
    static void initOnStartup(const LaunchOptions& options);
    // Into `KQUser::oneSignalUserId`.
    static void saveOneSignalUserId();

    static void sendUserInfos();
    static void saveOrders(int count);
    static void sendDeviceIdToken(const QString& token);
};
