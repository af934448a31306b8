/*
 * Supplies the countries with their zones from the disk cache, or from the shipped Zones resource
 * when the cache yields none. Only in that second case is the shop asked, and its reply serves
 * later calls. Cache, reply and resource go through the same reader, so they must share one
 * format.
 */
#include "app/net/kq_cloud.h"
#include "catalog/tree/cate_handler.h"
#include "platform/store/disk_cache.h"
#include "platform/store/resources.h"
#include "user/country/country_zones_handler.h"

namespace {

constexpr auto cacheKey = "countryCaches";

Country readCountry(const Json& record) {
    Country country{.nodeId = record.safeString("a"),
                    .name = record["b"].toText(),
                    .isoCode = record.safeString("c"),
                    .areaCode = record.safeString("d")};
    for (const Json& zone : record["z"])
        country.zones.append({.nodeId = zone.safeString("x"),
                              .name = zone.safeString("y"),
                              .code = zone.safeString("e"),
                              .areaCode = zone.safeString("d")});
    return country;
}

QList<Country> readCountries(const Json& records) {
    QList<Country> countries;
    for (const Json& record : records)
        if (record.isDict()) countries.append(readCountry(record));
    return countries;
}

void fetchCountries() {
    KQCloud::get("/index.php?com=ajax&t=getZonesList", [](const Json& reply) {
        // A reply without a readable country is dropped before it can overwrite the cache.
        if (readCountries(reply).isEmpty()) return;
        DiskCache().set(cacheKey, QString::fromUtf8(reply.serialize()));
        // Follows the store, so that a reload caused by the clearing finds the new list.
        CountryZonesHandler::clearCountryCache();
    });
}

}  // namespace

QList<Country> CateHandler::loadCountrysWithZones() {
    const QList<Country> stored = readCountries(Json::parse(DiskCache().get(cacheKey).toText()));
    if (!stored.isEmpty()) return stored;
    fetchCountries();
    return readCountries(Resources::json("Zones", "txt"));
}
