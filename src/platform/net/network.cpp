/*
 * Keeps one record of the connection for the app and tells listeners when it changes. The system's
 * reports and callers with a state of their own both go through setState(), which stores the value
 * and posts the listeners to the main queue. The interface list stands apart: it is read from the
 * system at each call unless one was set, and setting it tells no listener.
 */
#include "platform/net/network.h"

#include <QNetworkInformation>
#include <QNetworkInterface>

#include "platform/core/per_app.h"
#include "platform/core/shared.h"
#include "platform/net/local_proxy.h"
#include "platform/queues/main_queue.h"

namespace {

struct Known {
    Shared<Network::State> state;
    Shared<std::optional<QList<Network::Interface>>> interfaces;
    Listeners<> listeners;
    std::unique_ptr<QObject> systemWatch;
};

PerApp<Known> known;

void takeReachability(QNetworkInformation::Reachability reachability) {
    // Only Disconnected counts as offline, so Unknown is reachable. The other fields go back to
    // their defaults.
    Network::setState({.reachable = reachability != QNetworkInformation::Reachability::Disconnected});
}

QList<Network::Interface> systemInterfaces() {
    QList<Network::Interface> result;
    bool hasNamedFirst = false;
    for (const QNetworkInterface& interface : QNetworkInterface::allInterfaces()) {
        if (!(interface.flags() & QNetworkInterface::IsRunning) || interface.addressEntries().isEmpty()) continue;
        // The loopback test comes first, so that it does not use up the name: lo, eth0, wlan0
        // become lo, en0, wlan0.
        const bool isFirst =
            !(interface.flags() & QNetworkInterface::IsLoopBack) && !std::exchange(hasNamedFirst, true);
        for (const QNetworkAddressEntry& entry : interface.addressEntries())
            result.append({isFirst ? "en0" : interface.name(), entry.ip().toString().section('%', 0, 0)});
    }
    return result;
}

}  // namespace

void Network::watchSystem() {
    // A shop on this machine is reached whatever the system says of the net.
    if (LocalProxy::isOn() || !QNetworkInformation::loadDefaultBackend()) return;
    QNetworkInformation* system = QNetworkInformation::instance();
    known->systemWatch = std::make_unique<QObject>();
    QObject::connect(system, &QNetworkInformation::reachabilityChanged, known->systemWatch.get(), takeReachability);
    // The signal tells of changes only, so the present value is taken by hand.
    takeReachability(system->reachability());
}

Network::State Network::state() {
    return known->state;
}

QList<Network::Interface> Network::interfaces() {
    const auto given = known->interfaces.get();
    return given ? *given : systemInterfaces();
}

Listeners<>& Network::onChange() {
    return known->listeners;
}

void Network::setState(const State& state) {
    // exchange() hands back the old state, so setting an equal one posts nothing.
    if (known->state.change([&](State& current) { return std::exchange(current, state) != state; }))
        MainQueue::post([] { known->listeners(); });
}

void Network::setInterfaces(const QList<Interface>& interfaces) {
    known->interfaces = interfaces;
}
