/*
 * Maps a record to JSON and back; both directions must use the same four keys, or a written record
 * reads back incomplete.
 */
#include "app/net/banner_record.h"

BannerRecord BannerRecord::fromJson(const Json& json) {
    return {
        .key = json["key"].toText(),
        .imgUrl = json["imgUrl"].toText(),
        .action = json["action"].toText(),
        .title = json["title"].toText(),
    };
}

Json BannerRecord::toJson() const {
    return {
        {"key", key},
        {"imgUrl", imgUrl},
        {"action", action},
        {"title", title},
    };
}
