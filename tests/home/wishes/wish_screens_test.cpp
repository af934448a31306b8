/*
 * Drives the two wish screens, the one with all wishes and the one for a single group, against a
 * demo shop and a simulated clock. Tests tap by visible word or view name, then compare the listed
 * products, the requests the shop received, the ids WishHandler holds and the notifications sent.
 * changeWishes works on the shop's data directly, so a screen shows such a change only after
 * asking again. A refusal means that nothing was done, while cutShort lets the shop do the work
 * and loses its answer.
 */
#include "app/core/app_envs.h"
#include "app/core/kq_language.h"
#include "app/util/ex_util.h"
#include "home/wishes/my_wishlist_view_controller.h"
#include "home/wishes/wish_button.h"
#include "home/wishes/wish_group.h"
#include "home/wishes/wish_handler.h"
#include "tests/home/home_test.h"
#include "tests/support/heard.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/text/text_field.h"
#include "ui/base/paged_products.h"
#include "ui/cells/prod_row_cell.h"
#include "ui/widgets/check_box.h"
#include "user/currency/currency_change.h"

namespace {

constexpr auto listPath = "/index.php?com=customer&t=wishlist";
constexpr auto groupsPath = "/index.php?com=customer&t=wishGroup";
constexpr auto removePath = "/index.php?com=customer&t=deleteWishlist";
constexpr auto renamePath = "/index.php?com=customer&t=renameWishGroup";
constexpr auto deletePath = "/index.php?com=customer&t=removeWishGroup";

// The demo customer wishes 1015, 1010 and 1002 in group 0, and 1014 and 1012 in group 1.
class WishScreens : public HomeTest {
protected:
    void SetUp() override { app.start(withStoredLogin()); }

    // Lists show the latest wish first, so adding 1001 to 1015 in turn gives 1015 down to 1001.
    // The paging tests need this many, as the demo customer's own few wishes leave nothing to
    // scroll for.
    void wishMany() {
        changeWishes([](DemoWishes& wishes) {
            wishes = {};
            for (int id = 1001; id <= 1015; ++id) wishes.add(QString::number(id));
        });
    }
    // The group is returned because the screen fills in its shareURL, which tests read from this
    // same object.
    Ref<WishGroup> openGroup(const QString& id, const QString& name = "New flat") {
        const auto group = make<WishGroup>();
        group->groupId = id;
        group->name = name;
        post(Notify::centerNavTo, group);
        app.waitForScreens();
        return group;
    }

    // Reads the rows behind the list, so products scrolled out of view count too, in their order.
    // No rows give an empty string.
    QString listed(const QString& list = "WishGroupList") {
        QStringList ids;
        for (const Ref<Record>& row : app.find<PagedProducts>(list)->rows()->records)
            ids.append(row->json.safeString("products_id"));
        return ids.join(u' ');
    }
    QString pagesAsked() {
        QStringList pages;
        for (const auto& request : shop.requests(listPath)) pages.append(request.param("page"));
        return pages.join(u' ');
    }

    static QString text(const char* key) { return KQLanguage::get(key); }
    // Finds the button by its translated word, so a test works in whatever language the app was
    // started with.
    void tap(const char* key) {
        app.tap(text(key));
        clock.advance(0.6);
    }
    // In the middle of its card, not on the box.
    void select(const QString& id) {
        const Ref<View> card = app.find("WishCheck" + id)->superview();
        app.tapAt(card->convert(card->bounds().center()));
    }
    // In the result, names and payloads run in step: entry 0 of both belongs to the first
    // notification heard.
    Ref<Heard> hear() { return make<Heard>(QStringList{"notify.wish.product.removed", "notify.wish.group.reload"}); }
};

TEST_F(WishScreens, AllWishesAreListedInTheStyleThatTheSwitchRemembers) {
    app.open<MyWishlistViewController>();
    EXPECT_EQ(listed("MyWishlist"), "1015 1010 1002 1014 1012");
    EXPECT_EQ(shop.requests(listPath).last().param("device_id"), ctx()->user->deviceId);

    app.tap("MyWishlist.listMode");
    EXPECT_TRUE(app.find<PagedProducts>("MyWishlist")->cellAt(0).as<ProdRowCell>());
    // The style is held twice, in envs for the running app and as a stored value, and both have to
    // follow the switch.
    EXPECT_EQ(ctx()->envs->prodListStyle, 1);
    EXPECT_EQ(EXUtil::getVal("prodListStyle2"), "1");
    app.keepPicture("wishlist-rows");
    app.tap("MyWishlist.listMode");
    EXPECT_EQ(EXUtil::getVal("prodListStyle2"), "0");
}

TEST_F(WishScreens, NeitherAFailedPageNorAFailedRefreshLosesProducts) {
    wishMany();
    for (const QString list : {"MyWishlist", "WishGroupList"}) {
        SCOPED_TRACE(list.toStdString());
        // The casts to void give both arms of the conditional one type, which the results of the
        // two calls need not share.
        list == u"MyWishlist" ? (void)app.open<MyWishlistViewController>() : (void)openGroup("0");
        shop.reply(listPath, refusal("Not now"));
        app.pull(list);
        EXPECT_TRUE(app.sees("Not now"));
        app.scrollToEnd(list);
        shop.recover();
        // The page that failed at the first scroll has to be asked for again here; going on to the
        // one after it would leave a gap.
        app.scrollToEnd(list);
        EXPECT_EQ(listed(list), "1015 1014 1013 1012 1011 1010 1009 1008 1007 1006 1005 1004 1003 1002 1001");
        clock.advance(5);
    }
}

TEST_F(WishScreens, AWishThatMovesUpAPageIsNotMissed) {
    for (const QString list : {"MyWishlist", "WishGroupList"}) {
        SCOPED_TRACE(list.toStdString());
        wishMany();
        list == u"MyWishlist" ? (void)app.open<MyWishlistViewController>() : (void)openGroup("0");
        // The wishes listed after 1012 move up one place. Were a page ten products long, 1005
        // would go from place 11 to 10, and page 2 would start at 1004 and skip it. 1012 itself
        // stays listed, as this notification does not take its card away.
        changeWishes([](DemoWishes& wishes) { wishes.remove("1012"); });
        post(Notify::wishProductRemoved, "1012");
        app.scrollToEnd(list);
        app.scrollToEnd(list);
        EXPECT_EQ(listed(list), "1015 1014 1013 1012 1011 1010 1009 1008 1007 1006 1005 1004 1003 1002 1001");
    }
}

TEST_F(WishScreens, AHeartRemovesAWishThatTheDeviceDidNotKnowAndATapOpensTheProduct) {
    for (const auto& [name, id] : {std::pair("MyWishlist", "1015"), std::pair("WishGroupList", "1014")}) {
        SCOPED_TRACE(name);
        // With the device's ids emptied, only the page read next can tell that the product is
        // wished. A heart that went by the old ids alone would start empty, and the tap would add
        // the product instead of removing it.
        WishHandler::removeAllWishs();
        QString(name) == u"MyWishlist" ? (void)app.open<MyWishlistViewController>() : (void)openGroup("1");
        const auto card = app.find<PagedProducts>(name)->cellAt(0).as<ProdCell>();
        const QString before = listed(name);
        app.tapAt(card->wishBtn->convert(card->wishBtn->bounds().center()));
        // ASSERT ends the test here if nothing was sent, because last() below needs at least one
        // request.
        ASSERT_GT(shop.requests(removePath).count(), 0);
        EXPECT_EQ(shop.requests(removePath).last().param("products_id"), id);
        EXPECT_FALSE(card->wishBtn->isAddedWishList());
        // Only the heart changes; the card keeps its place, unlike after a removal in edit mode.
        EXPECT_EQ(listed(name), before);

        const auto screen = app.top();
        app.tapAt(card->convert(card->bounds().center()));
        app.waitForScreens();
        EXPECT_NE(app.top(), screen);
    }
}

TEST_F(WishScreens, APageOlderThanARemovalDoesNotFillTheHeartAgain) {
    app.open<MyWishlistViewController>();
    shop.hold(listPath);
    app.pull("MyWishlist");
    // Only the device is told, so the demo shop still has 1015 and both pulls bring it. The first
    // was asked for before the removal and may not mark the product again; the second was asked
    // for afterwards and does.
    WishHandler::announceRemoved(Json::list({1015}));
    shop.release(listPath);
    app.settle();
    EXPECT_FALSE(WishHandler::isProdInWish("1015"));
    EXPECT_TRUE(WishHandler::isProdInWish("1010"));

    app.pull("MyWishlist");
    EXPECT_TRUE(WishHandler::isProdInWish("1015")) << "wished once more, on another device";
}

TEST_F(WishScreens, PricesFollowAChangeOfCurrency) {
    for (const QString list : {"MyWishlist", "WishGroupList"}) {
        // The first round ends in EUR, so each round sets its own starting currency.
        changeCurrencyLocally("USD");
        list == u"MyWishlist" ? (void)app.open<MyWishlistViewController>() : (void)openGroup("0");
        // Looks the cell up anew at each call, since a reload may put another one in its place.
        const auto price = [&] { return app.find<PagedProducts>(list)->cellAt(0).as<ProdCell>()->price->text(); };
        EXPECT_THAT(price().toStdString(), testing::StartsWith("US$"));
        changeCurrencyLocally("EUR");
        post(Notify::reloadIndex);
        EXPECT_THAT(price().toStdString(), testing::StartsWith("€"));
    }
}

TEST_F(WishScreens, OnlyAFailedFirstPageOffersAnotherTry) {
    shop.reply(listPath, refusal("Not now"));
    app.open<MyWishlistViewController>();
    clock.advance(1);
    EXPECT_TRUE(app.sees(text("RELOAD")));
    EXPECT_FALSE(app.find("StickBarTop"));

    // An empty answer is still an answer: the bar appears and no retry is offered.
    shop.reply(listPath, success(Json::list()));
    app.open<MyWishlistViewController>();
    clock.advance(1);
    EXPECT_FALSE(app.sees(text("RELOAD")));
    EXPECT_TRUE(app.find("StickBarTop"));
}

TEST_F(WishScreens, AnotherGroupReplacesTheShownOneEvenAfterAFailure) {
    openGroup("");
    EXPECT_TRUE(app.sees("Group id is empty."));
    shop.reply(listPath, refusal("Not now"));
    openGroup("0", "Default");
    shop.recover();
    // The same group once more: after the failure it has to be asked for again, not taken as
    // already shown.
    openGroup("0", "Default");
    EXPECT_EQ(listed(), "1015 1010 1002");
    tap("EDIT");

    shop.hold(listPath);
    const auto group = openGroup("1");
    // EDIT is tapped while the first page of group 1 is held back. Once the page arrives, neither
    // the edit bar nor the rows of group 0 may be there.
    tap("EDIT");
    shop.release(listPath);
    clock.advance(1);
    EXPECT_EQ(listed(), "1014 1012");
    EXPECT_TRUE(app.sees("New flat"));
    EXPECT_FALSE(app.sees(text("MOVE")));
    EXPECT_FALSE(app.sees(text("NO.DATA")));
    EXPECT_TRUE(group->shareURL.endsWith("/wishlist-1.html"));
    // One request each for the refused try, the second opening of group 0 and the opening of group
    // 1. The empty id asked for nothing.
    EXPECT_EQ(pagesAsked(), "1 1 1");
}

TEST_F(WishScreens, AChangedGroupIsReadAgainAndOnlyProductsAreShared) {
    const auto group = openGroup("1");
    changeWishes([](DemoWishes& wishes) { wishes.remove("1014"), wishes.remove("1012"); });
    post(Notify::wishGroupChange);
    // Sharing goes by the rows as last read, so the emptied group gives a message and no link.
    app.tap("WishGroupShare");
    EXPECT_TRUE(app.sees(text("MSG.WISHLIST.ISEMPTY")));

    changeWishes([](DemoWishes& wishes) { wishes.add("1020", "1"); });
    post(Notify::wishGroupChange);
    EXPECT_EQ(listed(), "1020");
    app.tap("WishGroupShare");
    clock.advance(1);
    EXPECT_TRUE(app.sees(group->shareURL));
}

TEST_F(WishScreens, MarksOutliveTheEditModeAndAMoveTakesThemToTheChosenList) {
    openGroup("0");
    tap("EDIT");
    tap("MOVE");
    EXPECT_TRUE(app.sees(text("MSG.WISHLIST.NOPROD.MOVE")));
    // One mark is set by the card and one by the box, 1010 before 1015. The moved products still
    // arrive in the order of the list, 1015 first.
    select("1010");
    app.tap("WishCheck1015");
    tap("DONE");
    EXPECT_FALSE(app.find("WishCheck1010"));
    const auto list = app.find<PagedProducts>("WishGroupList");
    // Without the edit bar the list reaches down to the edge of the screen again.
    EXPECT_EQ(list->bottom(), ctx()->envs->screenHeight);

    tap("EDIT");
    EXPECT_TRUE(app.find<CheckBox>("WishCheck1010")->isOn());
    tap("MOVE");
    EXPECT_FALSE(app.sees("My Wishlist")) << "where they are";
    // The shop makes the move but its answer is lost. The customer is told so, and the list still
    // has to end up as the shop has it, with 1002 alone.
    shop.cutShort("/index.php?com=customer&t=moveWishlist");
    app.tap("New flat");
    EXPECT_TRUE(app.sees(text("MSG.ANSWER.LOST")));
    EXPECT_EQ(listed(), "1002");
    changeWishes([](DemoWishes& wishes) {
        EXPECT_EQ(wishes.productIds("1"), QStringList({"1015", "1010", "1014", "1012"}));
    });

    clock.advance(5);
    shop.recover();
    app.tap("WishCheck1002");
    tap("MOVE");
    app.tap("New flat");
    EXPECT_TRUE(app.sees("Moved to the other list."));
    EXPECT_EQ(listed(), "");
}

TEST_F(WishScreens, ARemovalCountsOnlyOnceTheShopHasAgreed) {
    const auto heard = hear();
    const auto removeChosen = [&] {
        tap("REMOVE");
        // The word stands on the edit bar and again in the question that follows.
        tap("REMOVE");
    };
    WishHandler::addProdId("1015");
    openGroup("0");
    tap("EDIT");
    select("1015");
    select("1010");
    shop.reply(removePath, refusal("Kept"));
    removeChosen();
    EXPECT_EQ(heard->names, QStringList());
    EXPECT_EQ(listed(), "1015 1010 1002");

    shop.recover();
    // The list cannot be read again after the removal, so 1015 and 1010 have to leave the rows
    // without a new page.
    shop.reply(listPath, refusal("Not now"));
    removeChosen();
    EXPECT_EQ(shop.requests(removePath).last().param("products_id"), "1015,1010");
    EXPECT_EQ(shop.requests(removePath).last().param("device_id"), ctx()->user->deviceId);
    // One notification comes for each product and then a single reload. The size is asserted first
    // because the lines below index into what was heard.
    ASSERT_EQ(heard->names.size(), 3);
    EXPECT_EQ(heard->payloads[0].json(), "1015");
    EXPECT_EQ(heard->payloads[1].json(), "1010");
    EXPECT_EQ(heard->names.last(), "notify.wish.group.reload");
    EXPECT_FALSE(WishHandler::isProdInWish("1015"));
    EXPECT_EQ(listed(), "1002");
}

TEST_F(WishScreens, AGroupIsRenamedButNotToBlanks) {
    openGroup("1");
    tap("EDIT");
    // The blanks come first and send nothing, so the field holds "New flat" again in the second
    // round and the count ends at one.
    for (const char* name : {"  ", "Kitchen"}) {
        tap("MORE");
        tap("LABEL.WISHLIST.RENAME");
        const auto field = app.find<TextField>("WishGroupName");
        EXPECT_EQ(field->text(), "New flat");
        field->setText(name);
        tap("LABEL.WISHLIST.RENAME");
    }
    EXPECT_EQ(shop.requests(renamePath).count(), 1);
    EXPECT_TRUE(app.sees("Kitchen"));
    changeWishes([](DemoWishes& wishes) { EXPECT_EQ(wishes.groups().last().name, "Kitchen"); });
}

TEST_F(WishScreens, AGroupWhoseChangeIsAnsweredByNobodyShowsAsTheShopHasIt) {
    openGroup("1");
    for (const char* key : {"EDIT", "MORE", "LABEL.WISHLIST.RENAME"}) tap(key);
    app.find<TextField>("WishGroupName")->setText("Kitchen");
    // The shop renames the group but the app gets no answer, so the new name must be shown without
    // a confirmed success.
    shop.cutShort(renamePath);
    tap("LABEL.WISHLIST.RENAME");
    EXPECT_TRUE(app.sees("Kitchen"));

    clock.advance(5);
    shop.cutShort(deletePath);
    // With the list of groups out of reach as well, the app cannot find out whether the deletion
    // went through and can only report the lost answer.
    shop.drop(groupsPath);
    for (const char* key : {"MORE", "LABEL.WISHLIST.DELETE", "DELETE"}) tap(key);
    EXPECT_TRUE(app.sees(text("MSG.ANSWER.LOST")));
    shop.recover();
    // The shop deleted the group at the first try. Finding it gone now counts as success, and no
    // DELETE tap is needed on the way.
    for (const char* key : {"MORE", "LABEL.WISHLIST.DELETE"}) tap(key);
    EXPECT_TRUE(app.sees(text("MSG.WISHLIST.DELETE.OK"))) << "not that there is no such group";
    EXPECT_EQ(app.top()->className(), "HomeViewController");
}

TEST_F(WishScreens, OnlyAGroupKnownToBeEmptyIsDeletedWithoutAQuestion) {
    const auto askToDelete = [&](const QString& id) {
        openGroup(id);
        for (const char* key : {"EDIT", "MORE", "LABEL.WISHLIST.DELETE"}) tap(key);
    };
    shop.reply(listPath, refusal("Not now"));
    askToDelete("1");
    // A failed page leaves the contents unknown, and unknown is treated like full: nothing is sent
    // before the question is answered.
    EXPECT_EQ(shop.requests(deletePath).count(), 0);
    tap("CANCEL");
    shop.recover();

    changeWishes([](DemoWishes& wishes) { wishes.addGroup("Empty"); });
    // The demo shop has groups 0 and 1, so the added one gets id 2. Its page comes back empty,
    // hence no DELETE tap.
    askToDelete("2");
    EXPECT_EQ(shop.requests(deletePath).last().param("group_id"), "2");
    EXPECT_EQ(app.top()->className(), "HomeViewController");

    // The reply comes when the customer has left.
    WishHandler::addProdId("1014");
    shop.hold(deletePath);
    askToDelete("1");
    tap("DELETE");
    // The screen goes while the request is held. 1014 stays wished until the shop has agreed, and
    // the late answer must still take it off the device without the screen.
    ctx()->rootNavController->pop(false);
    EXPECT_TRUE(WishHandler::isProdInWish("1014"));
    shop.release(deletePath);
    app.settle();
    EXPECT_FALSE(WishHandler::isProdInWish("1014"));
}

TEST_F(WishScreens, TheEditBarHasRoomForItsWords) {
    for (const QString language : {"en-GB", "de-DE", "ar-AR"}) {
        // The language is a stored setting, so each one needs a restart. Arabic brings in a script
        // that runs from right to left.
        app.restart({.userDefaults = {{UserKey::language, language}}});
        app.open<MyWishlistViewController>();
        clock.advance(1);
        app.keepPicture("wishlist-" + language);
        openGroup("0");
        clock.advance(1);
        app.keepPicture("wish-group-" + language);
        tap("EDIT");
        select("1010");
        app.keepPicture("wish-group-edit-" + language);
        for (const char* key : {"MOVE", "REMOVE", "MORE"}) EXPECT_FALSE(app.find<Label>(text(key))->isCutOff()) << key;
    }
}

}  // namespace
