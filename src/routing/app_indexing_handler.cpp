/*
 * Hands its own name to PENDING and does nothing else.
 */
#include "routing/app_indexing_handler.h"

#include "platform/core/pending.h"

void AppIndexingHandler::addProdToAppIndexing(const Json& product, const Image& image) {
    PENDING("AppIndexingHandler::addProdToAppIndexing");
}
