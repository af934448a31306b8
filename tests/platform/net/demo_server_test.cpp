#include <gtest/gtest-spi.h>

#include "demo/routes.h"
#include "demo/server.h"
#include "platform/net/cookies.h"
#include "tests/platform/net/net_test.h"

namespace {

using testing::ElementsAre;

struct Count {
    int value = 0;
};

DemoReply count(DemoCall& request) {
    // The first number counts calls to the shop, the second those of one session, each starting at
    // 1.
    return DemoReply::text(QString("%1 %2").arg(++request.state<Count>().value).arg(++request.session<Count>().value));
}

// Three of these patterns overlap on purpose: an exact path wins over a named host, and a named
// host over a bare wildcard.
const ComRoutes routes("test", {{"count", count}});
const PathRoute anyPage("/test/*", [](DemoCall&) { return DemoReply::text("any"); });
const PathRoute webPage("web", "/test/*", [](DemoCall&) { return DemoReply::text("web"); });
const PathRoute onePage("/test/one", [](DemoCall&) { return DemoReply::text("one"); });

const QString counter = "/index.php?com=test&t=count";

class DemoServerTest : public NetTest {
protected:
    QByteArray body(const QString& path, const QString& host = "api") {
        return Http::sendNow(HttpRequest::get(shop.address(host, path))).body;
    }
    void send(const QString& path) {
        Http::send(HttpRequest::get(api(path)), [this](const HttpReply& reply) { statuses.append(reply.status); });
    }

    QList<int> statuses;
};

TEST_F(DemoServerTest, TheMostExactRouteAnswers) {
    EXPECT_EQ(body("/test/x"), "any");
    EXPECT_EQ(body("/test/x", "web"), "web");
    EXPECT_EQ(body("/test/one", "web"), "one");
    EXPECT_THAT(body("/index.php?com=test&t=none").toStdString(), testing::HasSubstr("no com=test&t=none"));
}

TEST_F(DemoServerTest, TheShopRemembersForAllAndASessionForItsCookie) {
    // Adds 10 to the shop's count alone: the first call gives 11 and 1. Without its cookie a
    // caller starts again at 1 while the shop goes on to 13.
    shop.withState<Count>([](Count& count) { count.value += 10; });
    EXPECT_EQ(body(counter), "11 1");
    EXPECT_EQ(body(counter, "web"), "12 2");
    Cookies::clear();
    EXPECT_EQ(body(counter), "13 1");
}

TEST_F(DemoServerTest, APortInUseIsExplained) {
    DemoServer second;
    EXPECT_FALSE(second.listen(shop.port()));
    EXPECT_TRUE(second.error().contains(QString("%1 is in use").arg(shop.port())));
    // Port 0 lets the system pick a free one, and shows that the failed attempt leaves the server
    // usable.
    EXPECT_TRUE(second.listen(0));
}

TEST_F(DemoServerTest, ARequestToAnyOtherHostFailsTheTest) {
    // The failure may be reported on a thread other than the test's, which the plain form of this
    // macro would miss.
    EXPECT_NONFATAL_FAILURE_ON_ALL_THREADS(Http::sendNow(HttpRequest::get("http://other.example/")), "other.example");
    EXPECT_NONFATAL_FAILURE_ON_ALL_THREADS(Http::sendNow(HttpRequest::get("https://other.invalid/")), "other.invalid");
}

TEST_F(DemoServerTest, AStandInIsMetByTheParametersItNames) {
    // Matches when the named parameters are present, whatever their order, extra ones or place in
    // a posted body. page=20 is a different value, and /other.php a different path.
    shop.replyText(counter + "&page=2", "stand-in");
    EXPECT_EQ(body(counter + "&sort=new&page=2"), "stand-in");
    EXPECT_EQ(Http::sendNow(HttpRequest::post(api(counter)).addField("page", "2")).body, "stand-in");
    EXPECT_EQ(body(counter + "&page=20"), "1 1");
    EXPECT_EQ(body("/other.php?com=test&t=count&page=2"), "2 2");
    shop.recover(counter + "&page=2");
    EXPECT_EQ(body(counter + "&page=2"), "3 3");
    EXPECT_EQ(shop.requests("test", "count").count(), 5);
    EXPECT_EQ(shop.requests("test", "other").count(), 0);
}

TEST_F(DemoServerTest, HeldAnswersCountAsIdleAndComeOneByOne) {
    shop.hold(counter + "&page=1");
    shop.hold("/missing");
    send(counter + "&page=1&q=a b%26[]");
    send("/missing");
    settle();
    EXPECT_EQ(statuses.count(), 0);
    shop.release("/missing");
    settle();
    // Also lets go of the reply still held, so the 200 comes after the 404.
    shop.recover();
    settle();
    EXPECT_THAT(statuses, ElementsAre(404, 200));
}

TEST_F(DemoServerTest, EveryNthReplyFailsOrComesLate) {
    shop.failEvery(2, 500);
    for (int i = 0; i < 4; ++i) statuses.append(Http::sendNow(HttpRequest::get(api(counter))).status);
    EXPECT_THAT(statuses, ElementsAre(200, 500, 200, 500));

    statuses.clear();
    shop.recover();
    // Of six replies, every second one waits 3 seconds: three are there at 2.9 and all six at 3.0.
    shop.delayEvery(2, 3);
    for (int i = 0; i < 6; ++i) send(counter);
    clock.advance(2.9);
    EXPECT_EQ(statuses.count(), 3);
    clock.advance(0.1);
    EXPECT_EQ(statuses.count(), 6);
}

}  // namespace
