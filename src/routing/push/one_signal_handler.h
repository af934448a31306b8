#pragma once

struct LaunchOptions;

// Starts the second push service and describes the customer to it.
class OneSignalHandler {
public:
    static void initOnStartup(const LaunchOptions& options);
    static void sendUserInfos();
    static void saveOrders(int count);
};
