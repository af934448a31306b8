#pragma once

#include <QString>

// The words for social accounts, as they are stored and sent. An e-mail account has the empty word.
struct LoginType {
    static constexpr auto facebook = "facebook";
    static constexpr auto google = "google";
    static constexpr auto vk = "vk";
};

// How the customer logged in last. A copy in the keychain outlives a reinstall.
class LoginHandler {
public:
    static void saveUserLastLoginWithSiteAccount();
    // An empty word changes nothing.
    static void saveUserLastLoginWithSocial(const QString& type);
    static QString getLastLoginType();
};
