/*
 * Enters developer commands through DevUtils::invokeCommand and checks what they leave behind:
 * stored defaults, context flags, requests, clipboard text, opened screens, cookies and log lines.
 * The fixture starts the app and lets two seconds pass before each test, and enter() settles
 * pending work so that results can be read straight after a command. Work that runs on timers
 * needs further clock advances, which the tests make themselves.
 */
#include <QDir>

#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/core/notify.h"
#include "app/dev/dev_utils.h"
#include "app/net/cookie_utils.h"
#include "app/net/kq_cloud.h"
#include "app/util/file_utils.h"
#include "catalog/tree/cate_handler.h"
#include "platform/core/notifications.h"
#include "platform/device/pasteboard.h"
#include "platform/store/user_defaults.h"
#include "tests/support/app_test.h"
#include "toolkit/screens/view_controller.h"
#include "user/kq_user.h"

namespace {

class Console : public AppTest {
protected:
    void SetUp() override {
        app.start();
        clock.advance(2);
    }

    bool enter(const QString& text) {
        // The answer is taken before settling, so it says only whether the text was accepted as a
        // command, not whether the work it began succeeded.
        const bool wasTaken = DevUtils::invokeCommand(text);
        app.settle();
        return wasTaken;
    }

    static IContext& ctx() { return *IContext::getCtx(); }
};

TEST_F(Console, AnythingElseIsLeftToTheSearch) {
    // A command has to match exactly: capitals, an unlisted digit such as 6, a trailing blank or
    // an address inside a longer text are all turned down. #options is refused at the debug level
    // the app starts with.
    for (const char* text : {"", "#", "beta", "#BETA", "#beta6", "#beta ", "#options", "see kq://cart"})
        EXPECT_FALSE(enter(text)) << text;
    EXPECT_TRUE(enter("kq://cart"));
}

TEST_F(Console, AHostCommandLeadsTheNextRequestThereWithItsCookies) {
    // Host and displayed name can't be derived from the command: #app leads to plain api and is
    // announced as live, and ios2 keeps its small letter.
    const struct {
        QString command, host, name;
    } cases[] = {
        {"#beta", "beta-api", "Beta"}, {"#beta1", "beta1-api", "Beta1"}, {"#beta5", "beta5-api", "Beta5"},
        {"#ios2", "ios2-api", "ios2"}, {"#pre", "pre-api", "Pre"},       {"#dal", "dal-api", "Dal"},
        {"#app", "api", "live"},
    };
    int changes = 0;
    Notifications::observe(Notify::devPropsChange, [&] { ++changes; });
    for (const auto& [command, host, name] : cases) {
        EXPECT_TRUE(enter(command));
        EXPECT_TRUE(app.sees("Switched to the " + name + " server"));
        const QString address = "http://" + host + ".shop.example";
        EXPECT_EQ(UserDefaults::get("devHost").toText(), address);
        EXPECT_EQ(ctx().ENVS_HOST_BETA_USE, command != "#app");
        KQCloud::get("/index.php?com=setting&t=getCurrencyList");
        // The language cookie must already go to the new host with this request, so a switch has
        // to provide the cookies there as well.
        EXPECT_EQ(shop.requests(address + "/index.php?com=setting").last().cookie("_kqLang"), "en-GB");
        clock.advance(3);
    }
    // Seven commands add up to seven notifications, the return to the live server included.
    EXPECT_EQ(changes, 7);
}

TEST_F(Console, TheChoiceOfHttpsOutlivesTheRun) {
    for (const QString command : {"#https", "#nohttps"}) {
        enter(command);
        // The flag is read only after the restart, so it must come from storage and not from the
        // context that the command changed.
        app.restart();
        EXPECT_EQ(ctx().ENVS_DISABLE_ALL_HTTPS, command == "#nohttps");
    }
}

TEST_F(Console, IdentifiersAreCopiedOrReportedMissing) {
    // The token and playerId are given to the user before the command, and copied is the whole
    // clipboard afterwards. #fcm and #fone each run once with only the other identifier set, and
    // must then report their own as missing.
    const struct {
        QString command, token, playerId, message, copied;
    } cases[] = {
        {"#fcm", "", "player", "No push token yet", ""},
        {"#fcm", "token", "", "push token is copyed", "token"},
        {"#fone", "token", "", "No oneSignalUserId yet", ""},
        {"#fone", "", "player", "oneSignal userId is copyed", "player"},
        {"#savefcm", "token", "", "No oneSignalUserId yet", ""},
        {"#pushme", "", "", "no push token found!", ""},
        {"#pushme", "token", "", "you will subscribe", "token"},
        {"#unpushme", "token", "", "you will drop", ""},
        {"#uuid", "", "", "OPENUDID", ctx().user->deviceId},
    };
    for (const auto& [command, token, playerId, message, copied] : cases) {
        ctx().user->firebasePushToken = token;
        ctx().user->oneSignalUserId = playerId;
        // Emptied for each case, or a copy made by the previous command could pass for one made by
        // this command.
        Pasteboard::setText("");
        EXPECT_TRUE(enter(command));
        clock.advance(0.5);
        EXPECT_TRUE(app.seesPart(message));
        EXPECT_EQ(Pasteboard::text(), copied) << command.toStdString();
        // Only some of the answers have an OK button; those are closed so that they don't stay
        // open during the next case.
        if (app.sees("OK")) app.tap("OK");
        clock.advance(4);
    }
}

TEST_F(Console, HiddenScreensOpen) {
    for (const auto& [command, screen] : {std::pair{"#talk", "RudiroTalkViewController"},
                                          {"#brand", "BrandListViewController"},
                                          {"#test", "WebViewController"},
                                          {"#brazil", "BrazilPayViewController"}}) {
        enter(command);
        app.waitForScreens();
        EXPECT_EQ(app.top()->className(), screen);
    }
}

TEST_F(Console, TheSheetOfADebugRunSetsAndDeletesACookie) {
    ctx().ENVS_DEBUG_APP_LEVEL = 1;
    // Text with an equals sign sets a cookie and a bare name deletes it. The order matters: the
    // second round removes what the first has set.
    for (const auto& [input, value] : {std::pair{"trial=1", "1"}, {"trial", ""}}) {
        EXPECT_TRUE(enter("#options"));
        app.tap("Set cookie");
        app.type("CookieInput", input);
        app.tap("Done");
        EXPECT_EQ(CookieUtils::getCookies()["trial"].toText(), value);
        app.tap("OK");
    }
}

TEST_F(Console, NeitherTheSessionNorThePushTokenIsShownOrLogged) {
    ctx().ENVS_DEBUG_APP_LEVEL = 2;
    CookieUtils::setCookie(ctx().envs->hostServer, "login", "s3cret");
    DevUtils::showDevOptions();
    app.tap("Set cookie");
    app.type("CookieInput", "trial");
    app.tap("Done");
    clock.advance(0.5);
    app.keepPicture("cookies");
    EXPECT_TRUE(app.seesPart("_kqLang=en-GB"));
    EXPECT_TRUE(app.seesPart("login=•••"));
    app.tap("OK");

    ctx().user->firebasePushToken = "s3cret";
    ctx().user->oneSignalUserId = "player";
    for (const char* command : {"#fcm", "#savefcm", "#pushme"}) enter(command);
    EXPECT_EQ(Journal::calls("log").filter("token:•••", Qt::CaseInsensitive).size(), 3);
    // Cookie and push token share one value, so a single search covers both, and joining the
    // matches prints the leaking lines when the check fails.
    EXPECT_EQ(Journal::calls("log").filter("s3cret").join('\n'), "");
}

TEST_F(Console, CategoryTreesAreWrittenUnlessRefused) {
    shop.reply("/cdn.html?com=cate&t=getCatTree&lang=de-DE", refusal("No"));
    // A directory of that name blocks the Italian file, so this tree arrives but can't be written.
    QDir().mkpath(FileUtils::documentPath("Cate-it-IT.json"));
    enter("#smartcates");
    EXPECT_EQ(Journal::calls("log").filter("File written:").size(), 9);
    EXPECT_FALSE(FileUtils::readTextFromDocument("Cate-de-DE.json"));
    EXPECT_TRUE(Json::parse(FileUtils::readTextFromDocument("Cate-ar-AR.json").value_or("").toUtf8()).isOK());
}

TEST_F(Console, CategoriesWithoutAPictureBorrowDifferentOnesInTheBackground) {
    const auto product = [](const QString& name) {
        return Json{{"image_url", "https://imgapp.shop.example/thumb/view/" + name}};
    };
    shop.reply("/cdn.html?com=cate&t=showFilterProduct",
               success(Json::list({Json::dict(), product("a.jpg"), product("b.jpg"), product("c.jpg")})));
    enter("#cateimgs");
    EXPECT_EQ(shop.requests("cate", "showFilterProduct").count(), 1);
    // Only one request goes out at once. The rest follow as time passes, and one second per
    // category is enough to reach the closing summary.
    clock.advance(double(CateHandler::kelbCates()->map.size()));

    const QStringList lines = Journal::calls("log");
    // Picks lines such as "12":"c.jpg". Cut at the quotes, part 1 is the id and part 3 the
    // picture.
    const QStringList borrowed = lines.filter(QRegularExpression(R"(^"\d+":)"));
    ASSERT_GE(borrowed.size(), 4);
    // Pictures are taken from the end of the reply: c, b, then a. The entry without an address is
    // passed over, and the fourth category, with nothing unused left, gets a.jpg again.
    for (int i = 0; const char* name : {"c.jpg", "b.jpg", "a.jpg", "a.jpg"})
        EXPECT_EQ(borrowed[i++].section(u'"', 3, 3), name);
    EXPECT_TRUE(lines.filter("All need add to cates:\n").value(0).contains(borrowed.last()));
}

TEST_F(Console, AShippedPictureKeepsItsAddressAndIsNotLentAgain) {
    QStringList cateIds = CateHandler::cateImgs().keys();
    cateIds.sort();
    const QString shipped = CateHandler::cateImgs().safeString(cateIds.first());
    // The shipped picture stands last, where borrowing begins, so it would be the first one lent
    // if it weren't held back.
    const Json rows =
        Json::list({Json{{"image_url", shop.address("images", "/thumb/view/a.jpg")}}, Json{{"image_url", shipped}}});
    shop.reply("/cdn.html?com=cate&t=showFilterProduct", success(rows));
    enter("#cateimgs");
    clock.advance(double(CateHandler::kelbCates()->map.size()));

    const QString dump = Journal::calls("log").filter("All need add to cates:\n").value(0);
    const QString fromShipped = dump.mid(dump.indexOf(u'"' + cateIds.first() + u'"'));
    EXPECT_EQ(fromShipped.section(u'"', 3, 3), shipped);
    // Counting the part behind /grid/ ignores host and size; the single hit is the category's own
    // entry.
    EXPECT_EQ(fromShipped.count(shipped.section("/grid/", 1)), 1);
}

}  // namespace
