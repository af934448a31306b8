#include "routing/route_handler.h"

#include "platform/core/pending.h"

bool RouteHandler::canHandelURL(const QUrl& url) {
    return PENDING("RouteHandler::canHandelURL"), false;
}

bool RouteHandler::canHandelURLByString(const QString& url) {
    return PENDING("RouteHandler::canHandelURLByString"), false;
}

void RouteHandler::goShopcart() {
    PENDING("RouteHandler::goShopcart");
}

void RouteHandler::openProdDetailFromJson(const Json& product) {
    PENDING("RouteHandler::openProdDetailFromJson");
}
