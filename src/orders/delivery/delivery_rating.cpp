/*
 * Turns the stars into a change of the value score; five stars, when the day check allows, also
 * count the confirmation and post the invitations.
 */
#include "orders/delivery/delivery_rating.h"

#include "analytics/kq_analytics.h"
#include "app/core/notify.h"
#include "app/util/ex_util.h"
#include "platform/kits/rating_kit.h"
#include "platform/store/keychain.h"
#include "user/user_handler.h"
#include "user/user_keys.h"

namespace {

QString kept(const char* item) {
    return Keychain::get(KeychainItem::service, item).value_or(QString());
}

}  // namespace

void noteDeliveryRating(int stars) {
    // Three stars give 3 * 2 - 10 = -4; five on the same day give 0.
    if (stars < 5 || !EXUtil::isMoreThanOneDay("showAppStore")) return UserHandler::rateUserValue(stars * 2 - 10);

    constexpr auto confirmations = "ConfirmOrder";
    KQAnalytics::logEvent("Confirm_Order", "5_Stars");
    // A missing count reads as 0, so the first confirmation stores 1.
    Keychain::set(KeychainItem::service, confirmations, QString::number(kept(confirmations).toInt() + 1));
    const bool hasRated = RatingKit::wasAnyVersionRated();
    if (!hasRated) Notifications::post(Notify::rateMe);
    UserHandler::rateUserValue(2);
    if (!hasRated && kept("app100").isEmpty()) Notifications::post(Notify::app100);
}
