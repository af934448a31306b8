/*
 * Sets cookies on two shop hosts and checks how they are listed, decoded, expired, deleted and
 * logged. The jar is emptied before each test, so counts and key lists hold only what the test has
 * set.
 */
#include "app/net/cookie_utils.h"

#include "platform/core/journal.h"
#include "platform/net/cookies.h"
#include "tests/support/context_test.h"

namespace {

constexpr auto api = "http://api.shop.example";
constexpr auto web = "http://www.shop.example";

class AppCookies : public ContextTest {
protected:
    void SetUp() override {
        ContextTest::SetUp();
        Cookies::clear();
    }
};

}  // namespace

TEST_F(AppCookies, TheyAreListedRawWithoutEmptyOnesOrDecodedWithAll) {
    CookieUtils::setCookie(api, "city", "first");
    // Setting the name again replaces the first value instead of adding a second cookie.
    CookieUtils::setCookie(api, "city", "S%C3%A3o");
    CookieUtils::setCookie(api, "blank", "");
    EXPECT_EQ(CookieUtils::getCookies(), Json({{"city", "S%C3%A3o"}}));
    EXPECT_EQ(CookieUtils::getCookieValues({"city", "blank"}), "city=São;\nblank=");

    // The cookie is still listed 30 days after the start and gone at 31.
    clock.set(startDate().addDays(30));
    EXPECT_EQ(CookieUtils::getCookies().count(), 1);
    clock.set(startDate().addDays(31));
    EXPECT_EQ(CookieUtils::getCookies().count(), 0);
}

TEST_F(AppCookies, DeletingKeepsToItsHostAndNoValueReachesTheConsole) {
    ctx()->ENVS_DEBUG_APP_LEVEL = 11;
    for (const char* name : {"session", "country"}) CookieUtils::setCookie(api, name, "SECRET");
    CookieUtils::setCookie(web, "page", "SECRET");
    CookieUtils::printCookieValues();

    // The session cookie belongs to the other host, so this call must leave it alone; country is
    // deleted under its own host and disappears.
    CookieUtils::deleteCookieWithName("session", web);
    CookieUtils::deleteCookieWithName("country", api);
    EXPECT_EQ(CookieUtils::getCookies().keys(), QStringList({"session", "page"}));
    CookieUtils::clearAllSiteCookies(api);
    EXPECT_EQ(CookieUtils::getCookies().keys(), QStringList({"page"}));

    const QString console = Journal::calls("log").join('\n');
    EXPECT_TRUE(console.contains("session"));
    EXPECT_FALSE(console.contains("SECRET"));
}
