/*
 * Checks which cookies the jar accepts, sends, replaces and keeps. Some tests feed header lines
 * straight to Cookies and read the jar back; others go through Http to the demo shop, so that the
 * order of requests and replies counts too. Expiry follows the test's clock, and closeApp() ends a
 * run, so what remains afterwards came from storage.
 */
#include "platform/net/cookies.h"

#include <QDirIterator>

#include "platform/core/journal.h"
#include "platform/core/per_app.h"
#include "tests/platform/net/net_test.h"

namespace {

using CookiesTest = NetTest;

// Keeps the jar's order, so the expected strings check order as well as presence.
QString namesOf(const QList<QNetworkCookie>& cookies) {
    QStringList names;
    for (const QNetworkCookie& cookie : cookies) names.append(cookie.name());
    return names.join(' ');
}

TEST_F(CookiesTest, EachReachesItsOwnHostsAndPaths) {
    Cookies::set("http://.shop.example", "domain", "1");
    Cookies::set("http://api.shop.example", "host", "1");
    // "folder" names no path and takes that of the request, /cart. It therefore goes to /cart/list
    // but not to /cartoon, which merely begins with the same letters. "foreign" is refused because
    // the sender is not within other.example.
    Cookies::receive("https://api.shop.example/cart/add",
                     "folder=1\nsafe=1; Path=/; Secure\nforeign=1; Domain=other.example; Path=/");
    // co.uk is a public suffix; a cookie accepted for it would reach unrelated sites such as
    // bank.co.uk.
    Cookies::receive("http://shop.co.uk/", "suffix=1; Domain=co.uk");

    const std::pair<const char*, const char*> cases[] = {
        {"http://api.shop.example", "domain host"},
        {"https://api.shop.example/cart/list?off=5%", "domain host folder safe"},
        {"http://api.shop.example/cartoon", "domain host"},
        {"http://shop.example/", "domain"},
        {"http://x.api.shop.example/", "domain"},
        {"http://badshop.example/", ""},
        {"http://other.example/", ""},
        {"http://bank.co.uk/", ""},
    };
    for (const auto& [url, names] : cases) EXPECT_EQ(namesOf(Cookies::forUrl(url)), names) << url;
}

TEST_F(CookiesTest, PlainHttpTouchesNeitherASecureOneNorAnyOfAnHttpsOnlyDomain) {
    Cookies::receive("https://www.bank.example/", "login=good; Secure");
    // Neither line may touch the Secure login: not the one of the same host, nor the one for the
    // whole domain, which would otherwise stand beside it. The unrelated theme is accepted.
    Cookies::receive("http://www.bank.example/", "login=bad\nlogin=bad; Domain=bank.example\ntheme=1");
    EXPECT_EQ(namesOf(Cookies::all()), "login theme");
    EXPECT_EQ(Cookies::all().value(0).value(), "good");

    // From here the whole domain counts as Secure, though "session" does not say so itself: it is
    // not sent over http, and "planted", which came over http, is dropped.
    Cookies::setHttpsOnly({"shop.example"});
    Cookies::receive("https://api.shop.example/", "session=1; Domain=shop.example");
    Cookies::receive("http://img.shop.example/", "planted=1; Domain=shop.example");
    EXPECT_EQ(namesOf(Cookies::forUrl("https://img.shop.example/a.jpg")), "session");
    EXPECT_EQ(namesOf(Cookies::forUrl("http://img.shop.example/a.jpg")), "");
    // The same host.
    EXPECT_EQ(Cookies::secured(QUrl("http://img.shop.example./")), QUrl("https://img.shop.example./"));
    EXPECT_EQ(namesOf(Cookies::forUrl("http://www.bank.example/")), "theme");
}

TEST_F(CookiesTest, TheyAreReplacedRemovedAndExpireByTheClock) {
    Cookies::set(api(""), "a", "1");
    Cookies::set(api(""), "b", "1", 100);
    Cookies::receive(api("/"), "c=1; Max-Age=50\nd=1\ne=1");
    // Setting a cookie again moves it to the end: a b c d e becomes b c d e a.
    Cookies::set(api(""), "a", "2");
    Cookies::receive(api("/"), "d=deleted; expires=Thu, 01-Jan-1970 00:00:01 GMT");
    // The past date has removed d, leaving b c e a, so position 2 is e.
    Cookies::remove(Cookies::all().at(2));
    EXPECT_EQ(namesOf(Cookies::all()), "b c a");

    // c, with 50 seconds, has ended; b, with 100, has not.
    clock.advance(60);
    Http::sendNow(HttpRequest::get(api("/")));
    EXPECT_EQ(shop.requests().last().header("Cookie"), "b=1; a=2");
}

TEST_F(CookiesTest, AStandingOneIsBackOnceASitesOwnHasEnded) {
    Cookies::keepStanding(api(""), "currency", "EUR");
    const auto currency = [&] { return QString::fromLatin1(Cookies::forUrl(api("/")).value(0).value()); };
    const std::pair<const char*, const char*> cases[] = {
        {"currency=GBP; Path=/; Max-Age=60", "GBP"}, {"currency=; Path=/; Max-Age=0", "EUR"}, {"other=1", "EUR"}};
    for (const auto& [line, value] : cases) {
        Cookies::receive(api("/"), line);
        EXPECT_EQ(currency(), value) << line;
        // One second past the Max-Age of 60, so the site's own GBP has ended and the standing EUR
        // shows again. In the other cases nothing was hiding it.
        clock.advance(61);
        EXPECT_EQ(currency(), "EUR") << line;
    }
    // An explicit removal takes the standing one as well; it does not come back.
    Cookies::remove(Cookies::forUrl(api("/")).value(0));
    EXPECT_EQ(namesOf(Cookies::all()), "other");
}

// Many a shop begins one with each answer to whoever has none, or whose session has ended.
TEST_F(CookiesTest, AnEmptySessionReplacesNoneThatHasComeMeanwhile) {
    const auto session = [&] { return QString::fromLatin1(Cookies::forUrl(api("/")).value(0).value()); };
    for (const char* each : {"look", "add", "login"})
        shop.replyWith(QString("/") + each, DemoReply(success()).setCookie("session", each));
    // The posted form ends in a GET of /login, whose cookie must still count as the result of a
    // change.
    shop.redirect("/form", api("/login"));
    HttpRequest byGet = HttpRequest::get(api("/login"));
    // Marks a GET as changing something, so its session is treated like that of a POST.
    byGet.isChange = true;
    // The second time she has a session, which the shop has ended.
    for (const HttpRequest& login : {HttpRequest::post(api("/form")), byGet}) {
        // Both slow requests leave with the old session, or with none, before /add brings a new
        // one. The late reply to /look must not replace that, while the late one to /login must.
        for (const char* slow : {"/look", "/login"}) shop.hold(slow);
        Http::send(HttpRequest::get(api("/look")), {});
        Http::send(login, {});
        settle();
        Http::sendNow(HttpRequest::post(api("/add")));
        shop.release("/look");
        settle();
        EXPECT_EQ(session(), "add") << qPrintable(login.url);
        shop.release("/login");
        settle();
        EXPECT_EQ(session(), "login") << "a change counts, wherever it has led";
        Http::sendNow(HttpRequest::get(api("/look")));
        EXPECT_EQ(session(), "look") << "the shop has seen which one it replaces";
    }
}

TEST_F(CookiesTest, DatedOnesOutliveTheRunWithoutReachingDiskOrJournal) {
    shop.replyWith("/login",
                   DemoReply(success()).setCookie("token", "s3cret", "Max-Age=3600").setCookie("brief", "s3cret"));
    Http::sendNow(HttpRequest::post(api("/login")).addField("password", "s3cret"));
    // The connection breaks, so the error text is built while a password is in the request.
    shop.drop("/lost");
    const HttpReply lost = Http::sendNow(HttpRequest::post(api("/lost")).addField("password", "s3cret"));
    settle();

    EXPECT_FALSE(lost.errorText.contains("s3cret"));
    for (const Journal::Entry& entry : Journal::entries())
        EXPECT_FALSE((entry.call + entry.arguments.serialize()).contains("s3cret")) << qPrintable(entry.call);
    // Ends the run first, so that the search covers whatever closing the app writes.
    closeApp();
    for (QDirIterator files(rootFolder(), QDir::Files | QDir::Hidden, QDirIterator::Subdirectories); files.hasNext();) {
        QFile file(files.next());
        ASSERT_TRUE(file.open(QFile::ReadOnly));
        EXPECT_FALSE(file.readAll().contains("s3cret")) << qPrintable(file.fileName());
    }

    // "token" has a Max-Age and is back; "brief" has none and ended with the run.
    Http::sendNow(HttpRequest::get(api("/")));
    EXPECT_EQ(shop.requests().last().header("Cookie"), "token=s3cret");
    Cookies::clear();
    settle();
    // Clearing must reach the stored copy too, or the token would return in the next run.
    closeApp();
    EXPECT_EQ(namesOf(Cookies::all()), "");
}

}  // namespace
