#pragma once

// Invites a customer who has not allowed notifications to do so, once per installation.
class RegisterNotifyHandler {
public:
    static constexpr auto shownKey = "isShowRegisterNotify";

    static void showRegisterNotify();
};
