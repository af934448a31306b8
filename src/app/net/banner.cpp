/*
 * Reads and writes a banner under the same four keys, so a round trip loses only its colours and
 * opacity.
 */
#include "app/net/banner.h"

Banner Banner::fromJson(const Json& json) {
    return {
        .key = json["key"].toText(),
        .imgUrl = json["imgUrl"].toText(),
        .action = json["action"].toText(),
        .title = json["title"].toText(),
    };
}

Json Banner::toJson() const {
    return {
        {"key", key},
        {"imgUrl", imgUrl},
        {"action", action},
        {"title", title},
    };
}
