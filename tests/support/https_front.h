#pragma once

#include <QSslConfiguration>
#include <QThread>

class TestShop;

// Stands between the app and the test's shop and speaks https, as a real shop does: the app then runs with https on.
// Its certificate is made anew, and only this program trusts it. Both the web engine and its proxy are chosen once in a
// program, so all tests of such a program use one front, made before the first page.
class HttpsFront {
public:
    HttpsFront();
    ~HttpsFront();

    // Before the app starts.
    void leadTo(const TestShop& shop);

private:
    class Server;

    QSslConfiguration certificate_;
    QThread thread_;
    Server* server_;
    int port_ = 0;
};
