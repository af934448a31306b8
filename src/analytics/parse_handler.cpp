#include "analytics/parse_handler.h"

#include "platform/core/pending.h"

void ParseHandler::saveErrLogDatas(const QString&, const QString&, const QString&, const QDateTime&) {
    PENDING("ParseHandler::saveErrLogDatas");
}
