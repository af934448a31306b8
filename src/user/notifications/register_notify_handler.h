#pragma once

// The prompt that asks the customer to allow notifications.
class RegisterNotifyHandler {
public:
    static void showRegisterNotify();
};
