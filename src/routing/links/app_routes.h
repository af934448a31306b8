#pragma once

class Link;

// The screens that the addresses of the app's own scheme stand for, such as "kelbrin://prod-1001". Main thread.
class AppRoutes {
public:
    // Nothing happens for an unknown route, or for one that lacks its parameter.
    static void open(const Link& link);
    static bool needsCustomer(const Link& link);
};
