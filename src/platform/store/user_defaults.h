#pragma once

#include "platform/core/callback.h"
#include "platform/core/json.h"

// Small settings by key, on disk when a call returns. Never a secret. Any thread.
class UserDefaults {
public:
    static Json get(const QString& key);
    // No when the disk refused: the file is then as it was, the value holds for this run and goes out with the next
    // change. An absent value removes the key.
    static bool set(const QString& key, const Json& value);
    static bool remove(const QString& key);
    // Those that are stored.
    static QStringList keys();

    // What a key reads as in this run while nothing is stored under it.
    static void setFallback(const QString& key, Callback<Json()> value);
};
