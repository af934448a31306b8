#pragma once

class QUrl;

// Leads all traffic of the process, that of web pages too, to a server on this machine: the demo shop.
class LocalProxy {
public:
    // Port 0 ends it.
    static void use(int port);
    // Takes the port from the environment variable KELBRIN_DEMO_PORT, when that is set.
    static void useFromEnvironment();

    // While it is on, the app starts with https switched off.
    static bool isOn();
    // The address as it goes out. The local server has no certificates, so while it is on, hosts under the reserved
    // name ".example" are asked over plain HTTP. No real host ever is.
    static QUrl outgoing(const QUrl& url);
};
