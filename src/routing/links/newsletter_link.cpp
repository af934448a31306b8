/*
 * Finds out where a newsletter link leads and goes there. The request runs on the global queue and
 * its answer returns to the main queue, where the waiting ends before anything opens.
 */
#include "routing/links/newsletter_link.h"

#include "analytics/kq_analytics.h"
#include "analytics/parse_handler.h"
#include "analytics/secrets.h"
#include "analytics/statbox_tracker.h"
#include "app/core/app_state.h"
#include "app/core/i_context.h"
#include "app/net/http_util.h"
#include "platform/queues/global_queue.h"
#include "platform/queues/main_queue.h"
#include "routing/links/link_action.h"
#include "routing/route_handler.h"
#include "routing/web/web_pages.h"
#include "ui/base/errands.h"

namespace {

void arrive(const QString& address, QString target) {
    // No answer, or one that is again a newsletter link: the original address is loaded as a page
    // instead of being routed, so one link asks once.
    if (target.isEmpty() || NewsletterLink::matches(Link(target))) {
        ParseHandler::saveDataMap({{"url", withoutSecrets(address)}}, "FailLinks");
        RouteHandler::loadWebURL(address, nullptr);
        return;
    }
    // Set before routing, so that it already holds when the target's screen opens.
    IContext::getCtx()->state->isEDMEmailOpen = true;
    // A space would make Link take the target for a sentence. The replacement changes the string
    // itself, so openWebPage() gets the encoded form too.
    if (!RouteHandler::canHandelURLByString(target.replace(u' ', "%20"))) LinkSteps::openWebPage(target);
    StatboxTracker::sharedIntance()->trackCall(target, "RouteHandler");
}

}  // namespace

bool NewsletterLink::matches(const Link& link) {
    return link.isOn("news") && !link.text().contains(u"updateEmai");
}

void NewsletterLink::follow(const Link& link) {
    KQAnalytics::logEvent("Universal_Link_Mail_News");
    const auto resolve = [wait = make<LookUp>(), address = link.text(),
                          secured = WebPages::secured(link.webAddress())] {
        // A failed request gives an empty target, which arrive() treats as no answer.
        const QString target = HttpUtil::getUniLinkResultURL(secured).value_or(HttpResult()).url;
        MainQueue::post([wait, address, target] {
            if (wait->end()) arrive(address, target);
        });
    };
    GlobalQueue::post(resolve, GlobalQueue::Priority::High);
}
