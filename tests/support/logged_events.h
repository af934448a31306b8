#pragma once

#include "tests/support/test_kits.h"

// The names of the statistics' events that begin so, in order.
inline QStringList loggedEvents(const QString& beginning) {
    QStringList names;
    for (const Json& arguments : TestKits::asked("facebook.logEvent"))
        if (const QString name = arguments["name"].toText(); name.startsWith(beginning)) names.append(name);
    return names;
}
