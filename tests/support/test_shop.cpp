#include "tests/support/test_shop.h"

#include "app/util/kelb_string.h"
#include "demo/routes.h"
#include "demo/server.h"
#include "platform/net/http_transfer.h"
#include "platform/net/local_proxy.h"
#include "platform/net/web_address.h"
#include "platform/queues/main_queue.h"
#include "toolkit/web/web_plugin.h"

namespace {

// Qt opens six connections to a host; with all of them held, the next request would never arrive.
constexpr int mostHeldForHost = 5;
// Only so that a forgotten answer ends: on a busy machine no test may come near it.
constexpr int longestHoldMilliseconds = 120'000;

// The web engine remembers its proxy, so all shops of one test program listen on the same port.
int lastPort = 0;

// Visit beacons and log records, which leave in the background of nearly every test.
bool isReport(const DemoRequest& request) {
    return request.method == u"POST" && (request.path() == u"/gelf" || request.url.query() == u"com=record&t=visit");
}

// Reports match only a path that asks for them, by a host, the log path or the record parameter. A
// broad pattern would otherwise pick up background traffic that the test did not cause.
bool namesReports(const DemoRequest& wanted) {
    return !wanted.host().isEmpty() || wanted.path() == u"/gelf" || wanted.param("com") == u"record";
}

bool meets(const QString& path, const DemoRequest& request) {
    const DemoRequest wanted = DemoRequest::read("", urlAsWritten(path), {}, {});
    if (isReport(request) && !namesReports(wanted)) return false;
    if (!wanted.host().isEmpty() && wanted.host() != request.host()) return false;
    // The wanted parameters need only be among those sent: "/index.php?com=customer&t=giveCoupon"
    // also meets a request that carries more, in any order.
    return pathMatches(wanted.path(), request.path()) &&
           std::ranges::all_of(wanted.params.entries(),
                               [&](const Json::Entry& param) { return request.params[param.key] == param.value; });
}

DemoReply failure(int status) {
    return {"text/html", "<html>\n<body class=\"error\">Error " + QByteArray::number(status) + "</body>\n</html>",
            status};
}

void setHeld(const DemoRequest& request, bool held) {
    // Only the web engine sends this, with each page.
    if (request.header("Upgrade-Insecure-Requests").isEmpty()) return HttpTransfer::setHeld(request.url, held);
    // Goes to the main queue because this code runs on the server's thread. The address is copied,
    // since the request may be gone by then.
    MainQueue::post([url = request.url, held] { WebPlugin::get().setHeld(url, held); });
}

// Rewrites values recursively: an empty string becomes false, a float a currency text, and a list
// a dictionary with odd keys, so ["a", "b"] turns into {"1": "a", "3": "b"}.
Json looselyWritten(const Json& value) {
    if (value == Json("")) return false;
    if (value.kind() == Json::Kind::Float) return KelbString::currencyFormat(value, true);
    Json written = value.isList() || value.isDict() ? Json::dict() : value;
    for (int place = 0; value.isList() && place < value.count(); ++place)
        written.set(QString::number(2 * place + 1), looselyWritten(value.at(place)));
    for (const auto& [key, inner] : value.entries()) written.set(key, looselyWritten(inner));
    return written;
}

DemoReply looselyWritten(DemoReply reply) {
    // Pages, and JSON with a list at the top, pass unchanged.
    if (const Json json = Json::parse(reply.body); json.isDict()) reply.body = looselyWritten(json).serialize();
    return reply;
}

enum class Ending { Whole, CutShort, Dropped };

struct StandIn {
    QString path;
    // Without one, the real shop answers.
    std::optional<DemoReply> reply;
    Ending ending = Ending::Whole;
};

// Holds all that sending needs. The reply is made when the request arrives, so a later release
// sends that one even if the shop has changed meanwhile.
struct Answer {
    void send() const {
        if (ending == Ending::Whole) connection.answer(reply);
        if (ending == Ending::CutShort) connection.cutShort(reply);
        if (ending == Ending::Dropped) connection.drop();
    }

    // The request's place in `asked`, counted from 1, by which a timer finds its answer again.
    int number;
    DemoRequest request;
    DemoConnection connection;
    DemoReply reply;
    Ending ending;
};

// Says yes at every n-th turn; never for 0.
struct EveryNth {
    // With n = 3, turns 3, 6 and 9 say yes. For 0 the turns are not even counted.
    bool turn() { return n > 0 && ++turns % n == 0; }

    int n = 0;
    int turns = 0;
};

}  // namespace

// Only the server's thread touches it.
struct TestShop::Script {
    void handle(const DemoRequest& request, const DemoConnection& connection);
    StandIn standInFor(const DemoRequest& request);
    bool isToBeHeld(const DemoRequest& request) const;
    bool hasRoomToHold(const DemoRequest& request);
    void hold(const Answer& answer);
    void delay(const Answer& answer);
    void release(const std::function<bool(const Answer&)>& which);
    void release(int number) {
        release([number](const Answer& answer) { return answer.number == number; });
    }

    void add(const StandIn& standIn) {
        server.run([&] { standIns.prepend(standIn); });
    }

    // Only ever grows, even through recover(), because the numbers of the answers come from its
    // length.
    QList<DemoRequest> asked;
    QList<StandIn> standIns;
    QStringList heldPaths;
    // Holds the delayed answers as well as those held by path, so either kind can be released by
    // path.
    QList<Answer> held;
    bool writesLoosely = false;
    EveryNth failing;
    int failingStatus = 0;
    QString failingPath;
    EveryNth late;
    double lateSeconds = 0;
    QList<Timer> lateTimers;
    // Last, so that its thread has ended before the rest goes.
    DemoServer server{[this](const auto& request, const auto& connection) { handle(request, connection); }};
};

void TestShop::Script::handle(const DemoRequest& request, const DemoConnection& connection) {
    // Such a request fails the test, and it is not among those the test can ask for.
    if (!server.serves(request)) {
        ADD_FAILURE() << "A request left the shop: " << qPrintable(request.method + ' ' + request.url.toString());
        return connection.answer(DemoServer::notServed());
    }
    asked.append(request);
    const StandIn standIn = standInFor(request);
    Answer answer{int(asked.count()), request, connection,
                  standIn.reply ? *standIn.reply : route(request, server.shop()), standIn.ending};
    if (writesLoosely) answer.reply = looselyWritten(answer.reply);
    if (isToBeHeld(request)) {
        EXPECT_TRUE(hasRoomToHold(request)) << "More than five answers are held for " << qPrintable(request.host());
        // With no room left the answer goes out at once, so later requests to this host can still
        // arrive.
        hasRoomToHold(request) ? hold(answer) : answer.send();
    } else if (!isReport(request) && late.turn() && hasRoomToHold(request) &&
               !HttpTransfer::blocksMainThread(request.url)) {
        // A delay ends by a timer on the main queue, which could not fire while the main thread
        // waits for this very answer. A turn that falls on such a request, or on a full host, is
        // used up without a delay.
        delay(answer);
    } else {
        answer.send();
    }
}

StandIn TestShop::Script::standInFor(const DemoRequest& request) {
    // Without a path every request but a report takes a turn; with one, only those that meet it.
    const bool takesTurn = failingPath.isEmpty() ? !isReport(request) : meets(failingPath, request);
    if (takesTurn && failing.turn()) return {.reply = failure(failingStatus)};
    for (const StandIn& standIn : std::as_const(standIns))
        if (meets(standIn.path, request)) return standIn;
    return {};
}

bool TestShop::Script::isToBeHeld(const DemoRequest& request) const {
    return std::ranges::any_of(heldPaths, [&](const QString& path) { return meets(path, request); });
}

bool TestShop::Script::hasRoomToHold(const DemoRequest& request) {
    return std::ranges::count_if(held, [&](const Answer& answer) {
               // An answer whose client has hung up may still be in the list, but it takes up no
               // connection.
               return answer.connection.isOpen() && answer.request.host() == request.host();
           }) < mostHeldForHost;
}

void TestShop::Script::hold(const Answer& answer) {
    held.append(answer);
    // If the answer has been released by then, no number matches and nothing happens.
    server.after(longestHoldMilliseconds, [this, number = answer.number] { release(number); });
    setHeld(answer.request, true);
}

void TestShop::Script::delay(const Answer& answer) {
    // The timer fires on the main queue, so the release has to go back to the server's thread,
    // where the list of held answers is used.
    lateTimers.append(
        MainQueue::after(lateSeconds, [this, number = answer.number] { server.run([&] { release(number); }); }));
    hold(answer);
}

void TestShop::Script::release(const std::function<bool(const Answer&)>& which) {
    // Takes the whole list out first, so that answers which stay can be appended again in their
    // old order. A match whose client has gone is discarded unsent.
    for (const Answer& answer : std::exchange(held, {})) {
        if (!which(answer)) {
            held.append(answer);
        } else if (answer.connection.isOpen()) {
            setHeld(answer.request, false);
            answer.send();
        }
    }
}

DemoRequest AskedRequests::at(qsizetype index) const {
    // A failed expectation does not end the method, so value() is still asked for an index outside
    // the list.
    EXPECT_TRUE(index >= 0 && index < count()) << "The shop was asked this " << count() << " times";
    return value(index);
}

TestShop::TestShop() : script_(std::make_unique<Script>()) {
    DemoServer& server = script_->server;
    // Port 0 lets the system choose. The first shop gets its port that way, and so does a later
    // one if the old port is taken.
    EXPECT_TRUE(server.listen(lastPort) || server.listen(0)) << qPrintable(server.error());
    lastPort = server.port();
    LocalProxy::use(server.port());
}

// The proxy stays, so that not even a straggler leaves the machine.
TestShop::~TestShop() {
    // The timers refer to the script, so they have to be cancelled before it goes. Resetting
    // `late` first, on the server's thread, keeps a further request from adding another.
    script_->server.run([this] {
        script_->late = {};
        for (Timer& timer : script_->lateTimers) timer.cancel();
    });
}

void TestShop::replyWith(const QString& path, const DemoReply& reply) {
    script_->add({path, reply});
}

void TestShop::replyText(const QString& path, const QString& text) {
    replyWith(path, DemoReply::page(text));
}

void TestShop::acceptUnknownLogin() {
    reply("/index.php?com=customer&t=giveCoupon", refusal("No welcome coupon"));
}

void TestShop::redirect(const QString& path, const QString& address) {
    replyWith(path, DemoReply::redirect(address));
}

void TestShop::fail(const QString& path, int status) {
    replyWith(path, failure(status));
}

void TestShop::drop(const QString& path) {
    // Having a reply, even an empty one, keeps the request from the shop's routes, so the shop
    // does not act on it.
    script_->add({path, DemoReply::text(""), Ending::Dropped});
}

void TestShop::cutShort(const QString& path) {
    // With no reply set, the shop does carry out the request, and only its answer is cut.
    script_->add({.path = path, .ending = Ending::CutShort});
}

void TestShop::hold(const QString& path) {
    // Applies to requests that arrive from now on.
    script_->server.run([&] { script_->heldPaths.append(path); });
}

void TestShop::release(const QString& path) {
    script_->server.run([&] {
        // Lifts only a path written exactly as it was for hold(), whereas the waiting answers are
        // chosen by what they match.
        script_->heldPaths.removeAll(path);
        script_->release([&](const Answer& answer) { return meets(path, answer.request); });
    });
}

void TestShop::failEvery(int n, int status, const QString& path) {
    script_->server.run([&] {
        // Starts the count anew: after failEvery(3, 500) the third request from here on fails. An
        // n of 0 switches it off.
        script_->failing = {n};
        script_->failingStatus = status;
        script_->failingPath = path;
    });
}

void TestShop::delayEvery(int n, double seconds) {
    script_->server.run([&] {
        script_->late = {n};
        // Answers already on their way keep the delay they were given.
        script_->lateSeconds = seconds;
    });
}

void TestShop::writeLoosely() {
    script_->server.run([this] { script_->writesLoosely = true; });
}

void TestShop::recover() {
    script_->server.run([this] {
        script_->writesLoosely = false;
        script_->standIns.clear();
        script_->heldPaths.clear();
        // The failing path and status may stay, since without turns they have no effect.
        script_->failing = script_->late = {};
        // Sends the delayed answers too; their timers will then find nothing to release.
        script_->release([](const Answer&) { return true; });
    });
}

void TestShop::recover(const QString& path) {
    script_->server.run(
        [&] { script_->standIns.removeIf([&](const StandIn& standIn) { return standIn.path == path; }); });
    release(path);
}

AskedRequests TestShop::requests(const QString& com, const QString& t) const {
    // For "customer" and "giveCoupon" the pattern is "*?com=customer&t=giveCoupon".
    return requests(QString("*?com=%1&t=%2").arg(com, t));
}

// A copy in the order of arrival; requests that come later are not added to it.
AskedRequests TestShop::requests(const QString& path) const {
    AskedRequests found;
    script_->server.run([&] {
        for (const DemoRequest& request : std::as_const(script_->asked))
            if (meets(path, request)) found.append(request);
    });
    return found;
}

QString TestShop::address(const QString& hostSetting, const QString& path) const {
    QString result;
    // The result can be read right after, because the call returns only when the function has run.
    withShop([&](DemoShop& shop) { result = shop.address(hostSetting, path); });
    return result;
}

void TestShop::endSessions() {
    withShop([](DemoShop& shop) { shop.sessions.clear(); });
}

int TestShop::port() const {
    return script_->server.port();
}

// The shop is lent for the length of the call, on the server's thread, so no request is answered
// meanwhile. Keep no reference to it afterwards.
void TestShop::withShop(const std::function<void(DemoShop&)>& function) const {
    script_->server.run([&] { function(script_->server.shop()); });
}
