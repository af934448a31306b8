#pragma once

#include "app/util/text_util.h"
#include "platform/json/json.h"

// For what the shop names differently from reply to reply: the text under the first of these keys that has one.
inline QString firstText(const Json& record, std::initializer_list<const char*> keys) {
    for (const char* key : keys)
        if (const QString text = record.safeString(key); TextUtil::isNotEmpty(text)) return text;
    return "";
}
