/*
 * Turns the links of the product page into actions. didSelectLink compares the beginning of a link
 * with known words and acts on the first match, down to the table of help pages. Web addresses go
 * through openAddress, which banners can also call directly.
 */
#include "product/page/detail_links.h"

#include "analytics/kq_analytics.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "catalog/tree/cate_handler.h"
#include "platform/text/format.h"
#include "product/page/detail_flow.h"
#include "routing/route_handler.h"
#include "routing/web/web_view_controller.h"
#include "toolkit/screens/navigation_controller.h"
#include "ui/base/errands.h"

namespace {

struct HelpPage {
    const char* link;
    const char* event;
    const char* name;
    const char* anchor = "";
};

// A row without an anchor passes an empty one on.
constexpr HelpPage helpPages[] = {{"KQPoints", "View_KQ_Points", "Pay-2", "pointAnchor"},
                                  {"OurGran", "Our_Grants", "Guara"},
                                  {"ShippingGuide", "Shipping_Guide", "Pay-4"},
                                  {"Payment", "Payment_Method", "Pay-1"}};

void openHelpPage(const char* event, const QString& name, const QString& anchor = {}) {
    KQAnalytics::logEvent(DetailFlow::analyPage, event);
    IContext::getCtx()->rootNavController->push(WebViewController::withLocalHtml(name, {}, anchor));
}

void copyProductId(const QString& productId) {
    KQAnalytics::logEvent(DetailFlow::analyPage, "Copy_PID");
    copyAndTell("id" + productId);
}

}  // namespace

// Only "http" is matched in any case; the words must be written exactly so. Since beginnings are
// compared, "CATE123" matches "CATE", and mid(4) leaves "123" as the category.
void DetailLinks::didSelectLink(const QString& link, const QString& productId, const Callback<>& afterLogin) {
    if (link.startsWith(u"http", Qt::CaseInsensitive)) return openAddress(link);
    if (link.startsWith(u"COPYPID")) return copyProductId(productId);
    if (link.startsWith(u"Login")) return RouteHandler::loginThenBlock(afterLogin);
    if (link.startsWith(u"CATE")) {
        KQAnalytics::logEvent(DetailFlow::analyPage, "Cate_Path");
        return CateHandler::openCateProds(link.mid(4));
    }
    for (const HelpPage& page : helpPages)
        if (link.startsWith(QLatin1String(page.link))) return openHelpPage(page.event, page.name, page.anchor);
}

void DetailLinks::openAddress(const Link& link) {
    // Nothing more happens when the answer is true: the call itself has then opened the app's
    // screen.
    if (!RouteHandler::canHandelURLByString(link)) RouteHandler::openWebViewUrl(link);
}

void DetailLinks::tapGranDetail() {
    openHelpPage("Guarantee", "Guara");
}
