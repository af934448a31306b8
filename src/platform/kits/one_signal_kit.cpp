/*
 * Notes what the app tells the push service under names that begin with "oneSignal."; only
 * playerId() reads an answer back, at once.
 */
#include "platform/kits/one_signal_kit.h"

#include <QCryptographicHash>

#include "platform/core/journal.h"
#include "platform/kits/kit.h"

void OneSignalKit::launch(bool asksForPermission) {
    Kit::note("oneSignal.launch",
              {{"appId", Kit::setting("oneSignal.appId")}, {"asksForPermission", asksForPermission}});
}

void OneSignalKit::setInFocusDisplay(InFocusDisplay display) {
    Kit::note("oneSignal.setInFocusDisplay", {{"display", int(display)}});
}

void OneSignalKit::sendTags(const Json& tags) {
    Json noted = tags;
    // The token is wrapped in a copy, so the caller's tags stay as they were.
    if (tags.has("fcm")) noted.set("fcm", Secret(tags["fcm"].toText()));
    Kit::note("oneSignal.sendTags", noted);
}

QString OneSignalKit::playerId() {
    return Kit::askNow("oneSignal.playerId").value.toText();
}

void OneSignalKit::syncHashedEmail(const QString& email) {
    // Trimming and lower-casing come before hashing, so that outer blanks and capitals do not
    // change the hash.
    const QByteArray hash = QCryptographicHash::hash(email.trimmed().toLower().toUtf8(), QCryptographicHash::Sha256);
    Kit::note("oneSignal.syncHashedEmail", {{"hash", QString(hash.toHex())}});
}
