/*
 * Reads each JSON file in the config folder into one dictionary under the file's name and answers
 * paths from it. Changes reach this dictionary alone, not the files.
 */
#include "platform/store/settings.h"

#include <QDir>

#include "platform/core/per_app.h"
#include "platform/core/shared.h"
#include "platform/store/resources.h"
#include "platform/store/whole_file.h"

namespace {

Json shippedSettings() {
    Json settings = Json::dict();
    // "hosts.json" goes under "hosts", as baseName() ends at the first dot.
    for (const QFileInfo& info : QDir(Resources::folder() + "/config").entryInfoList({"*.json"}, QDir::Files))
        settings.set(info.baseName(), Json::parse(WholeFile::read(info.filePath())));
    return settings;
}

struct State {
    Shared<Json> values{shippedSettings()};
};

PerApp<State> state;

}  // namespace

Json Settings::get(const QString& path) {
    return state->values.get().path(path);
}

QString Settings::text(const QString& path) {
    return get(path).toText();
}

void Settings::set(const QString& path, const Json& value) {
    state->values.change([&](Json& values) { values.setPath(path, value); });
}

void Settings::setAll(const Json& values) {
    // Each path is set on its own, so another thread can see some set and others not yet.
    for (const auto& [path, value] : values.entries()) set(path, value);
}
