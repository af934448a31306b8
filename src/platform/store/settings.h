#pragma once

#include "platform/json/json.h"

// Host names, keys and account numbers. The first word of a path names a file of resources/config, the rest leads
// into it: "hosts.api" is "api" in hosts.json. Any thread.
class Settings {
public:
    // Absent when there is no such setting.
    static Json get(const QString& path);
    static QString text(const QString& path);

    // For tests and the demo: these stand in for the shipped values until the app closes.
    static void set(const QString& path, const Json& value);
    // Several at once, by path: {{"hosts.https", false}, …}.
    static void setAll(const Json& values);
};
