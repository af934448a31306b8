/*
 * Reports a scan result to PENDING under the method's own name.
 */
#include "routing/scan_handler.h"

#include "platform/core/pending.h"

void ScanHandler::handleResult(const QString& code) {
    PENDING("ScanHandler::handleResult");
}
