#pragma once

#include <QSslConfiguration>
#include <QThread>

class TestShop;

// Stands between the app and the test's shop and speaks https, as a real shop does: the app then runs with https on.
// Its certificate is made anew, and only this program trusts it. The web engine reads its proxy and whom it trusts
// once, so all tests of such a program use it.
class HttpsFront {
public:
    // Before the app starts.
    static void leadTo(TestShop& shop);

private:
    class Server;

    HttpsFront();
    ~HttpsFront();

    QSslConfiguration certificate_;
    QThread thread_;
    Server* server_;
    int port_ = 0;
};
