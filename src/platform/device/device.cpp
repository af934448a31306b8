/*
 * Gathers what the app reads about its device into a shared `Device`, which `current()` hands out
 * for reading and changing. The first values come from the display, the system's languages, the
 * settings, the environment and the command line. The two ids are made on demand instead.
 */
#include "platform/device/device.h"

#include <QGuiApplication>
#include <QLocale>
#include <QScreen>
#include <QUuid>
#include <QVersionNumber>

#include "platform/core/per_app.h"
#include "platform/store/keychain.h"
#include "platform/store/settings.h"

namespace {

PerApp<Device> device;

bool hasDisplay() {
    return QGuiApplication::primaryScreen() && QGuiApplication::platformName() != "offscreen";
}

// Made at the first question and kept with the secrets, which a reinstall leaves alone.
QString keptId(const QString& name) {
    static constexpr auto service = "Device";
    if (const auto id = Keychain::get(service, name)) return *id;
    const QString id = QUuid::createUuid().toString(QUuid::WithoutBraces).toUpper();
    Keychain::set(service, name, id);
    return id;
}

}  // namespace

// Without a display the scale is 2, which makes `hairline()` 0.5.
Device::Device()
    : scale(hasDisplay() ? QGuiApplication::primaryScreen()->devicePixelRatio() : 2),
      languages(QLocale::system().uiLanguages()),
      reachesDesktop(hasDisplay()),
      appVersion(Settings::text("device.appVersion")),
      appBuild(Settings::text("device.appBuild")),
      appIdentifier(Settings::text("device.appIdentifier")) {
    for (const char* name : {"DEBUG_APP_LEVEL", "AUTO_UI_TEST"})
        if (qEnvironmentVariableIsSet(name)) environment[name] = qEnvironmentVariable(name);
    // Qt knows the arguments only once the application object exists; before that the list stays
    // empty.
    if (QCoreApplication::instance()) arguments = QCoreApplication::arguments();
}

Device& Device::current() {
    return *device;
}

QSizeF Device::screenSize() const {
    return isLandscape() ? portraitSize.transposed() : portraitSize;
}

bool Device::isSystemAtLeast(const QString& version) const {
    // Normalizing drops zeros at the end. Without it "10.0" would count as below "10.0.0", and a
    // system of just that version would fail.
    return QVersionNumber::fromString(systemVersion).normalized() >= QVersionNumber::fromString(version).normalized();
}

QString Device::lastingId() const {
    return keptId("lastingId");
}

QString Device::advertisingId() const {
    // The kept id is not deleted when tracking is switched off, so the same one returns when it is
    // allowed again.
    return isTrackingAllowed ? keptId("advertisingId") : QString();
}
