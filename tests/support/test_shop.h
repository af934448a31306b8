#pragma once

#include <functional>
#include <memory>

#include "demo/reply.h"
#include "demo/request.h"

// Requests in the order in which they arrived.
class AskedRequests : public QList<DemoRequest> {
public:
    // Where there is none, these fail the test and answer an empty request.
    DemoRequest at(qsizetype index) const;
    DemoRequest operator[](qsizetype index) const { return at(index); }
    DemoRequest first() const { return at(0); }
    DemoRequest last() const { return at(count() - 1); }
};

// A fresh demo shop for one test, to which all traffic goes while it lives. A request to a host that the settings do
// not name fails the test.
//
// A `path` is met by its file ("/thumb/*": by its beginning), by the parameters it names ("com", "t" and any
// others) and, when it is a whole address, by its host. Of several stand-ins the newest counts.
//
// Visit beacons and log records are met only by a path that names them ("/?com=record&t=visit", "/gelf" or their
// host), never by "*", and take no turn of failEvery() and delayEvery().
class TestShop {
public:
    TestShop();
    ~TestShop();

    // These stand in for the real answer until recover().
    void reply(const QString& path, const Json& json) { replyWith(path, json); }
    void replyWith(const QString& path, const DemoReply& reply);
    void replyText(const QString& path, const QString& text);
    void redirect(const QString& path, const QString& address);
    void fail(const QString& path, int status);
    // Closes the connection without an answer, or in the middle of the body.
    void drop(const QString& path);
    void cutShort(const QString& path);

    // The answer is made when the request arrives, and waits: two real minutes at most, five for a host at once.
    // Meanwhile the app counts as idle.
    void hold(const QString& path);
    void release(const QString& path);

    // Of the requests from now on, every n-th gets that status, or its answer `seconds` later by the clock. Which one
    // that is, is certain only on a `path` whose requests follow one another: pictures travel beside them.
    void failEvery(int n, int status = 503, const QString& path = {});
    void delayEvery(int n, double seconds);

    // From now on, until recover(), its replies are written as real servers write them: "1,240.50" for an amount, false
    // for an empty text, {"1": …, "3": …} for a list.
    void writeLoosely();

    // The real shop again; what was held is released.
    void recover();
    void recover(const QString& path);

    // For a login that only the app knows of: the welcome coupon, asked for after each login, does not end it.
    void acceptUnknownLogin();
    // Everybody who is logged in has to log in again.
    void endSessions();

    AskedRequests requests(const QString& com, const QString& t) const;
    AskedRequests requests(const QString& path = "*") const;

    // Reads or changes what the routes reach as `request.state<T>()`.
    template <class T, class F>
    void withState(F function) {
        withShop([&](DemoShop& shop) { function(shop.state.get<T>()); });
    }

    // From now on its replies name addresses of https.
    void nameHttps() {
        withShop([](DemoShop& shop) { shop.scheme = "https"; });
    }
    // "http://", the host that the settings name so, and the path.
    QString address(const QString& hostSetting, const QString& path) const;
    int port() const;

private:
    struct Script;

    void withShop(const std::function<void(DemoShop&)>& function) const;

    std::unique_ptr<Script> script_;
};
