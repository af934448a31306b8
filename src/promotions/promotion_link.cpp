/*
 * Offers the link to RouteHandler first and opens the web view only when that cannot handle it.
 */
#include "promotions/promotion_link.h"

#include "routing/route_handler.h"

void openPromotionLink(const QString& address) {
    const Link link = Link::ofShop(address);
    if (!address.isEmpty() && !RouteHandler::canHandelURLByString(link)) RouteHandler::openWebViewUrl(link);
}
