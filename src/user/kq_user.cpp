/*
 * Carries the user's state from start through login to logout. `restoreOnStartup` reads the stored
 * credentials and decides whether a login is due. A login reply enters through `fetchProperties`
 * or `fetchPropertiesOnSignup`, which first record the customer with `takeOver` and then copy the
 * fields. `becomeGuest` clears the personal fields, and `logout` goes further and removes the
 * stored secrets. The stored `lastCustomer` ties these together: it tells a return of the same
 * customer from a change to another.
 */
#include "user/kq_user.h"

#include "app/core/i_context.h"
#include "app/core/notify.h"
#include "app/util/kelb_string.h"
#include "app/util/text_util.h"
#include "home/wishes/wish_handler.h"
#include "platform/core/notifications.h"
#include "platform/device/device.h"
#include "platform/net/images.h"
#include "platform/store/keychain.h"
#include "platform/store/user_defaults.h"
#include "user/social/social_login.h"
#include "user/user_handler.h"
#include "user/user_keys.h"

KQUser::KQUser() : deviceId(Device::current().lastingId()), idfaUuid(Device::current().advertisingId()) {
    // A mock device id replaces the real one only at a debug level above 0.
    if (IContext::debugLevel() <= 0) return;
    const QString mockId = IContext::getCtx()->mockDeviceId;
    if (!mockId.isEmpty()) deviceId = mockId;
}

void KQUser::restoreOnStartup() {
    usermail = Keychain::get(KeychainItem::service, KeychainItem::mail).value_or("");
    userPwd = Keychain::get(KeychainItem::service, KeychainItem::password).value_or("");
    // Has to run before `isLoginDue` is worked out, which depends on `isNotAutoLogin`.
    restoreAutoLogin();
    const bool isStored = !usermail.isEmpty() && !userPwd.isEmpty();
    // A remembered customer is enough here: with an empty keychain but a stored `lastCustomer`, a
    // login can still be due.
    const bool isCustomer = isStored || !UserDefaults::get(UserKey::lastCustomer).toText().isEmpty();
    isLoginDue = isCustomer && !isNotAutoLogin && !UserDefaults::get(UserKey::hasBecomeGuest).toBool();
    loginType = UserDefaults::get(UserKey::loginType).toText();
    const QString last = UserDefaults::get(UserKey::lastCustomer).toText();
    userId = last.isEmpty() ? UserDefaults::get(UserKey::userId).toText() : last;
    // The shop may have named another customer since, whose own login never came to be stored.
    if (!UserHandler::isStoredLoginOf(*this)) userPwd.clear();
}

void KQUser::restoreAutoLogin() {
    isNotAutoLogin = UserDefaults::get(UserKey::notAutoLogin).toText() == u"1";
}

void KQUser::fetchProperties(const Json& reply) {
    takeOver(reply.safeString("userid"));
    // Set before `isLoginDue` is cleared. The other way round, both would be false for a moment
    // and `isGuest` would say yes to a worker.
    isLogined = true;
    isLoginDue = false;
    UserDefaults::remove(UserKey::hasBecomeGuest);
    ++sessionCount;
    takeProfile(reply);
    fetchVipProperties(reply);
}

// Before anything is asked for in her name.
void KQUser::takeOver(const QString& customer) {
    const QString last = UserDefaults::get(UserKey::lastCustomer).toText();
    if (customer.isEmpty() || customer == last) return;
    // Stored before the notification, so listeners already find the new customer. Going from "12"
    // to "34" posts it; a first login, or one after `logout`, does not, because nothing was
    // stored.
    UserDefaults::set(UserKey::lastCustomer, customer);
    if (!last.isEmpty()) Notifications::post(Notify::customerChange);
}

bool KQUser::hasReplaced(const QString& customer) const {
    const QString last = UserDefaults::get(UserKey::lastCustomer).toText();
    return !last.isEmpty() && !customer.isEmpty() && customer != last;
}

void KQUser::takeProfile(const Json& reply) {
    shopcartNum = reply.safeIntKeyPath("shopcart_num");
    userId = reply.safeString("userid");
    isDropshipUser = reply.intValueForKey("ds_user") == 1;
    isWholeSaler = reply.intValueForKey("ws_user") == 1;
    avatar = reply.safeString("useravatar");
    userPoints = reply.safeIntKeyPath("points");
    userCoupons = reply.safeIntKeyPath("coupon");
    usermail = reply.safeString("email");
    nickname = reply.safeString("nickname");
    userPhone = reply.safeString("phone");
    wishListCount = reply.safeIntKeyPath("wishListNumber");
    leftSidebar = reply.safeArray("left_sidebar");
    gender = reply.safeString("gender");
}

// Without "level_info" only the flag changes and the level fields keep their former values.
// Sign-up therefore clears them itself.
void KQUser::fetchVipProperties(const Json& reply) {
    isVipUser = reply.has("level_info");
    if (isVipUser) takeVipLevel(reply["level_info"]);
}

// Assigns all the level fields, whatever the reply holds; `becomeGuest` and sign-up pass an empty
// level to reset them.
void KQUser::takeVipLevel(const Json& level) {
    vipLevel = level.safeIntKeyPath("level");
    levelName = level.safeString("level_name");
    currentKqCredits = level.safeIntKeyPath("current_kq_credits");
    nextLevelKqCredits = level.safeIntKeyPath("next_level_kq_credits");
    vipChatChannel = level.safeIntKeyPath("vip_chat_channel");
    toBeMember = level.safeString("to_be_member");
}

// What she put into the cart as a guest stays hers, but the reply does not count it. It names no VIP level either, and
// one that a link has brought may be anybody's.
void KQUser::fetchPropertiesOnSignup(const Json& reply, const QString& inputMail) {
    takeOver(reply.safeString("userid"));
    takeVipLevel({});
    // `fetchProperties` calls `takeOver` again, which returns at once because the id is already
    // recorded. The cart count is passed in because `takeProfile` overwrites it from the reply.
    fetchProperties({{"userid", reply["userid"]}, {"email", inputMail}, {"shopcart_num", shopcartNum}});
}

void KQUser::updateVIPData(const QString& url) {
    // A parameter without text leaves its field alone, so a link may carry just some of them.
    const auto takeText = [&](const char* parameter, QString& field) {
        const QString text = KelbString::intercept(url, parameter);
        if (!text.isEmpty()) field = text;
        return !text.isEmpty();
    };
    const auto takeNumber = [&](const char* parameter, int& field) {
        if (QString text; takeText(parameter, text)) field = int(Json(text).toInt());
    };
    takeNumber("level", vipLevel);
    takeText("level_name", levelName);
    takeNumber("next_level_kq_credits", nextLevelKqCredits);
    takeNumber("current_kq_credits", currentKqCredits);
    if (takeText("to_be_member", toBeMember)) toBeMember.replace("%20", " ");
    takeNumber("vip_chat_channel", vipChatChannel);
}

// Whoever uses the device next finds nothing of the customer but her e-mail address, in the login form.
void KQUser::becomeGuest() {
    isLogined = false;
    isLoginDue = false;
    // Keeps `isLoginDue` false at later starts, until `fetchProperties` removes the flag.
    UserDefaults::set(UserKey::hasBecomeGuest, true);
    ++sessionCount;
    // Needs the address of the picture, so it has to come before `avatar` is emptied below.
    if (!avatar.isEmpty()) Images::forget(TextUtil::fixUrlEncode(avatar));
    SocialLogin::forgetProfile();
    WishHandler::forgetOnLogout();
    userId = QString();
    avatar = nickname = gender = userPhone = QString();
    shopcartNum = userPoints = userCoupons = orders = 0;
    isDropshipUser = isWholeSaler = isVipUser = false;
    takeVipLevel({});
    if (!emailConfirmEncrypt.isEmpty()) isWebEmailConfirm = true;
}

// Beyond `becomeGuest`, this forgets the customer and her password and stores the "1" that
// `restoreAutoLogin` looks for. The mail entry in the keychain is not among those removed.
void KQUser::logout() {
    becomeGuest();
    userPwd.clear();
    UserDefaults::remove(UserKey::lastCustomer);
    UserDefaults::set(UserKey::notAutoLogin, "1");
    for (const char* secret : {KeychainItem::password, KeychainItem::unconfirmedPassword})
        Keychain::remove(KeychainItem::service, secret);
}
