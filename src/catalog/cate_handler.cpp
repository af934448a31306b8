/*
 * Answers a request for the countries with an empty list.
 */
#include "catalog/cate_handler.h"

#include "platform/core/pending.h"

QList<Country> CateHandler::loadCountrysWithZones() {
    return PENDING("CateHandler::loadCountrysWithZones"), QList<Country>();
}
