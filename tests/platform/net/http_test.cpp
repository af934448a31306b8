#include "platform/net/http.h"

#include <sys/socket.h>
#include <QNetworkProxy>
#include <QTcpServer>
#include <QTcpSocket>

#include "platform/core/per_app.h"
#include "platform/net/http_transfer.h"
#include "platform/net/local_proxy.h"
#include "platform/net/network.h"
#include "platform/queues/global_queue.h"
#include "platform/queues/main_queue.h"
#include "tests/platform/net/net_test.h"

namespace {

using Failure = HttpReply::Failure;
using testing::ElementsAre;

class HttpTest : public NetTest {
protected:
    HttpCall send(const HttpRequest& request) {
        const HttpCall call = Http::send(request, [this](const HttpReply& reply) {
            EXPECT_TRUE(MainQueue::isCurrent());
            replies.append(reply);
        });
        settle();
        return call;
    }
    HttpRequest get(const QString& path) const { return HttpRequest::get(api(path)); }

    QList<HttpReply> replies;
};

TEST_F(HttpTest, EveryStatusIsAReplyWithItsBody) {
    for (const int status : {200, 400, 401, 403, 404, 500, 503}) {
        shop.replyWith("/a", DemoReply::text("why", status));
        const HttpReply reply = Http::sendNow(get("/a"));
        EXPECT_EQ(reply.failure, Failure::None) << status;
        EXPECT_EQ(reply.status, status);
        EXPECT_EQ(reply.body, "why") << status;
        EXPECT_EQ(reply.headers.value("content-type"), "text/plain; charset=utf-8");
    }
}

TEST_F(HttpTest, ARequestGoesOutOnceWhenItsConnectionIsDropped) {
    shop.reply("/warm", success());
    shop.drop("/pay");
    for (const HttpRequest& request : {get("/pay"), HttpRequest::post(api("/pay")).addField("sum", "5")}) {
        Http::sendNow(get("/warm"));
        send(request);
        EXPECT_EQ(replies.last().failure, Failure::Other);
        EXPECT_TRUE(replies.last().errorText.startsWith("Error Domain"));
    }
    EXPECT_EQ(replies.count(), 2);
    EXPECT_EQ(shop.requests("/pay").count(), 2);
}

TEST_F(HttpTest, ABodyCutShortIsAFailure) {
    for (const QString path : {"/?com=record&t=visit", "/missing"}) {
        shop.cutShort(path);
        const HttpReply reply = Http::sendNow(get(path));
        EXPECT_TRUE(reply.failed()) << qPrintable(path);
        EXPECT_FALSE(reply.isSuccess());
        EXPECT_EQ(reply.body, "");
        EXPECT_EQ(shop.requests(path).count(), 1);
    }
}

TEST_F(HttpTest, NothingRunsOnTheMainThreadDuringASynchronousCall) {
    bool screenChanged = false;
    MainQueue::post([&] { screenChanged = true; });
    EXPECT_EQ(Http::sendNow(get("/?com=record&t=visit")).status, 200);
    EXPECT_FALSE(screenChanged);
    settle();
    EXPECT_TRUE(screenChanged);
}

TEST_F(HttpTest, TheAddressIsSentAsWritten) {
    QTcpServer server;
    ASSERT_TRUE(server.listen(QHostAddress::LocalHost));
    const QString target = "/a%2Fb?ids[0]=1&&q=a%20b%26c&off=5";
    Http::send(HttpRequest::get(QString("http://127.0.0.1:%1").arg(server.serverPort()) + target + '%'), {});
    ASSERT_TRUE(server.waitForNewConnection(5000));
    QTcpSocket* socket = server.nextPendingConnection();
    ASSERT_TRUE(socket->waitForReadyRead(5000));
    EXPECT_EQ(socket->readLine(), "GET " + target.toUtf8() + "%25 HTTP/1.1\r\n");
}

TEST_F(HttpTest, FieldsKeepTheirOrderAndCharacters) {
    HttpRequest request = HttpRequest::post(api("/form"));
    request.addField("b", "x&y=1+2")
        .addField("", "nameless")
        .addField("b", "中")
        .setHeader("Referer", "http://localhost");
    send(request);
    EXPECT_EQ(shop.requests().last().body, "b=x%26y%3D1%2B2&=nameless&b=%E4%B8%AD");
    EXPECT_EQ(shop.requests().last().header("Referer"), "http://localhost");

    request.fieldCharset = "GB18030";
    send(request);
    EXPECT_TRUE(shop.requests().last().body.endsWith("b=%D6%D0"));
}

TEST_F(HttpTest, AFileMakesTheBodyMultipartAndReportsProgress) {
    const QByteArray photo = QByteArray("\r\n--\0\xff", 6).repeated(100'000);
    QList<double> progress;
    HttpRequest request = HttpRequest::post(api("/upload?com=review"));
    request.addField("ids[0]", "é").addFile("photo", "photo.jpg", "image/jpeg", photo).addField("ids[1]", "b");
    request.onProgress = [&](double part) { progress.append(part); };
    send(request);

    const DemoRequest asked = shop.requests().last();
    EXPECT_EQ(asked.param("com"), "review");
    EXPECT_THAT(asked.listParam("ids"), ElementsAre("é", "b"));
    EXPECT_EQ(asked.file("photo").fileName, "photo.jpg");
    EXPECT_EQ(asked.file("photo").type, "image/jpeg");
    EXPECT_TRUE(asked.file("photo").bytes == photo);
    ASSERT_FALSE(progress.isEmpty());
    EXPECT_TRUE(std::ranges::is_sorted(progress));
    EXPECT_EQ(progress.last(), 1);
}

TEST_F(HttpTest, RedirectsAreFollowedWithoutRepeatingThePostOrLeakingItsCredentials) {
    const QString end = shop.address("web", "/end?x=1");
    shop.redirect("/next", end);
    shop.replyText("/end", "done");
    for (const int status : {302, 303}) {
        SCOPED_TRACE(status);
        shop.replyWith("/pay", DemoReply::redirect("next", status).setCookie("step", QString::number(status)));
        const HttpCall call =
            send(HttpRequest::post(api("/pay")).addField("sum", "5").setHeader("Authorization", "key"));

        EXPECT_EQ(replies.last().body, "done");
        EXPECT_EQ(replies.last().url, end);
        EXPECT_EQ(call.url(), end);
        const DemoRequest next = shop.requests("/next").last();
        EXPECT_EQ(next.method, "GET");
        EXPECT_EQ(next.body, "");
        EXPECT_EQ(next.cookie("step"), QString::number(status));
        EXPECT_EQ(shop.requests("/end").last().header("Authorization"), "");
    }

    const HttpReply unfollowed = Http::sendNow(get("/next").follow(false));
    EXPECT_EQ(unfollowed.status, 302);
    EXPECT_EQ(unfollowed.headers.value("Location"), end);
}

TEST_F(HttpTest, AddressesThatLeadNowhereOrToLocalFilesFail) {
    const QString local = "file://localhost/etc/hostname";
    shop.redirect("/loop", "/loop");
    shop.redirect("/local", local);
    for (const QString& url : {api("/loop"), api("/local"), local, QString(), QString("http://")})
        EXPECT_EQ(Http::sendNow(HttpRequest::get(url)).failure, Failure::Other) << qPrintable(url);
}

TEST_F(HttpTest, OnlyWhatHasReachedNobodyCountsAsNeverConnected) {
    const QString nobody = "http://127.0.0.1:1/";
    EXPECT_EQ(Http::sendNow(HttpRequest::post(nobody).addField("sum", "5")).failure, Failure::NoConnection);
    shop.redirect("/pay", nobody);
    EXPECT_EQ(Http::sendNow(get("/pay")).failure, Failure::Other);
    LocalProxy::use(1);
    EXPECT_EQ(Http::sendNow(get("/pay")).failure, Failure::NoConnection);
}

TEST_F(HttpTest, ACancelSilencesOnlyDuringTheTransfer) {
    shop.hold("/slow");
    HttpCall slow = send(get("/slow"));
    EXPECT_TRUE(slow.cancel());
    shop.release("/slow");
    settle();
    EXPECT_EQ(replies.count(), 0);

    // Replies are delivered in turns of their own; waiting for a later call leaves this one queued.
    int delivered = 0;
    HttpCall quick = Http::send(get("/quick"), [&] { ++delivered; });
    while (!quick.isFinished()) Http::sendNow(get("/other"));
    EXPECT_FALSE(quick.cancel());
    settle();
    EXPECT_EQ(delivered, 1);
}

TEST_F(HttpTest, TheTimeLimitFollowsTheClock) {
    shop.hold("/slow");
    std::atomic<Failure> ofWorker = Failure::None;
    GlobalQueue::post([&, request = get("/slow?by=worker")] { ofWorker = Http::sendNow(request).failure; });
    send(get("/slow"));

    clock.advance(119);
    EXPECT_EQ(replies.count(), 0);
    EXPECT_EQ(ofWorker, Failure::None);
    clock.advance(1);
    shop.release("/slow");
    settle();
    ASSERT_EQ(replies.count(), 1);
    EXPECT_EQ(replies[0].failure, Failure::TimeLimit);
    EXPECT_EQ(ofWorker, Failure::TimeLimit);
}

TEST_F(HttpTest, TheWaitingMainThreadHasATimeLimitToo) {
    shop.hold("/slow");
    HttpRequest request = get("/slow");
    request.timeLimit = 0.05;
    EXPECT_EQ(Http::sendNow(request).failure, Failure::TimeLimit);
}

TEST_F(HttpTest, ClosingTheAppFreesAWaitingWorker) {
    shop.hold("/slow");
    std::atomic<Failure> ofWorker = Failure::None;
    GlobalQueue::post([&, request = get("/slow")] { ofWorker = Http::sendNow(request).failure; });
    send(get("/slow"));
    closeApp();
    EXPECT_EQ(ofWorker, Failure::Cancelled);

    shop.recover();
    send(get("/slow"));
    EXPECT_EQ(replies.count(), 1);
}

TEST_F(HttpTest, NoCallTakesAnOldConnectionAndRunningOnesSurviveTheChange) {
    QTcpServer server;
    ASSERT_TRUE(server.listen(QHostAddress::LocalHost));
    const auto askOnNewConnection = [&] {
        Http::send(HttpRequest::get(QString("http://127.0.0.1:%1/").arg(server.serverPort())), {});
        if (!server.waitForNewConnection(3000)) return false;
        QTcpSocket* socket = server.nextPendingConnection();
        socket->waitForReadyRead(3000);
        socket->write(DemoReply::text("").toHttp());
        settle();
        return true;
    };
    shop.hold("/slow");
    send(get("/slow"));
    EXPECT_TRUE(askOnNewConnection());
    clock.advance(4);
    EXPECT_TRUE(askOnNewConnection());

    shop.release("/slow");
    settle();
    ASSERT_EQ(replies.count(), 1);
    EXPECT_EQ(replies[0].status, 404);
}

// The test has the server's end of each connection in its hands.
class RestingConnectionTest : public HttpTest {
protected:
    RestingConnectionTest() { EXPECT_TRUE(server.listen(QHostAddress::LocalHost)); }

    QString address() const { return QString("http://127.0.0.1:%1/").arg(server.serverPort()); }
    void load() {
        HttpRequest request = HttpRequest::get(address());
        request.lane = HttpRequest::Lane::Loads;
        Http::send(request, [this](const HttpReply& reply) { replies.append(reply); });
    }
    void change() { Http::send(HttpRequest::post(address()), {}); }
    // Nothing when the request has taken a connection that was there. From 6.8 on Qt replaces one that has closed, and
    // gives the new one up unused, since no request goes out again by itself.
    QTcpSocket* newConnection(int patience = 3000) {
        while (server.hasPendingConnections() || server.waitForNewConnection(patience))
            if (QTcpSocket* socket = server.nextPendingConnection(); isAskedOn(*socket)) return socket;
        return nullptr;
    }
    static bool isAskedOn(QTcpSocket& socket) { return socket.waitForReadyRead(3000) && !socket.readAll().isEmpty(); }
    void answer(QTcpSocket& socket) {
        socket.write(DemoReply::text("").toHttp());
        settle();
    }

    QTcpServer server;
};

TEST_F(RestingConnectionTest, ALoadWhoseConnectionClosesGoesOutOnceMore) {
    const auto reset = [](QTcpSocket& socket) {
        const linger atOnce{1, 0};
        setsockopt(int(socket.socketDescriptor()), SOL_SOCKET, SO_LINGER, &atOnce, sizeof atOnce);
        socket.close();
    };
    const auto close = [](QTcpSocket& socket) { socket.close(); };
    for (const Callback<void(QTcpSocket&)>& end :
         {Callback<void(QTcpSocket&)>(close), Callback<void(QTcpSocket&)>(reset)})
        for (const bool isAnswered : {true, false}) {
            load();
            QTcpSocket* socket = newConnection();
            ASSERT_TRUE(socket);
            answer(*socket);
            clock.advance(30);
            load();
            ASSERT_TRUE(isAskedOn(*socket));
            end(*socket);
            socket = newConnection();
            ASSERT_TRUE(socket);
            isAnswered ? answer(*socket) : end(*socket);
            settle();
            EXPECT_EQ(replies.last().failed(), !isAnswered);
            EXPECT_FALSE(newConnection(100));
            clock.advance(60);
        }
    EXPECT_EQ(replies.count(), 8);
}

TEST_F(HttpTest, ALoadLeavesASilentConnectionOnceAndASlowShopHasTimeToAnswer) {
    const auto loadAfterRest = [this](const QString& path) {
        clock.advance(30);
        HttpRequest request = get(path);
        request.lane = HttpRequest::Lane::Loads;
        send(request);
    };
    loadAfterRest("/a");
    shop.hold("/slow");
    loadAfterRest("/slow");
    clock.advance(4);
    EXPECT_EQ(shop.requests("/slow").count(), 1);
    clock.advance(115);
    EXPECT_EQ(shop.requests("/slow").count(), 2);
    EXPECT_EQ(replies.count(), 1);
    shop.release("/slow");
    settle();
    ASSERT_EQ(replies.count(), 2);
    EXPECT_EQ(replies[1].status, 404);

    // Where a connection has been forgotten once, none rests again.
    shop.hold("/slow");
    loadAfterRest("/slow");
    clock.advance(120);
    EXPECT_EQ(shop.requests("/slow").count(), 3);
    EXPECT_EQ(replies.last().failure, Failure::TimeLimit);
}

TEST_F(RestingConnectionTest, ALoadDoesNotOvertakeAChangeThatIsUnderWay) {
    for (const bool haveOthersFollowed : {false, true}) {
        load();
        QTcpSocket* resting = newConnection();
        ASSERT_TRUE(resting);
        answer(*resting);
        clock.advance(30);
        change();
        QTcpSocket* changed = newConnection();
        ASSERT_TRUE(changed);
        if (haveOthersFollowed) {
            HttpTransfer::setHeld(QUrl(address()), true);
            clock.advance(5);
            Http::send(HttpRequest::post("http://127.0.0.1:1/"), {});
        }
        load();
        QTcpSocket* loaded = newConnection();
        ASSERT_TRUE(loaded);
        loaded->write(DemoReply::text("").toHttp());
        answer(*changed);
        clock.advance(60);
    }
}

TEST_F(RestingConnectionTest, ALoadAndAChangeThatFollowOneAnotherShareANewConnection) {
    for (const bool isLoadFirst : {true, false}) {
        isLoadFirst ? load() : change();
        QTcpSocket* socket = newConnection();
        ASSERT_TRUE(socket);
        answer(*socket);
        isLoadFirst ? change() : load();
        ASSERT_TRUE(isAskedOn(*socket));
        answer(*socket);
        clock.advance(60);
    }
}

TEST_F(RestingConnectionTest, AfterASleepOrOnAnotherNetworkAChangeTakesANewConnection) {
    for (const Callback<>& happens : {Callback<>([this] { clock.set(startDate().addDays(1)); }), Callback<>([] {
                                          Network::setInterfaces({{"en0", "100.64.0.9"}});
                                      })}) {
        change();
        QTcpSocket* socket = newConnection();
        ASSERT_TRUE(socket);
        answer(*socket);
        happens();
        change();
        socket = newConnection();
        ASSERT_TRUE(socket);
        answer(*socket);
        clock.advance(5);
    }
}

TEST_F(RestingConnectionTest, NoLoadTakesAConnectionThatIsProbablyDead) {
    const struct {
        const char* name;
        Callback<> happens;
    } cases[] = {{"it has rested for a minute", [this] { clock.advance(60); }},
                 {"the device has another address",
                  [this] {
                      clock.advance(5);
                      Network::setInterfaces({{"en0", "100.64.0.9"}});
                  }},
                 {"the device has slept",
                  [this] {
                      clock.advance(5);
                      clock.set(startDate().addDays(1));
                  }},
                 {"somebody has set the clock back", [this] {
                      clock.advance(5);
                      clock.set(startDate());
                      clock.advance(5);
                  }}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        load();
        QTcpSocket* socket = newConnection();
        ASSERT_TRUE(socket);
        answer(*socket);
        c.happens();
    }
}

TEST_F(HttpTest, OnlyReservedHostsLoseHttpsAndOnlyForTheDemoShop) {
    EXPECT_EQ(Http::sendNow(HttpRequest::post("https://log.shop.example/gelf")).status, 200);
    EXPECT_EQ(LocalProxy::outgoing(QUrl("https://bank.example.com/")).scheme(), "https");
    LocalProxy::use(0);
    EXPECT_EQ(LocalProxy::outgoing(QUrl("https://log.shop.example/")).scheme(), "https");
    // As one that the whole system uses.
    QNetworkProxy::setApplicationProxy({QNetworkProxy::HttpProxy, "127.0.0.1", 3128});
    EXPECT_FALSE(LocalProxy::isOn());
}

// The web engine asks for the application's proxy.
TEST_F(HttpTest, WebPagesGoByTheProxyThatTheSystemNamesForTheShop) {
    LocalProxy::use(0);
    QNetworkProxyFactory::setUseSystemConfiguration(true);
    const QNetworkProxy ofShop(QNetworkProxy::HttpProxy, "127.0.0.1", shop.port(), "mia", "secret");
    qputenv("http_proxy", QString("http://mia:secret@127.0.0.1:%1").arg(shop.port()).toUtf8());
    qputenv("no_proxy", "intranet.example");
    EXPECT_EQ(Http::sendNow(get("/missing")).status, 404);
    EXPECT_FALSE(QNetworkProxyFactory::usesSystemConfiguration());
    EXPECT_EQ(QNetworkProxy::applicationProxy(), ofShop);
    Http::sendNow(HttpRequest::get("http://intranet.example/"));
    EXPECT_EQ(QNetworkProxy::applicationProxy(), ofShop);

    qputenv("http_proxy", "socks5://127.0.0.1:1");
    Http::sendNow(get("/missing"));
    EXPECT_EQ(QNetworkProxy::applicationProxy(), QNetworkProxy(QNetworkProxy::Socks5Proxy, "127.0.0.1", 1));
    qunsetenv("http_proxy");
    qunsetenv("no_proxy");
}

}  // namespace
