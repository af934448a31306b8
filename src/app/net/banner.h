#pragma once

#include "platform/json/json.h"

// The banner of a promotion.
struct Banner {
    // Colours and opacity are not stored.
    static Banner fromJson(const Json& json);
    Json toJson() const;

    QString key;
    QString imgUrl;
    // What a tap opens: a web address or a route such as "product:7".
    QString action;
    QString title;
    QString bgcolor;
    QString alpha;
    QString fontColor;
};
