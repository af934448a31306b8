#pragma once

#include "platform/core/ref.h"
#include "platform/core/shared.h"
#include "platform/json/json.h"

// The person who uses the app. Written on the main thread only; workers may read `isLogined`, `isLoginDue`,
// `sessionCount`, `userId`, `deviceId` and `idfaUuid`.
class KQUser : public Counted {
public:
    KQUser();

    // Reads the stored credentials; nobody is logged in by that.
    void restoreOnStartup();
    // After a refused login by hand: the stored one may be tried again, unless the customer had logged out.
    void restoreAutoLogin();
    // Logs in with the fields at the top level of a reply.
    void fetchProperties(const Json& reply);
    void fetchVipProperties(const Json& reply);
    void fetchPropertiesOnSignup(const Json& reply, const QString& inputMail);
    // From the parameters of a link.
    void updateVIPData(const QString& url);
    void increaseWishCount() { ++saveWishCount; }
    // The stored login stays, and the next start tries it.
    void becomeGuest();
    // By her own wish.
    void logout();
    // Not yet while a start has to find out whether the shop still knows her.
    bool isGuest() const { return !isLogined && !isLoginDue; }
    // Of whoever is logged in. Empty for a guest, though `userId` and `usermail` stay after a logout, for the next
    // login.
    QString ownId() const { return isLogined ? userId.get() : QString(); }
    QString ownMail() const { return isLogined ? usermail : QString(); }
    // Somebody else has logged in after that customer. Where she has only logged out, nobody knows who is here.
    bool hasReplaced(const QString& customer) const;

    // Login
    std::atomic<bool> isLogined = false;
    // She has not logged out, and the shop has yet to say whether it knows her.
    std::atomic<bool> isLoginDue = false;
    // Grows with each login and logout, also those by the shop: what it has answered before, it may have answered to a
    // guest. Whether somebody else uses the app by now, `Visit` says.
    std::atomic<int> sessionCount = 0;
    Shared<QString> userId;
    QString usermail;
    // The password, or the user id of a social account, as stored when the app started.
    QString userPwd;
    // "" for an e-mail account, "facebook", "google" or "vk", as stored when the app started.
    QString loginType;
    // The stored login is not to be tried: the customer logged out in an earlier run, or is logging in by hand.
    std::atomic<bool> isNotAutoLogin = false;
    // The secret of a confirmation link that waits to be sent.
    QString emailConfirmEncrypt;
    bool isWebEmailConfirm = false;

    // Profile
    QString avatar;
    QString nickname;
    QString gender;
    QString userPhone;
    bool isDropshipUser = false;
    bool isWholeSaler = false;
    bool isLastLanguageAR = false;
    Json leftSidebar;

    // Counts
    int shopcartNum = 0;
    int userPoints = 0;
    int userCoupons = 0;
    int userValues = 0;
    int wishListCount = 0;
    // Wishes saved during this run.
    int saveWishCount = 0;
    int orders = 0;

    // VIP
    bool isVipUser = false;
    int vipLevel = 0;
    QString levelName;
    int currentKqCredits = 0;
    int nextLevelKqCredits = 0;
    QString toBeMember;
    int vipChatChannel = 0;

    // Checkout
    QString shippingToCountryCode;
    QString brainTreeClientToken;
    Json brainTreeChangeCurrency;
    bool automaticPayments = false;

    // Device and push
    QString deviceId;
    QString idfaUuid;
    QString oneSignalUserId;
    QString firebasePushToken;
    QString apnToken;
    bool isPushOrder = false;
    bool isPushShopCart = false;
    bool isPushPromotion = false;

private:
    void takeOver(const QString& customer);
    void takeProfile(const Json& reply);
    void takeVipLevel(const Json& level);
};
