#include "routing/route_handler.h"

#include "platform/core/pending.h"

bool RouteHandler::canHandelURL(const QUrl& url) {
    return PENDING("RouteHandler::canHandelURL"), false;
}

bool RouteHandler::canHandelURLByString(const QString& url) {
    return PENDING("RouteHandler::canHandelURLByString"), false;
}
