#pragma once

#include "platform/core/callback.h"
#include "platform/json/json.h"

class ProgressOverlay;

// An identity that a provider has confirmed, to be exchanged for a login at the shop.
struct SocialLogin {
    // Where the address form finds the names of the provider's profile.
    static constexpr auto givenNameKey = "givenName", familyNameKey = "familyName";
    // Keeps those that are not empty.
    static void saveNames(const QString& givenName, const QString& familyName);
    // The names and the token.
    static void forgetProfile();
    // Ends what the customer has signed in to at outside services, but for the one that she has just logged in with.
    static void signOut(const QString& typeInUse = {});

    // Hides the overlay however it ends. The completion runs only once the customer is logged in.
    void send(const Ref<ProgressOverlay>& hud, const Callback<>& completion) const;

    // One of LoginType.
    QString type;
    // As statistics and error reports spell it.
    QString provider;
    QString userId;
    QString email;
    QString name;
    // Kept once she is logged in, each if the profile has it.
    QString givenName, familyName;
    QString token;
    // Absent when the provider has no pictures.
    Json avatar;
};
