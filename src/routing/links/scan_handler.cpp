/*
 * Tries a scanned code as a route, then as a short link, then as a page of the shop, and otherwise
 * shows it to the customer. Each step is reached when those before it do not take the code.
 */
#include "routing/links/scan_handler.h"

#include "analytics/parse_handler.h"
#include "analytics/secrets.h"
#include "app/core/crash_handler.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/net/http_util.h"
#include "platform/device/other_apps.h"
#include "platform/device/pasteboard.h"
#include "platform/store/settings.h"
#include "routing/links/link_action.h"
#include "routing/route_handler.h"
#include "toolkit/overlays/alert.h"
#include "ui/base/errands.h"

namespace {

void lookUpShortLink(const QString& code) {
    const IContext* ctx = IContext::getCtx();
    HttpRequest request =
        HttpUtil::getRequest(format("%@://%@/v1/url?url=%@&branch_key=%@",
                                    ctx->ENVS_DISABLE_ALL_HTTPS ? "http" : "https", Settings::text("hosts.linkLookup"),
                                    QString(QUrl::toPercentEncoding(code)), Settings::text("kits.deepLink.liveKey")));
    request.timeLimit = 30;
    Http::send(request, [wait = make<LookUp>()](const HttpReply& reply) {
        // Ended before the failure is looked at, so that the waiting stops in either case. Its
        // answer tells whether the result may still open.
        const bool mayOpen = wait->end();
        if (reply.failed()) return CrashHandler::logNotFatalError("deeplink", reply.errorText);
        const QString route = Json::parse(reply.body)["data"].safeString("$deeplink_path");
        if (route.isEmpty() || !mayOpen) return;
        // The reply may hold a bare route or a full address: "prod-1001" gets the app's scheme,
        // while an https address must not.
        RouteHandler::canHandelURLByString(route.contains(u"://") ? route : Link::ofRoute(route));
    });
}

void offer(const QString& code) {
    const auto alert = make<Alert>(QString(), code);
    alert->addCancel(KQLanguage::get("CANCEL"));
    // Opening is offered for text with a scheme; copying works for the rest as well.
    if (code.contains(u"://")) alert->addAction(KQLanguage::get("OPEN"), [code] { OtherApps::open(code); });
    alert->addAction(KQLanguage::get("COPY"), [code] { Pasteboard::setText(code); });
    alert->show();
}

}  // namespace

void ScanHandler::handleResult(const QString& code) {
    IContext::debugLog("Scan code is:" + withoutSecrets(code));
    ParseHandler::saveDataMap({{"code", withoutSecrets(code)}}, "ScanResult");
    if (RouteHandler::canHandelURLByString(code)) return;

    const Link link(code);
    if (link.isOn("shortLinks") || link.isOn("shortLinksAlternate")) return lookUpShortLink(code);
    // A scanned code is a word from outside, so openWebPage() may still refuse a page of the shop.
    link.isShopPage() ? LinkSteps::openWebPage(code) : offer(code);
}
