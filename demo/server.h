#pragma once

#include <QPointer>
#include <QThread>
#include <functional>

#include "demo/reply.h"
#include "demo/request.h"

class QTcpSocket;

// The way back to whoever asked. It may be kept and used later, on the server's thread; once the client has gone
// it does nothing.
class DemoConnection {
public:
    explicit DemoConnection(QTcpSocket* socket);

    bool isOpen() const { return openSocket(); }
    void answer(const DemoReply& reply) const;
    // Sends only half of the body, then closes.
    void cutShort(const DemoReply& reply) const;
    void drop() const;

private:
    QTcpSocket* openSocket() const;

    QPointer<QObject> socket_;
};

// The demo shop's server, on a thread of its own and for this machine only. The app reaches it as its HTTP proxy.
class DemoServer {
public:
    using Handler = std::function<void(const DemoRequest&, const DemoConnection&)>;

    // With a handler, that one is given every request in place of the routes.
    explicit DemoServer(Handler handler = {});
    ~DemoServer();

    // Port 0 takes a free one. When it answers no, error() says why.
    bool listen(int port);
    int port() const { return port_; }
    QString error() const { return error_; }

    // Whether it is plain HTTP for a host of the settings; and the answer when it is not.
    bool serves(const DemoRequest& request) const;
    static DemoReply notServed();

    // Runs a job on the server's thread, and waits for it.
    void run(const std::function<void()>& job);

    // These two on the server's thread only.
    DemoShop& shop() { return shop_; }
    void after(int realMilliseconds, const std::function<void()>& job);

private:
    class Listener;

    DemoShop shop_;
    QThread thread_;
    Listener* listener_;
    int port_ = 0;
    QString error_;
};
