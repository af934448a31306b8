/*
 * Decides where a tapped link leads: to a screen of the app, a web page inside it, the contact
 * form or another program. Both entry points first complete the address, and both end in the same
 * short list of schemes that may leave the app.
 */
#include "community/topic/post_links.h"

#include "account/service/contact_us_view_controller.h"
#include "platform/device/other_apps.h"
#include "platform/store/settings.h"
#include "platform/text/links.h"
#include "routing/route_handler.h"
#include "routing/web/web_view_controller.h"
#include "toolkit/screens/navigation_controller.h"

namespace {

// A label hands on a bare address as it was written.
QString withScheme(const QString& written) {
    // The match must span the whole text. An address found inside longer words leaves the text as
    // it was.
    const QList<TextLink> found = findLinks(written);
    return !found.isEmpty() && found.first().length == written.size() ? found.first().url : written;
}

bool hasScheme(const QString& link, const QStringList& schemes) {
    return link.contains(u':') && schemes.contains(link.section(u':', 0, 0), Qt::CaseInsensitive);
}

void openOutside(const QString& link) {
    // A link with another scheme, or with none, is dropped without a message.
    if (hasScheme(link, {"http", "https", "mailto", "tel"})) OtherApps::open(link);
}

// Under whichever ending of the domain.
bool namesCustomerService(const QString& link) {
    // Cuts the last part of the domain, so "shop.com" is compared as "shop". The check for empty
    // matters, since every string contains the empty one.
    const QString address = Settings::text("service.mail").section(u'.', 0, -2);
    return !address.isEmpty() && link.contains(address, Qt::CaseInsensitive);
}

}  // namespace

void PostLinks::open(const QString& written) {
    const QString link = withScheme(written);
    if (!RouteHandler::canHandelURLByString(link)) openOutside(link);
}

void PostLinks::openAbove(ViewController& screen, const QString& written) {
    const QString link = withScheme(written);
    const Ref<NavigationController> stack = screen.navigationController();
    if (!stack) return;
    if (hasScheme(link, {"http", "https"})) {
        if (!RouteHandler::canHandelURLByString(link)) stack->push(make<WebViewController>(link), true);
    } else if (namesCustomerService(link)) {
        stack->push(make<ContactUsViewController>(), true);
    } else {
        openOutside(link);
    }
}
