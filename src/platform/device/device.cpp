#include "platform/device/device.h"

#include <QGuiApplication>
#include <QLocale>
#include <QScreen>
#include <QTimeZone>
#include <QVersionNumber>

#include "platform/core/per_app.h"

namespace {

PerApp<Device> device;

double displayScale() {
    const QScreen* screen = QGuiApplication::primaryScreen();
    return screen && QGuiApplication::platformName() != "offscreen" ? screen->devicePixelRatio() : 2;
}

}  // namespace

Device::Device()
    : scale(displayScale()), languages(QLocale::system().uiLanguages()), timeZoneId(QTimeZone::systemTimeZoneId()) {
    for (const char* name : {"DEBUG_APP_LEVEL", "AUTO_UI_TEST"})
        if (qEnvironmentVariableIsSet(name)) environment[name] = qEnvironmentVariable(name);
    if (QCoreApplication::instance()) arguments = QCoreApplication::arguments();
}

Device& Device::current() {
    return *device;
}

QSizeF Device::screenSize() const {
    return isLandscape() ? portraitSize.transposed() : portraitSize;
}

bool Device::isSystemAtLeast(const QString& version) const {
    return QVersionNumber::fromString(systemVersion).normalized() >= QVersionNumber::fromString(version).normalized();
}

QTimeZone Device::timeZone() const {
    return QTimeZone(timeZoneId);
}
