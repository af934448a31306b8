#pragma once

#include <QList>

#include "platform/core/listeners.h"

// Whether, and by what, the device is connected.
class Network {
public:
    enum class Radio { None, Lte, Hsdpa, Wcdma, Hsupa, EvDo0, EvDoA, EvDoB, Ehrpd, Edge, Gprs, Cdma1x };
    // How a connection that is not up yet would come about.
    enum class Connecting { NotNeeded, OnDemand, OnTraffic, ByHand };

    struct State {
        bool operator==(const State&) const = default;

        bool reachable = true;
        bool mobile = false;
        Connecting connecting = Connecting::NotNeeded;
        Radio radio = Radio::None;
    };

    struct Interface {
        bool operator==(const Interface&) const = default;

        QString name;
        QString address;
    };

    // Follows the system's reports from now on; until then the device counts as connected. Main thread.
    static void watchSystem();

    // Any thread.
    static State state();
    static bool isReachable() { return state().reachable; }
    static Radio radio() { return state().radio; }
    // One entry for each address of each interface that is up. The first real interface is named "en0".
    static QList<Interface> interfaces();

    // Main thread.
    static Listeners<>& onChange();

    // What the system reports, or a test in its place. The listeners hear of a change in a later turn.
    static void setState(const State& state);
    static void setInterfaces(const QList<Interface>& interfaces);
};
