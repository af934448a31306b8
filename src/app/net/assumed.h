#pragma once

#include "platform/store/settings.h"

// Paths, field names and codes of refusals that are our own choice and may differ at a real shop. They stand in
// config/assumed.json.
struct Assumed {
    static QString path(const QString& name) { return Settings::text("assumed.paths." + name); }
    static QString field(const QString& name) { return Settings::text("assumed.fields." + name); }
    static QString code(const QString& name) { return Settings::text("assumed.codes." + name); }
};
