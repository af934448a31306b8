/*
 * Offers a link for sharing on Facebook and does what follows a finished post: points for a
 * product, thanks for a wish group, the shop's callback and redirect for a campaign. The three
 * kinds of share go through showDialog(), which calls back only when the post is done. Claims to
 * the shop run through gainPoints(), which shows a wait overlay until the answer is in. New points
 * and the page to open next are announced as notifications.
 */
#include "routing/share/facebook_share.h"

#include <QUrl>

#include "analytics/kq_analytics.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/net/shop_change.h"
#include "platform/core/journal.h"
#include "platform/kits/facebook_kit.h"
#include "platform/text/format.h"
#include "routing/share/points_banner.h"
#include "routing/share/share_links.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/screens/navigation_controller.h"
#include "ui/base/alert_utils.h"
#include "ui/base/errands.h"
#include "ui/base/kq_ui_handler.h"
#include "user/kq_user.h"

namespace {

using Mode = FacebookKit::ShareMode;

constexpr auto gainPointsPath = "/index.php?com=customer&t=shareGainPoints";
constexpr auto campaignPath = "/index.php?com=share&t=getFbShareInfo";

void showDialog(const QString& link, Mode mode, const Ref<ViewController>& screen,
                const Callback<void(const Json& results)>& onPosted) {
    // A campaign's screen may have gone while the shop was asked; the root controller then carries
    // the dialog.
    const Ref<ViewController> from = screen ? screen : IContext::getCtx()->rootViewController;
    FacebookKit::shareLink(link, mode, from, [onPosted](const KitAnswer& answer) {
        if (answer.isDone()) return onPosted(answer.value);
        // A failed or cancelled share is only logged: nothing is claimed and the customer gets no
        // message.
        log(answer.isFailed() ? format("share fail:%@", answer.error) : "share cancel");
    });
}

// Every screen that shows the points loads them anew. `onAnswered` comes first, also when the shop refuses.
void gainPoints(const QString& path, const Json& params, const Callback<void(const Json& reply)>& onGained,
                const Callback<>& onAnswered = {}) {
    const Ref<ProgressOverlay> hud = KQUIHandler::showHUD();
    // Only another share could earn them twice, and there the shop counts.
    hud->setUserInteraction(false);
    // The closure holds the overlay until the request has ended, whichever way it ends.
    const auto endWait = [hud, onAnswered] {
        hud->hide();
        onAnswered();
    };
    KQCloud::changeByGet(path, params,
                         {.done = onGained, .refused = tellRefusal, .unknown = tellAnswerLost, .always = endWait});
}

void doFacebookGetPoints(const QString& productId) {
    gainPoints(gainPointsPath, {{"UseHttps", "1"}, {"product_id", productId}}, [](const Json& reply) {
        const IContext* ctx = IContext::getCtx();
        // The reply brings the whole balance, not the gain, so it replaces the old number: 120
        // points become 130 when current_points says 130. It is stored before the notification
        // goes out, so that listeners find the new value in the user object.
        ctx->user->userPoints = reply.safeIntKeyPath("current_points");
        Notifications::post(Notify::userPointsUpdate);
        PointsBanner::showIn(ctx->rootNavController->view(), ctx->user->userPoints);
    });
}

void facebookRedirect(const QString& url, const QString& postId) {
    if (url.isEmpty()) return;
    Notifications::post(
        Notify::facebookShareRes,
        postId.isEmpty() ? url : ShareLinks::withQuery(url, "fb_id=" + QUrl::toPercentEncoding(postId)));
}

void doFacebookGetPointsSpeUrl(const Json& campaign, const QString& postId) {
    const QString callback = campaign.safeString("callback"), redirect = campaign.safeString("redirect_uri");
    const auto leadOn = [=] { facebookRedirect(redirect, postId); };
    // Either address may be absent: without a callback the redirect follows at once, and without a
    // redirect facebookRedirect() does nothing.
    if (callback.isEmpty()) return leadOn();
    // The page that follows may show what the share has brought.
    gainPoints(
        callback, {}, [](const Json& reply) { AlertUtils::ok(reply.msg()); }, leadOn);
}

}  // namespace

void FacebookShare::product(const QString& productId, const QString& link, const Ref<ViewController>& screen) {
    showDialog(link, Mode::Native, screen, [productId] {
        doFacebookGetPoints(productId);
        KQAnalytics::logEvent("Share", "Product_Facebook");
    });
}

void FacebookShare::wishGroup(const QString& groupLink, const Ref<ViewController>& screen) {
    // A wish group earns no points, so no request to the shop follows the post.
    showDialog(ShareLinks::ofGroupOnFacebook(groupLink), Mode::Automatic, screen, [] {
        AlertUtils::ok(KQLanguage::get("MSG.SHARE.DONE"));
        KQAnalytics::logEvent("Share", "Wishlist_Facebook");
    });
}

void FacebookShare::campaign(const QString& eventKey, const Ref<ViewController>& screen) {
    // The weak reference does not keep the screen alive during the request. If it has gone,
    // showDialog() gets none.
    lookUp(campaignPath, {{"keyword", eventKey}}, [from = Weak<ViewController>(screen)](const Json& reply) {
        if (!reply.isOK()) return;
        const Json campaign = reply.result();
        showDialog(campaign.safeString("link"), Mode::Native, from.ref(), [campaign](const Json& results) {
            KQAnalytics::logEvent("Share", "Event_Url");
            doFacebookGetPointsSpeUrl(campaign, results["postId"].toText());
        });
    });
}
