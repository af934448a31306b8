/*
 * Answers questions about the screen, the model, the language and the network from the platform
 * layer. Each call asks again and stores nothing here, so two calls may differ.
 */
#include <arpa/inet.h>

#include "app/util/ex_util.h"
#include "platform/device/device.h"
#include "platform/device/sound.h"
#include "platform/net/network.h"
#include "platform/store/folders.h"

bool EXUtil::isRetina() {
    return Device::current().drawingScale() > 1.5;
}

QSizeF EXUtil::screenSizeOrientationIndependent() {
    // Width and height are swapped in landscape, so the longer side is the height in either
    // position.
    const QSizeF size = Device::current().screenSize();
    return size.width() > size.height() ? size.transposed() : size;
}

EXUtil::Resolution EXUtil::currentResolution() {
    const Device& device = Device::current();
    if (device.isPad()) return device.scale ? Resolution::PadScaled : Resolution::PadUnscaled;
    if (!device.scale) return Resolution::PhoneUnscaled;
    // The limit is in pixels: 480 points at scale 2 make exactly 960 and count as small, 568 make
    // 1136 and count as tall.
    return device.screenSize().height() * *device.scale > 960 ? Resolution::PhoneTall : Resolution::PhoneSmall;
}

QString EXUtil::deviceName() {
    return Device::current().modelName;
}

bool EXUtil::isChineseLocal() {
    return Device::current().languages.value(0).startsWith("zh");
}

EXUtil::Connection EXUtil::getConnectionType() {
    const Network::State network = Network::state();
    if (!network.reachable) return Connection::None;
    return network.mobile ? Connection::Mobile : Connection::WiFi;
}

QString EXUtil::getIPAddress() {
    QHash<QString, QString> addresses;
    for (const Network::Interface& interface : Network::interfaces()) addresses[interface.name] = interface.address;
    return addresses.value("en0", addresses.value("pdp_ip0", "0.0.0.0"));
}

bool EXUtil::isIp(const QString& text) {
    // inet_aton also takes short forms such as "127.1", and refuses IPv6.
    in_addr address{};
    return inet_aton(qUtf8Printable(text), &address) != 0;
}

QString EXUtil::getCachePath() {
    return Folders::caches();
}

void EXUtil::playSound(const QString& name, const QString& type) {
    Sound::playResource(name, type);
}
