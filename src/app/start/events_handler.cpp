/*
 * Connects app-wide notifications to their reactions. The observers share one record per app: when
 * it went to the background, the background task still open, and whether a rating reward is
 * waiting. Going to the background fills in the first two, and the return reads and clears what is
 * due. Points are claimed when a rating is accepted, and the claims are sent on the next return or
 * login.
 */
#include "app/start/events_handler.h"

#include "account/points/kq_points_handler.h"
#include "analytics/kq_analytics.h"
#include "analytics/parse_handler.h"
#include "analytics/product_tracker.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/core/remote_config.h"
#include "app/core/startup_serial_tasks.h"
#include "app/net/assumed.h"
#include "app/net/shop_change.h"
#include "app/start/invitation_banner.h"
#include "app/util/app_utils.h"
#include "app/util/ex_util.h"
#include "app/util/text_util.h"
#include "platform/core/notifications.h"
#include "platform/core/per_app.h"
#include "platform/device/application.h"
#include "platform/device/device.h"
#include "platform/kits/deep_link_kit.h"
#include "platform/kits/object_store_kit.h"
#include "platform/kits/rating_kit.h"
#include "platform/queues/clock.h"
#include "platform/queues/global_queue.h"
#include "platform/queues/main_queue.h"
#include "platform/store/settings.h"
#include "platform/text/format.h"
#include "routing/kq_zbar_reader_view_controller.h"
#include "routing/links/sys_menu_handler.h"
#include "routing/push/push_handler.h"
#include "toolkit/screens/navigation_controller.h"
#include "ui/base/alert_utils.h"
#include "ui/base/errands.h"
#include "user/kq_user.h"
#include "user/session_renewal.h"
#include "user/user_handler.h"

namespace {

constexpr double ratingDelay = 2;
constexpr auto acceptedRatingsItem = "app100";
constexpr int ratingRewardType = 2;
constexpr int ratingRewardPoints = 100;

// After such a time in the background the shop may have ended the customer's session.
constexpr double longAbsence = 15 * 60;

struct Events {
    // The clock's reading in seconds when the app last went to the background.
    double left = 0;
    // 0 when there is none.
    int backgroundTask = 0;
    // Set when she accepts the request to rate, and cleared at the next return to the app, which
    // sends the claim.
    bool isRatingRewardDue = false;
};
PerApp<Events> events;

// Called both on the return to the app and by the system through the callback given at the start
// of the task. The number is exchanged for 0 first, so the second call finds nothing to end.
void endBackgroundTask() {
    if (const int task = std::exchange(events->backgroundTask, 0)) Application::endBackgroundTask(task);
}

// The claim is recorded before the ratings page takes her out of the app; sending it is left to
// her return.
void acceptRatingRequest() {
    events->isRatingRewardDue = true;
    KQPointsHandler::claim(ratingRewardType, 0, ratingRewardPoints);
    // Counts acceptances in the keychain. A missing entry is read as empty text, and a stored 2 is
    // written back as 3.
    const qint64 accepted = Json(EXUtil::getKeyChainValue(acceptedRatingsItem).value_or("")).toInt();
    EXUtil::setKeyChainValue(acceptedRatingsItem, QString::number(accepted + 1));
    RatingKit::openRatingsPage();
}

}  // namespace

void EventsHandler::registerObservers() {
    Notifications::observe(Notify::invitedByUserFirstOpen, &onNotifyInvitedByUserFirstOpen);
    Notifications::observe(Notify::rateMe, &onNotifyRateMe);
    Notifications::observe(Notify::app100, &onNotifyApp100);
    Notifications::observe(Notify::userPhotoImageUpload, &onNotifyUserPhotoImageUpload);
    Notifications::observe(Notify::scanBarCode, &showBarScanner);
    Notifications::observe(Application::willEnterForeground, &onNotifyEnterApp);
    Notifications::observe(Notify::userLogined, &onNotifyUserLogined);
    Notifications::observe(Application::didEnterBackground, &notifyEnterBackground);
}

void EventsHandler::startLoopCheck() {
    IContext::debugLog("background loop check thread start!");
    // The timer fires on the main queue every 60 seconds, but the submission itself is posted to a
    // background queue, to keep the interface free.
    MainQueue::every(60, [] {
        GlobalQueue::post([] { ProductTracker::sharedInstance()->submitGCD(); }, GlobalQueue::Priority::Background);
    });
}

void EventsHandler::onNotifyInvitedByUserFirstOpen(const Json& inviter) {
    // At debug levels above 10 the inviter is replaced by a sample name and picture.
    if (IContext::debugLevel() > 10) return InvitationBanner::show("Alex", Settings::text("dev.defaultAvatar"));
    InvitationBanner::show(inviter.safeString("name"), inviter.safeString("photo"));
}

void EventsHandler::onNotifyRateMe() {
    MainQueue::after(ratingDelay, &RatingKit::promptNow);
}

void EventsHandler::onNotifyApp100() {
    // The reward is tied to the confirmation: acceptRatingRequest runs when she agrees.
    MainQueue::after(ratingDelay, [] { AlertUtils::confirm(KQLanguage::get("APP.100"), &acceptRatingRequest); });
}

// Uploads the picture and shows it once the shop has confirmed it. If the answer is lost, the
// account summary is loaded to find out whether the avatar has changed.
void EventsHandler::onNotifyUserPhotoImageUpload(const Image& image) {
    if (!image) return;
    const Ref<KQUser> user = IContext::getCtx()->user;
    // Taken now, because the user object is shared and may name someone else by the time the
    // answer arrives.
    const QString customer = user->userId;
    const Callback<void(const QString&)> showPortrait = [user, customer, image](const QString& url) {
        // Whoever uses the app after a logout must not meet the former customer's face.
        if (customer != user->userId.get()) return;
        Notifications::post(Notify::userAvatarPhotoChange, image);
        // An answer without an address still shows the new picture, but leaves the stored address
        // as it was.
        if (TextUtil::isNotEmpty(url)) user->avatar = url;
    };
    // Keeps the address from before the upload for comparison. If it was a.jpg and the summary
    // says a.jpg or nothing, the upload counts as failed and she is told so; b.jpg counts as
    // success.
    const auto lookAgain = [showPortrait, former = user->avatar] {
        KQCloud::get(Assumed::path("accountSummary"), [showPortrait, former](const Json& reply) {
            const QString url = reply.result().safeString("useravatar");
            url.isEmpty() || url == former ? tellRefusal(KQCloud::errorHttpJson()) : showPortrait(url);
        });
    };
    KQCloud::change(format("/index.php?com=customer&t=uploadAvatar&customers_id=%@", customer), {},
                    {.done = [showPortrait](const Json& reply) { showPortrait(reply.safeString("avatar_url")); },
                     .refused = tellRefusal,
                     .unknown = lookAgain},
                    {.photos = {{"avatar", image.jpeg(0.7)}}});
}

void EventsHandler::showBarScanner() {
    IContext::getCtx()->rootNavController->present(make<KQZBarReaderViewController>(), false);
}

// Ends the background task first, then checks the session if she was away for more than 900
// seconds: after 16 minutes, 960 seconds, it is checked, after exactly 15 it is not.
void EventsHandler::onNotifyEnterApp() {
    endBackgroundTask();
    if (Clock::now() - events->left > longAbsence) SessionRenewal::check();
    // Reads and clears the flag in one step, so one accepted request leads to one sending here.
    if (std::exchange(events->isRatingRewardDue, false)) KQPointsHandler::sendClaims();
}

void EventsHandler::notifyEnterBackground() {
    // Noted before the task is requested, so the absence is measured even if the system grants no
    // task.
    events->left = Clock::now();
    events->backgroundTask = Application::beginBackgroundTask(&endBackgroundTask);
    // Without a task the work below is skipped, since the system may suspend the app before it is
    // finished.
    if (!events->backgroundTask) return IContext::debugLog("Failed to start background task!");
    ParseHandler::savePushShopcart();
    SysMenuHandler::setShortcutMenus();
    KQAnalytics::onEventEnterBackground();
}

void EventsHandler::onNotifyUserLogined() {
    const IContext* ctx = IContext::getCtx();
    const KQUser& user = *ctx->user;
    // Sends what was claimed earlier, before asking for gained points below.
    KQPointsHandler::sendClaims();
    if (ctx->remoteConfig->remoteConfigIsCheckGainPoints && TextUtil::isNotEmpty(user.userId.get())) {
        // The identity is set before the points are checked, and both need a user id as well as
        // the remote switch.
        DeepLinkKit::setIdentity(user.userId.get());
        KQPointsHandler::checkGainedPoints();
    }
    if (IContext::debugLevel() > 10)
        ObjectStoreKit::saveInstallation({}, {{"deviceModel", Device::current().isPad() ? "ipad" : "iphone"}});
    if (user.isWholeSaler || user.isDropshipUser) UserHandler::rateUserValue(1);
    // Added as a start-up task rather than called, because a login can happen while the app is
    // still starting. It needs both the permission and a token.
    if (AppUtils::isEnablePush() && TextUtil::isNotEmpty(user.firebasePushToken))
        StartupSerialTasks::instance()->addStartupTask("savePushToken", &PushHandler::savePushToken);
}
