/*
 * Checks the app's left menu: the order of its rows, what a tap announces, how the header follows
 * login and logout, and whether the texts fit. Most tests show the menu's controller alone and
 * drive it from outside, by changing the shared user and then posting a notification. These
 * notifications mostly carry no data, so the user has to be changed before the post. The last test
 * runs the whole app and opens the menu as a drawer in four languages.
 */
#include "app/core/i_context.h"
#include "app/core/notify.h"
#include "app/net/assumed.h"
#include "home/menu/left_menu_row.h"
#include "home/menu/left_menu_view_controller.h"
#include "platform/device/device.h"
#include "platform/queues/global_queue.h"
#include "tests/support/app_test.h"
#include "tests/support/context_view_test.h"
#include "tests/support/heard.h"
#include "tests/support/logged_events.h"
#include "ui/style/decoration.h"
#include "user/kq_user.h"
#include "user/user_keys.h"

namespace {

KQUser& user() {
    return *IContext::getCtx()->user;
}

// The payload is empty, so a listener has to find the new customer in the shared user, which must
// be filled first.
void logIn(const Json& profile) {
    user().fetchProperties(profile);
    Notifications::post(Notify::userLogined, {});
}

void sendEntries(const Json& entries) {
    user().leftSidebar = entries;
    Notifications::post(Notify::drawLeftMenus);
}

// The text is also the tail of the deeplink, so links with different texts lead to different
// places.
Json link(const QString& text, int position = 1, const QString& picture = {}) {
    return {{"text", text}, {"deeplink", "kelbrin://" + text}, {"position", position}, {"img", picture}};
}

class LeftMenu : public ContextViewTest {
protected:
    void open() { app.show(make<LeftMenuViewController>()); }
    // Keys, and the texts of link rows.
    QStringList rows() {
        QStringList names;
        for (const auto& child : app.find("MenuRows")->subviews()) {
            const auto row = child.as<LeftMenuRow>();
            // A link row has no key and so yields its bare text, which lets one list describe both
            // kinds of row.
            names.append(row->menuKey() + row->entry().safeString("text"));
        }
        return names;
    }
    bool hasDot(const QString& title) { return bool(app.find(title)->childWithTag(ViewTag::spot)); }
    bool isHighlighted(const QString& title) { return app.find<Label>(title)->color() != Qt::black; }
};

TEST_F(LeftMenu, TheShopsEntriesTakeTheirPlacesAmongTheFixedRows) {
    open();
    const QStringList fixed = rows();
    ASSERT_EQ(fixed.size(), 8);
    // The result is the same as inserting one entry after the other: "a" lands in third place, "b"
    // takes that place and pushes "a" down, 99 is cut to the end and -4 to the front.
    sendEntries(Json::list({link("a", 3), link("b", 3), link("last", 99), link("first", -4)}));
    EXPECT_EQ(rows(),
              QStringList{"first"} + fixed.first(2) + QStringList({"b", "a"}) + fixed.mid(2) + QStringList{"last"});

    // The menu was opened before the device became a pad, so the extra row shows that the kind of
    // device is read again at each redraw. The empty entries also take the four links away.
    Device::current().kind = Device::Kind::Pad;
    sendEntries({});
    EXPECT_EQ(rows(), fixed + QStringList{"icn_tryhd"});
}

TEST_F(LeftMenu, ATapIsAnnouncedAndMovesTheHighlight) {
    open();
    sendEntries(Json::list({link("sale"), link("gifts")}));
    // Both names are recorded in one list, so that the order of the two announcements can be
    // compared too.
    const auto heard = make<Heard>(QStringList{Notify::centerNavTo.name, Notify::navDeepLink.name});
    app.tap("Settings");
    EXPECT_TRUE(isHighlighted("Settings"));
    app.tap("gifts");
    EXPECT_FALSE(isHighlighted("Settings"));
    EXPECT_TRUE(isHighlighted("gifts"));
    EXPECT_FALSE(isHighlighted("sale"));
    ASSERT_EQ(heard->names, QStringList({Notify::centerNavTo.name, Notify::navDeepLink.name}));
    // A fixed row announces its key as text, a link row its whole entry.
    EXPECT_EQ(heard->payloads[0].json().toText(), "icn_setup");
    EXPECT_EQ(heard->payloads[1].json(), link("gifts"));
}

TEST_F(LeftMenu, OnlyTheLinkThatThisAccountTappedLastHasNoDot) {
    open();
    const Json links = Json::list({link("sale"), link("gifts")});
    user().usermail = "mia@shop.example";
    sendEntries(links);
    app.tap("sale");
    EXPECT_FALSE(hasDot("sale"));
    // This tap replaces "sale" as the remembered link, so the redraw gives "sale" its dot back.
    app.tap("gifts");
    sendEntries(links);
    EXPECT_TRUE(hasDot("sale"));
    EXPECT_FALSE(hasDot("gifts"));
    // The last tapped link is remembered per mail address. This account has tapped nothing yet, so
    // "gifts" has a dot again.
    user().usermail = "noah@shop.example";
    sendEntries(links);
    EXPECT_TRUE(hasDot("gifts"));
}

TEST_F(LeftMenu, TheHeaderFollowsLoginPointsAndLogout) {
    open();
    const auto heard = make<Heard>(QStringList{Notify::centerNavTo.name});
    app.tap("Log in or sign up");
    // The profile has no nickname, so the part of the mail address before the @ becomes the name,
    // here "noah".
    logIn({{"email", "noah@shop.example"}, {"coupon", 2}, {"level_info", Json{{"level_name", "Gold"}}}});
    app.tap("noah");
    EXPECT_EQ(user().nickname, "noah");
    // Asking with value() gives an empty payload if nothing was heard, so a missing announcement
    // fails the comparison instead of reading past the end.
    EXPECT_EQ(heard->payloads.value(0).json().toText(), "icn_login");
    EXPECT_EQ(heard->payloads.value(1).json().toText(), "icn_account");
    Notifications::post(Notify::userInfoUpdate);
    EXPECT_EQ(app.texts().count("Gold"), 1);
    user().userPoints = 450;
    Notifications::post(Notify::userPointsUpdate);
    EXPECT_TRUE(app.seesPart("Points: 450"));

    user().logout();
    Notifications::post(Notify::userLogout);
    // An update of the points that comes after the logout must not bring the old customer's points
    // back.
    Notifications::post(Notify::userPointsUpdate);
    EXPECT_TRUE(app.sees("Log in or sign up"));
    EXPECT_FALSE(app.seesPart("450"));
    EXPECT_FALSE(app.sees("Gold"));
}

TEST_F(LeftMenu, APortraitThatArrivesAfterTheLogoutIsNotShown) {
    open();
    const auto avatar = app.find<ImageView>("MenuAvatar");
    // The size drawn before the login serves as the mark of an avatar without a portrait.
    const QSizeF blank = avatar->drawnImage().size();
    const Json profile = {{"useravatar", "imgapp.shop.example/images/avatar/M.png"}};
    // Holding the picture back lets the logout come between its request and its arrival.
    shop.hold("/images/*");
    logIn(profile);
    app.settle();
    Notifications::post(Notify::userLogout);
    shop.release("/images/*");
    app.settle();
    EXPECT_EQ(avatar->drawnImage().size(), blank);
    EXPECT_TRUE(avatar->subviews().isEmpty());

    // The same profile does change the size when nobody logs out, which proves that the comparison
    // above can tell a portrait from the blank.
    logIn(profile);
    app.settle();
    EXPECT_NE(avatar->drawnImage().size(), blank);
    Notifications::post(Notify::userAvatarPhotoChange, Image::filled(Qt::red, {7, 7}));
    // A change without a picture leaves the 7 by 7 one in place.
    Notifications::post(Notify::userAvatarPhotoChange, {});
    EXPECT_EQ(avatar->drawnImage().size(), QSizeF(7, 7));
}

TEST_F(LeftMenu, TheCheckOfTheStoredLoginIsFollowedFromItsWorker) {
    open();
    // The notification comes from a worker thread, while the menu's views have to be changed on
    // the main one; settling waits until that has happened.
    const auto postFromWorker = [this](Notification<> name) {
        GlobalQueue::post([name] { Notifications::post(name); });
        app.settle();
    };
    const double restingY = app.find("MenuRows")->y();
    postFromWorker(Notify::userAutoLogining);
    EXPECT_TRUE(app.find("MenuLoginSpinner"));
    EXPECT_FALSE(app.sees("Log in or sign up"));
    // The rows move up while the spinner has replaced the login button, and return to exactly
    // their old place afterwards.
    EXPECT_LT(app.find("MenuRows")->y(), restingY);
    postFromWorker(Notify::userAutoLoginFinish);
    EXPECT_FALSE(app.find("MenuLoginSpinner"));
    EXPECT_TRUE(app.sees("Log in or sign up"));
    EXPECT_EQ(app.find("MenuRows")->y(), restingY);
}

TEST_F(LeftMenu, OneThatOpensKnowsTheCustomerAndWhatSheHasSpentMeanwhile) {
    logIn({{"nickname", "Mia"}, {"points", 320}, {"coupon", 2}});
    // The login brought 320 points and 2 coupons. The summary's 90 and 3 have to win, being what
    // is left by the time the menu opens.
    shop.reply(Assumed::path("accountSummary"), success({{"points", 90}, {"coupon", 3}}));
    open();
    EXPECT_TRUE(app.sees("Mia"));
    EXPECT_TRUE(app.seesPart("Points: 90"));
    EXPECT_TRUE(app.seesPart("Coupons: 3"));
}

using LeftMenuInDrawer = AppTest;

TEST_F(LeftMenuInDrawer, ItsTextsLieInThePartThatIsUncovered) {
    shop.acceptUnknownLogin();
    for (const QString language : {"en-GB", "de-DE", "jp-JP", "ar-AR"}) {
        SCOPED_TRACE(qPrintable(language));
        app.restart({.userDefaults = {{UserKey::language, language}}});
        app.tap("TopMenuBtn");
        clock.advance(1);
        EXPECT_EQ(loggedEvents("Menu"), QStringList{"Menu"});
        app.keepPicture("menu-guest-" + language);

        logIn({{"nickname", "Maximiliane Alexandra von Hohenberg-Lichtenstein"},
               {"useravatar", shop.address("images", "/images/avatar/M.png")},
               {"coupon", 12},
               {"points", 123456},
               {"level_info", Json{{"level_name", "VIP Gold"}}}});
        const QString longTitle = "Everything for the garden at half the price";
        sendEntries(Json::list({link(longTitle, 3, shop.address("images", "/thumb/grid/icon/gift-red.png"))}));
        clock.advance(1);
        app.keepPicture("menu-customer-" + language);
        // The screen is 375 wide and the menu's visible part 260. In Arabic the drawer lies on the
        // right, so its visible part begins at 375 - 260 = 115; elsewhere it begins at 0.
        const double uncoveredFrom = language == "ar-AR" ? 375 - 260 : 0;
        // The level and the dot are the parts that a long name or title could push out of sight.
        for (const Ref<View>& part : {app.find("VIP Gold"), app.find(longTitle)->childWithTag(ViewTag::spot)})
            EXPECT_TRUE(QRectF(uncoveredFrom, 0, 260, 667).contains(part->convert(part->bounds())));
    }
}

}  // namespace
