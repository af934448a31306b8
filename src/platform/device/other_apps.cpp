/*
 * Decides by the scheme who gets an address: `open` refuses what `canOpen` does, notes the rest
 * and passes only the desktop's schemes on to Qt.
 */
#include "platform/device/other_apps.h"

#include <QDesktopServices>

#include "platform/device/device.h"
#include "platform/kits/kit.h"
#include "platform/store/settings.h"

namespace {

QString schemeOf(const QString& address) {
    return address.contains(':') ? address.section(':', 0, 0).toLower() : QString();
}

// Any other scheme could open or run a local file.
bool isForDesktop(const QString& address) {
    return QStringList{"http", "https", "mailto", "tel"}.contains(schemeOf(address));
}

}  // namespace

bool OtherApps::canOpen(const QString& address) {
    return isForDesktop(address) || Settings::get("device.appSchemes").contains(schemeOf(address));
}

bool OtherApps::open(const QString& address) {
    if (!canOpen(address)) return false;
    Kit::note("otherApps.open", {{"address", address}});
    // Noting counts as opening: phone apps' addresses, and all accepted ones when the desktop is
    // out of reach, answer true here.
    if (!isForDesktop(address) || !Device::current().reachesDesktop) return true;
    return QDesktopServices::openUrl(QUrl(address));
}

QString OtherApps::settingsPageAddress() {
    return "app-settings:";
}

QString OtherApps::storePageAddress() {
    return "itms-apps://" + Kit::setting("storePage.host") + "/app/id" + Kit::setting("storePage.itemId");
}
