/*
 * Describes the device and the customer to the push kit as flat tags. sendUserInfos gathers them
 * anew from the current user at each call: language, device, cart and ranked categories in any
 * case, the account's figures only while logged in. The other two senders add a single tag each,
 * and saveOneSignalUserId goes the opposite way, from the kit to the user.
 */
#include "routing/push/one_signal_handler.h"

#include "analytics/recommend_tracker.h"
#include "app/core/i_context.h"
#include "platform/kits/one_signal_kit.h"
#include "platform/text/format.h"
#include "user/kq_user.h"
#include "user/language/language_handler.h"

namespace {

Json interestTags() {
    Json tags = Json::dict();
    int position = 0;
    for (const CateRank& category : RecommendTracker::sharedInstance()->getLastRankSmartCates()) {
        // Counted before the check, so a category without an id leaves a gap and the others keep
        // their rank's place: if the second is empty, the tags are c1 and c3.
        ++position;
        if (category.cateId.isEmpty()) continue;
        tags.set(format("c%i_id", position), category.cateId);
        tags.set(format("c%i_rank", position), category.rank);
    }
    return tags;
}

Json customerTags(const KQUser& user) {
    // Takes an int, so a flag goes out as "1" or "0" and not as a word.
    const auto text = [](int number) { return QString::number(number); };
    Json tags = {{"uid", user.userId.get()},          {"un", user.nickname},
                 {"coupons", text(user.userCoupons)}, {"points", text(user.userPoints)},
                 {"wishs", text(user.wishListCount)}, {"dc", text(user.isDropshipUser)},
                 {"ws", text(user.isWholeSaler)},     {"p-p", text(user.isPushPromotion)},
                 {"p-o", text(user.isPushOrder)},     {"p-c", text(user.isPushShopCart)}};
    if (user.isVipUser) tags.merge({{"level", text(user.vipLevel)}, {"credits", text(user.currentKqCredits)}});
    return tags;
}

}  // namespace

// The app asks for the permission itself.
void OneSignalHandler::initOnStartup(const LaunchOptions&) {
    OneSignalKit::launch(false);
    OneSignalKit::setInFocusDisplay(OneSignalKit::InFocusDisplay::Notification);
}

void OneSignalHandler::saveOneSignalUserId() {
    IContext::getCtx()->user->oneSignalUserId = OneSignalKit::playerId();
}

void OneSignalHandler::sendUserInfos() {
    const KQUser& user = *IContext::getCtx()->user;
    Json tags = {{"lang", LanguageHandler::languageKey()}, {"did", user.deviceId}, {"cart", user.shopcartNum}};
    tags.merge(interestTags());
    if (user.isLogined) tags.merge(customerTags(user));
    OneSignalKit::sendTags(tags);
    // The address goes by a call of its own, not among the tags, and is left out while it is
    // empty.
    if (user.isLogined && !user.usermail.isEmpty()) OneSignalKit::syncHashedEmail(user.usermail);
}

void OneSignalHandler::saveOrders(int count) {
    OneSignalKit::sendTags({{"orders", QString::number(count)}});
}

void OneSignalHandler::sendDeviceIdToken(const QString& token) {
    OneSignalKit::sendTags({{"fcm", token}});
}
