#include "user/user_handler.h"

#include "app/core/i_context.h"
#include "app/core/notify.h"
#include "app/net/kq_cloud.h"
#include "app/net/rsa.h"
#include "home/wishes/wish_handler.h"
#include "platform/core/notifications.h"
#include "platform/core/per_app.h"
#include "platform/kits/rating_kit.h"
#include "platform/queues/main_queue.h"
#include "platform/store/keychain.h"
#include "platform/text/format.h"
#include "ui/base/alert_utils.h"
#include "user/kq_user.h"
#include "user/login/login_handler.h"
#include "user/user_keys.h"

namespace {

constexpr int loyaltyUseCounts[] = {5, 10, 20};
constexpr int loyaltyBonus = 2;

PerApp<bool> isScoreLoaded;

int storedScore() {
    return int(Json(Keychain::get(KeychainItem::service, KeychainItem::valueScore).value_or("")).toInt());
}

// Absent when the stored login cannot be made again without the customer.
Json loginParams(const KQUser& user) {
    if (user.usermail.isEmpty() || user.userPwd.isEmpty()) return {};
    if (user.loginType == LoginType::facebook || user.loginType == LoginType::vk) return {};
    const QString credentials = RSA().encryptToString(RSA::credentialText(user.usermail, user.userPwd));
    if (credentials.isEmpty()) return {};

    Json params = {{"data", credentials}, {"UseHttps", "1"}};
    if (user.loginType.isEmpty()) return params;
    if (!user.avatar.isEmpty()) params.set("avatar", user.avatar);
    return params.set("type", user.loginType);
}

void takeLoginReply(const Json& reply, int session) {
    if (!reply.isOK()) {
        AlertUtils::error(reply.errorMsg());
        return;
    }
    MainQueue::now([reply, session] {
        const Ref<KQUser> user = IContext::getCtx()->user;
        if (user->sessionCount != session) return;
        IContext::debugLog("on app start user auto login successfully!");
        user->fetchProperties(reply);
        WishHandler::initRemoateWishlistIds();
        Notifications::post(Notify::userLogined, {});
    });
}

}  // namespace

void UserHandler::autoLogin(bool sync) {
    Json params;
    int session = 0;
    MainQueue::now([&] {
        loadUserValue();
        const Ref<KQUser> user = IContext::getCtx()->user;
        params = loginParams(*user);
        session = user->sessionCount;
    });
    if (params.isAbsent()) return;
    KQCloud::post(params.has("type") ? thirdPartyLoginPath : loginPath, params, sync,
                  [session](const Json& reply) { takeLoginReply(reply, session); });
}

void UserHandler::rateUserValue(int amount) {
    MainQueue::now([amount] {
        loadUserValue();
        const int score = storedScore() + amount;
        IContext::getCtx()->user->userValues = score;
        Keychain::set(KeychainItem::service, KeychainItem::valueScore, QString::number(score));
    });
}

void UserHandler::loadUserValue() {
    if (std::exchange(*isScoreLoaded, true)) return;
    const Ref<KQUser> user = IContext::getCtx()->user;
    user->userValues = storedScore();
    if (std::ranges::count(loyaltyUseCounts, RatingKit::useCount())) rateUserValue(loyaltyBonus);
    IContext::debugLog(format("user values:%i", user->userValues));
}
