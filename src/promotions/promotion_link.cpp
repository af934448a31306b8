#include "promotions/promotion_link.h"

#include "routing/route_handler.h"

void openPromotionLink(const QString& link) {
    if (!link.isEmpty() && !RouteHandler::canHandelURLByString(link)) RouteHandler::openWebViewUrl(link);
}
