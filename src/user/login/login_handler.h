#pragma once

#include <QString>

#include "platform/core/callback.h"

// The words for social accounts, as they are stored and sent. An e-mail account has the empty word.
struct LoginType {
    static constexpr auto facebook = "facebook";
    static constexpr auto google = "google";
    static constexpr auto vk = "vk";
};

// How the customer logs in, and how she did so last. A copy in the keychain outlives a reinstall.
class LoginHandler {
public:
    static void saveUserLastLoginWithSiteAccount();
    // An empty word changes nothing.
    static void saveUserLastLoginWithSocial(const QString& type);
    static QString getLastLoginType();

    // After an answer that was lost she may have logged in as somebody else.
    static bool isLoginedAs(const QString& mail);
    // Has a login or sign-up sent once an earlier one has been answered, since the later has to count. Not at all when
    // she has left the screen meanwhile.
    static void inTurn(const Callback<>& send);
};
