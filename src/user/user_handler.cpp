/*
 * Logs the customer in with stored credentials, at the start or in the middle of a run, and keeps
 * her data and rating score up to date. Both logins go through `send`, which upon a refusal tries
 * a password whose change was never confirmed, and then through `takeLogin`, which fills the user
 * object and tells the observers. The user's session count is noted before each request, and a
 * reply that comes after it has changed is dropped. The user object is touched on the main thread,
 * while requests may start from any thread.
 */
#include "user/user_handler.h"

#include "app/core/i_context.h"
#include "app/core/notify.h"
#include "app/net/kq_cloud.h"
#include "app/net/rsa.h"
#include "app/net/shop_change.h"
#include "app/util/ex_util.h"
#include "home/wishes/wish_handler.h"
#include "platform/core/notifications.h"
#include "platform/core/per_app.h"
#include "platform/kits/rating_kit.h"
#include "platform/queues/main_queue.h"
#include "platform/store/keychain.h"
#include "platform/store/user_defaults.h"
#include "platform/text/format.h"
#include "ui/base/alert_utils.h"
#include "user/credentials/credentials.h"
#include "user/kq_user.h"
#include "user/login/login_handler.h"
#include "user/user_keys.h"

namespace {

// A run whose use count is exactly 5, 10 or 20 adds the bonus to the score; the sixth use, say,
// adds nothing.
constexpr int loyaltyUseCounts[] = {5, 10, 20};
constexpr int loyaltyBonus = 2;

PerApp<bool> isScoreLoaded;

int storedScore() {
    return int(Json(Keychain::get(KeychainItem::service, KeychainItem::valueScore).value_or("")).toInt());
}

// Absent when the stored login cannot be made again without the customer.
Json loginParams(const QString& mail, const QString& password, const QString& type, const QString& avatar) {
    if (mail.isEmpty() || password.isEmpty()) return {};
    // These two are left to the customer herself, even if an address and an id are stored.
    if (type == LoginType::facebook || type == LoginType::vk) return {};
    Json params = UserHandler::loginFields(mail, password);
    // An empty type means an ordinary login by e-mail. For the rest, such as Google, the type is
    // added, and its presence makes `send` choose the third-party path.
    if (params.isAbsent() || type.isEmpty()) return params;
    if (!avatar.isEmpty()) params.set("avatar", avatar);
    return params.set("type", type);
}

// What has been stored since the start counts too.
Json storedLoginOf(const KQUser& user) {
    if (!UserHandler::isStoredLoginOf(user)) return {};
    return loginParams(EXUtil::getKeyChainValue(KeychainItem::mail).value_or(""),
                       EXUtil::getKeyChainValue(KeychainItem::password).value_or(""),
                       EXUtil::getVal(UserKey::loginType), user.avatar);
}

// A request has three outcomes: accepted, refused, or unanswered. Only a refusal says anything
// about the password, so a lost connection must not count as one.
bool isRefused(const Json& reply) {
    return !reply.isOK() && !isUnanswered(reply);
}

void send(const Json& params, bool sync, const KQCloud::Finish& finish) {
    const char* path = params.has("type") ? UserHandler::thirdPartyLoginPath : UserHandler::loginPath;
    KQCloud::post(path, params, sync, [sync, finish](const Json& reply) {
        // A success or a missing answer is passed on at once; just a refusal leads to the second
        // attempt. If that does not succeed either, the caller gets the first reply, whose message
        // concerns the login she knows of.
        if (!isRefused(reply)) return finish(reply);
        UserHandler::tryUnconfirmedPassword(
            sync, [reply, finish](const Json& second) { finish(second.isOK() ? second : reply); });
    });
}

}  // namespace

Json UserHandler::loginFields(const QString& mail, const QString& password) {
    const QString credentials = RSA().encryptToString(RSA::credentialText(mail, password));
    return credentials.isEmpty() ? Json() : Json{{"data", credentials}, {"UseHttps", "1"}};
}

bool UserHandler::isStoredLoginOf(const KQUser& user) {
    const QString owner = EXUtil::getVal(UserKey::userId);
    // With no owner on record the stored login is taken to be this customer's.
    return owner.isEmpty() || owner == user.userId.get();
}

bool UserHandler::autoLogin(bool sync) {
    Json params;
    int session = 0;
    // The caller may be on any thread, so the credentials and the session count are read together
    // on the main one.
    MainQueue::now([&] {
        loadUserValue();
        const Ref<KQUser> user = IContext::getCtx()->user;
        params = loginParams(user->usermail, user->userPwd, user->loginType, user->avatar);
        session = user->sessionCount;
    });
    // Nothing to send counts as settled, hence true.
    if (params.isAbsent()) return true;
    // Shared with the handler, because without `sync` the reply may come after this method has
    // returned. The result then tells only what was known at the return. With `sync`, a success or
    // a refusal gives true and a missing answer false.
    const auto hasAnswered = std::make_shared<bool>(false);
    send(params, sync, [session, hasAnswered](const Json& reply) {
        *hasAnswered = reply.isOK() || isRefused(reply);
        if (!reply.isOK()) return void(AlertUtils::error(reply.errorMsg()));
        IContext::debugLog("on app start user auto login successfully!");
        MainQueue::now([=] { takeLogin(reply, session); });
    });
    return *hasAnswered;
}

void UserHandler::logInAgain(const Callback<void(const Json& reply)>& done) {
    const Ref<KQUser> user = IContext::getCtx()->user;
    // Blocks just the customer who is logged out and has automatic login turned off.
    const bool isWanted = user->isLogined || !user->isNotAutoLogin;
    const Json params = isWanted ? storedLoginOf(*user) : Json();
    if (params.isAbsent()) return done({});
    send(params, false, [session = user->sessionCount.load(), done](const Json& reply) {
        // The login is taken before `done` runs, so the caller finds the user object already
        // filled. `done` gets the reply even if `takeLogin` drops it as outdated.
        if (reply.isOK()) takeLogin(reply, session);
        done(reply);
    });
}

void UserHandler::takeLogin(const Json& reply, int session) {
    const Ref<KQUser> user = IContext::getCtx()->user;
    // If the request went out at session 3 and she has logged out meanwhile, the count differs and
    // the late reply must not log her in again.
    if (user->sessionCount != session) return;
    // Read before the reply is taken over, so that it tells the state before this login.
    const bool wasGuest = UserDefaults::get(UserKey::hasBecomeGuest).toBool();
    user->fetchProperties(reply);
    // Her address may have changed unheard: by a lost answer, or elsewhere.
    if (isStoredLoginOf(*user)) Credentials::storeMail();
    wasGuest ? WishHandler::reloadFromShop() : WishHandler::initRemoateWishlistIds();
    // Posted last, when the user object already holds the new data for the observers to read.
    Notifications::post(Notify::userLogined, {});
}

void UserHandler::takeSummary(const Json& summary) {
    const Ref<KQUser> user = IContext::getCtx()->user;
    // Evaluated before and after the update. Comparing the two pairs limits `userInfoUpdate` to a
    // real change of picture or level name, while the points notice goes out each time.
    const auto face = [user] { return std::pair(user->avatar, user->levelName); };
    const auto former = face();
    user->fetchVipProperties(summary);
    // Neither a sign-up nor, always, an upload tells its address.
    if (user->avatar.isEmpty()) user->avatar = summary.safeString("useravatar");
    // She may have left the page that confirms a new address before it had answered.
    const QString mail = summary.safeString("email");
    // The id has to match, so that a summary of somebody else's account cannot change this
    // customer's address.
    if (!mail.isEmpty() && summary.safeString("userid") == user->userId.get()) {
        user->usermail = mail;
        if (isStoredLoginOf(*user)) Credentials::storeMail();
    }
    // A summary without the field keeps the former number, whereas one that says 0 sets it to 0.
    if (summary.has("points")) user->userPoints = summary.intValueForKey("points");
    if (summary.has("coupon")) user->userCoupons = summary.intValueForKey("coupon");
    Notifications::post(Notify::userPointsUpdate);
    if (face() != former) Notifications::post(Notify::userInfoUpdate);
}

void UserHandler::tryUnconfirmedPassword(bool sync, const Callback<void(const Json&)>& done) {
    const QString password = EXUtil::getKeyChainValue(KeychainItem::unconfirmedPassword).value_or("");
    const Json fields = loginFields(EXUtil::getKeyChainValue(KeychainItem::mail).value_or(""), password);
    // Without a candidate password or usable fields nothing is posted, but `done` still runs,
    // since `send` waits for it to report its own result.
    if (password.isEmpty() || fields.isAbsent()) return done({});
    KQCloud::post(loginPath, fields, sync, [password, done](const Json& reply) {
        // An accepted password replaces the stored one, and only then is the candidate removed, so
        // it is not lost in between. A refused one is removed and the stored one stays. Without an
        // answer both are kept for another try.
        if (reply.isOK()) EXUtil::setKeyChainValue(KeychainItem::password, password);
        if (reply.isOK() || isRefused(reply))
            Keychain::remove(KeychainItem::service, KeychainItem::unconfirmedPassword);
        done(reply);
    });
}

void UserHandler::rateUserValue(int amount) {
    MainQueue::now([amount] {
        // Loads first, so that a bonus due in this run is in the store before the score is read.
        // With 7 stored on the fifth use, an amount of 1 gives 7 + 2 = 9 and then 10.
        loadUserValue();
        const int score = storedScore() + amount;
        IContext::getCtx()->user->userValues = score;
        Keychain::set(KeychainItem::service, KeychainItem::valueScore, QString::number(score));
    });
}

void UserHandler::loadUserValue() {
    // The flag is raised before the bonus is given, because `rateUserValue` calls back into this
    // method and would otherwise never come to an end.
    if (std::exchange(*isScoreLoaded, true)) return;
    const Ref<KQUser> user = IContext::getCtx()->user;
    user->userValues = storedScore();
    if (std::ranges::count(loyaltyUseCounts, RatingKit::useCount())) rateUserValue(loyaltyBonus);
    IContext::debugLog(format("user values:%i", user->userValues));
}
