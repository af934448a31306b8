/*
 * Two static functions without shared state, each holding just a PENDING mark.
 */
#include "account/kq_points_handler.h"

#include "platform/core/pending.h"

void KQPointsHandler::checkGainedPoints() {
    PENDING("KQPointsHandler::checkGainedPoints");
}

void KQPointsHandler::gainPoints(int type, int credits, int points) {
    PENDING("KQPointsHandler::gainPoints");
}
