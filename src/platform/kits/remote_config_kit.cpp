/*
 * Keeps two sets of values for each app: fetch() fills one, activate() copies it over the other,
 * and text() reads only the activated one.
 */
#include "platform/kits/remote_config_kit.h"

#include "platform/core/per_app.h"
#include "platform/kits/kit.h"

namespace {

struct Values {
    Json fetched;
    Json active;
};

PerApp<Values> values;

}  // namespace

void RemoteConfigKit::fetch(double expiry, const KitCompletion& completion) {
    Kit::ask("remoteConfig.fetch", {{"expiry", expiry}}, [completion](const KitAnswer& answer) {
        // Stored before the completion runs, so that it may call activate() at once.
        if (answer.isDone()) values->fetched = answer.value;
        completion(answer);
    });
}

void RemoteConfigKit::activate() {
    Kit::note("remoteConfig.activate");
    values->active = values->fetched;
}

QString RemoteConfigKit::text(const QString& key) {
    Kit::note("remoteConfig.text", {{"key", key}});
    return values->active[key].toText();
}
