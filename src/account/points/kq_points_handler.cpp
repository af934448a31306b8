#include "account/points/kq_points_handler.h"

#include "account/points/points_history_view_controller.h"
#include "analytics/kq_analytics.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/net/rsa.h"
#include "app/net/shop_change.h"
#include "app/util/ex_util.h"
#include "platform/kits/deep_link_kit.h"
#include "platform/text/format.h"
#include "toolkit/overlays/message_banner.h"
#include "toolkit/screens/navigation_controller.h"
#include "user/kq_user.h"
#include "user/session_renewal.h"

namespace {

constexpr int referralType = 3;
constexpr int fewestCredits = 10;
constexpr int mostCredits = 100;

// A shop that never answers one is not asked for ever.
constexpr int mostLostAnswers = 30;

// The credits behind a claim are gone already, and a rating is asked for once, so each is kept until the shop has
// answered it: type, points and lost answers by encrypted text, for each customer. The shop knows a claim that comes
// twice by its text.
struct OpenClaims {
    Json all() const { return Json::parse(EXUtil::getKeyChainValue(item).value_or("")).toDict(); }
    void add(const QString& claim, int type, int points) const { store(all().set(claim, Json::list({type, points}))); }
    // No when it is not open any more.
    bool remove(const QString& claim) const {
        Json claims = all();
        if (!claims.has(claim)) return false;
        claims.remove(claim);
        store(claims);
        return true;
    }
    void countLostAnswer(const QString& claim) const {
        const Json reward = all()[claim];
        const int lost = int(reward.at(2).toInt()) + 1;
        if (lost >= mostLostAnswers) return void(remove(claim));
        if (reward.isList()) store(all().set(claim, Json::list({reward.at(0), reward.at(1), lost})));
    }
    void store(const Json& claims) const { EXUtil::setKeyChainValue(item, QString::fromUtf8(claims.serialize())); }

    QString item = "pointClaims-" + IContext::getCtx()->user->userId.get();
};

void announce(int type, int points) {
    KQAnalytics::logEvent("User Gain Shared KQ Points");
    MessageBanner::post(
        {.title = "Kelbrin",
         .subtitle = format(KQLanguage::get(type == referralType ? "APP.REF.REDEEM" : "APP.100.GAIN"), points),
         .tone = MessageBanner::Tone::Success,
         .onTap = [] { IContext::getCtx()->rootNavController->push(make<PointsHistoryViewController>()); }});
}

void send(const QString& claim, int type, int points) {
    const OpenClaims open;
    const auto takeYes = [=] {
        // Two logins in a row send it twice.
        if (open.remove(claim)) announce(type, points);
    };
    // What has not reached the shop, or only after the end of her session, comes again with the next login.
    const auto takeNo = [=](const Json& refusal) {
        if (!isUnanswered(refusal) && !SessionRenewal::isDue(refusal)) open.remove(claim);
    };
    KQCloud::changeByGet("/index.php?com=customer&t=gainPoints", {{"key", claim}, {"UseHttps", "1"}},
                         {.done = takeYes, .refused = takeNo, .unknown = [=] { open.countLostAnswer(claim); }});
}

void redeemCredits(const KitAnswer& loaded) {
    if (!loaded.isDone()) return;
    const int credits = DeepLinkKit::credits();
    if (credits < fewestCredits) return;
    const int amount = std::min(credits, mostCredits);
    DeepLinkKit::redeem(amount, [credits, amount](const KitAnswer& redeemed) {
        if (redeemed.isDone()) KQPointsHandler::gainPoints(referralType, credits, amount);
    });
}

}  // namespace

void KQPointsHandler::checkGainedPoints() {
    if (IContext::debugLevel() > 10) return;
    // Without the shop's key no claim could be made for what is redeemed.
    if (EXUtil::isDayTaskDoneThenSetDone("GainPoint") || !RSA()) return;
    DeepLinkKit::loadRewards(&redeemCredits);
}

void KQPointsHandler::gainPoints(int type, int credits, int points) {
    claim(type, credits, points);
    sendClaims();
}

void KQPointsHandler::claim(int type, int credits, int points) {
    const QString claim =
        RSA().encryptToString(RSA::rewardText(IContext::getCtx()->user->deviceId, credits, type, points));
    if (!claim.isEmpty()) OpenClaims().add(claim, type, points);
}

void KQPointsHandler::sendClaims() {
    const Json open = OpenClaims().all();
    for (const auto& [claim, reward] : open.entries())
        send(claim, int(reward.at(0).toInt()), int(reward.at(1).toInt()));
}
