#pragma once

#include "platform/json/json.h"

// Small settings by key, on disk when a call returns. Never a secret. Any thread.
class UserDefaults {
public:
    // "AppleLanguages" reads as the device's languages until the app stores its own.
    static Json get(const QString& key);
    // No when the disk refused: the file is then as it was, the value holds for this run and goes out with the next
    // change. An absent value removes the key.
    static bool set(const QString& key, const Json& value);
    static bool remove(const QString& key);
    // A power cut can bring the file of half a minute ago back, unless this has been called since. Waits for the disk.
    static void sync();
    // Those that are stored.
    static QStringList keys();
};
