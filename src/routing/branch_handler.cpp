/*
 * Starts the deep-link kit and turns the parameters of an opening into actions. initBranch()
 * registers handleOpening(), which drops what is neither a first session nor a clicked link, and
 * runs the parse steps in order on the rest. The steps share no results with each other: they
 * write to the ad parameters, the category ranks and the trackers, or pass a link on to
 * DeeplinkHandler. In the other direction, appendBranchInviteUserInfo() fills a link to be shared
 * with the keys that parseInviteUser() reads when such a link is opened.
 */
#include "routing/branch_handler.h"

#include "analytics/kq_analytics.h"
#include "analytics/recommend_tracker.h"
#include "analytics/secrets.h"
#include "analytics/statbox_tracker.h"
#include "analytics/utm_handler.h"
#include "app/core/ad_params.h"
#include "app/core/app_envs.h"
#include "app/core/app_state.h"
#include "app/core/i_context.h"
#include "app/core/notify.h"
#include "app/store/cache_handler.h"
#include "app/util/text_util.h"
#include "platform/core/notifications.h"
#include "platform/device/device.h"
#include "platform/kits/deep_link_kit.h"
#include "platform/queues/clock.h"
#include "platform/store/settings.h"
#include "platform/text/format.h"
#include "routing/deeplink_handler.h"
#include "routing/links/link_action.h"
#include "user/kq_user.h"

namespace {

// Used both for writing an invitation and for reading one, so the two sides cannot drift apart.
constexpr auto inviterPicture = "INVITING_USER_IMAGE_URL";
constexpr auto inviterName = "INVITING_USER_SHORT_NAME";

// The second key is asked only when the first gives an empty text: with no "utm_campaign" and a
// "campaign" of "spring", the answer is "spring".
QString field(const Json& parameters, const char* key, const char* otherKey) {
    const QString text = parameters.safeString(key);
    return TextUtil::isEmpty(text) ? parameters.safeString(otherKey) : text;
}

Json campaignOf(const Json& parameters) {
    Json campaign{{"utm_campaign", field(parameters, "utm_campaign", "campaign")}};
    for (const char* key :
         {"utm_source", "utm_content", "utm_design", "utm_medium", "utm_term", "utmid", "admitad_uid"})
        campaign.set(key, parameters.safeString(key));
    // A list is joined into one text and replaces what the loop has set: the entries "a" and "b"
    // are recorded as "a,b".
    if (const Json content = parameters["utm_content"]; content.isList())
        campaign.set("utm_content", content.toTexts().join(u','));
    // Unlike the keys above, this one is left out when it is empty.
    if (const QString isWap = parameters.safeString("is_wap"); !isWap.isEmpty()) campaign.set("is_wap", isWap);
    return campaign;
}

}  // namespace

void BranchHandler::initBranch(const LaunchOptions& options) {
    if (IContext::debugLevel() > 0) DeepLinkKit::setDebug();
    DeepLinkKit::start(options, [](const KitAnswer& opening) { handleOpening(opening.value); });
}

void BranchHandler::appendBranchInviteUserInfo(Json& parameters) {
    const Ref<KQUser> user = IContext::getCtx()->user;
    if (user->isLogined) {
        // parseInviteUser() ignores an invitation without a picture, so a customer who has none is
        // given a general one.
        const QString anyAvatar = "http://" + Settings::text("hosts.web") + "/newimages/avatar.png";
        parameters.set(inviterPicture, TextUtil::isEmpty(user->avatar) ? anyAvatar : user->avatar)
            .set(inviterName, user->nickname)
            .set("INVITING_USER_ID", user->userId.get());
    }
    // Added for guests too, who have no other field to be recognised by.
    parameters.set("from_device_id", user->deviceId);
}

void BranchHandler::handleOpening(const Json& parameters) {
    IContext::debugLog("deep link parameters:" + withoutSecrets(parameters).serialize());
    const bool isFirst = parameters.intValueForKey("+is_first_session") != 0;
    // Either flag is enough: a first session goes on without a clicked link, and a clicked link
    // goes on in any session. With both at 0 nothing more is done.
    if (!isFirst && parameters.intValueForKey("+clicked_branch_link") == 0) return;

    if (isFirst) DeepLinkKit::actionDone("started", {{"time", Clock::date().toSecsSinceEpoch()}});
    UtmHandler::saveQueryUtms(parameters);
    parseCateRanks(parameters);
    parseCustomPids(parameters);
    parseDeeplink(parameters);
    // An invitation is announced in the first session only; a later opening through such a link
    // passes over it.
    if (isFirst) parseInviteUser(parameters);
    parseAdAttribution(parameters);
}

void BranchHandler::parseCateRanks(const Json& parameters) {
    const QString cates = parameters.safeString("cates");
    // Without categories the ranks collected so far stay as they are.
    if (TextUtil::isEmpty(cates)) return;
    IContext::getCtx()->adParams->customRecCates = cates;
    // Comes before the loop, which counts from nothing: otherwise the old ranks would mix with
    // those of the campaign.
    IContext::getCtx()->cacheHandler->mainDBQueue.run([](Sql& sql) { sql.exec("delete from cateranks"); });
    // Only the part before the first dot counts: "12.3,45" raises 12 and 45. Empty entries are
    // skipped, and a category named twice is raised twice.
    for (const QString& cate : cates.split(u',', Qt::SkipEmptyParts))
        RecommendTracker::sharedInstance()->increaseCateRanksCountSync(cate.section(u'.', 0, 0), TrackCampaign);
}

void BranchHandler::parseCustomPids(const Json& parameters) {
    if (const QString ids = parameters.safeString("pids"); TextUtil::isNotEmpty(ids))
        IContext::getCtx()->adParams->customRecPids = ids;
}

void BranchHandler::parseDeeplink(const Json& parameters) {
    const QString route = field(parameters, "$deeplink_path", "deeplink_path");
    if (TextUtil::isEmpty(route)) return;
    // Screens are cleared away only in an app that has started. Before that, handleDeepLink()
    // queues the link for later.
    if (IContext::getCtx()->state->isAppStarted()) LinkSteps::uncoverStack();
    DeeplinkHandler::handleDeepLink(Link::ofRoute(route));
}

void BranchHandler::parseInviteUser(const Json& parameters) {
    const QString photo = parameters.safeString(inviterPicture);
    const QString name = parameters.safeString(inviterName);
    // Both must be there; a picture without a name, or the reverse, announces nothing.
    if (TextUtil::isNotEmpty(photo) && TextUtil::isNotEmpty(name))
        Notifications::post(Notify::invitedByUserFirstOpen, Json{{"photo", photo}, {"name", name}});
}

void BranchHandler::parseAdAttribution(const Json& parameters) {
    Json record = campaignOf(parameters);
    QStringList query;
    // The values are percent-encoded because they become part of an address: a plain "a&b" would
    // split the query in two, while "a%26b" stays one value.
    for (const QString key : {"utm_source", "utm_medium", "utm_campaign", "utm_content"})
        query.append(key + u'=' + QUrl::toPercentEncoding(record.safeString(key)));
    KQAnalytics::saveUtmSourceToGA(AppEnvs::hostServerFor(0) + "/index.html?" + query.join(u'&'), {});

    const Ref<AppEnvs> envs = IContext::getCtx()->envs;
    record.merge({{"operating_system", "iOS " + Device::current().systemVersion},
                  {"browser_version", envs->appVersionStr},
                  {"browser", "app"},
                  {"win_size", format("%ix%i", int(envs->screenWidth), int(envs->screenHeight))}});
    StatboxTracker::sharedIntance()->trackCall("Attribution", record, "AppStart");
}
