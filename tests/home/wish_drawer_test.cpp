/*
 * Checks the drawer on the right with its two tabs, the wishlist and the history of viewed
 * products. A test starts the app, often logs in, arranges the demo shop's wishes or a failure,
 * opens the drawer and then acts by taps or notifications. The helpers move the clock on after an
 * action, so that animations and replies are over before the next check. Replies are held where a
 * change has to happen while they are on their way. The list's replies also teach the handler
 * behind the hearts, so several tests look at both.
 */
#include "analytics/recommend_tracker.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/net/kq_cloud.h"
#include "app/store/cache_handler.h"
#include "demo/records/customers.h"
#include "home/wishes/drawer_product_list.h"
#include "home/wishes/wish_handler.h"
#include "platform/core/journal.h"
#include "platform/core/notifications.h"
#include "platform/device/device.h"
#include "platform/json/record.h"
#include "product/page/prod_detail_new_view_controller.h"
#include "routing/route_handler.h"
#include "tests/support/heard.h"
#include "tests/support/logged_events.h"
#include "tests/support/shopper_test.h"
#include "toolkit/controls/refresh_control.h"
#include "toolkit/screens/rotation.h"
#include "toolkit/text/label.h"
#include "ui/drawer/drawer_controller.h"
#include "user/currency/currency_change.h"
#include "user/kq_user.h"
#include "user/user_handler.h"

namespace {

constexpr auto listPath = "/index.php?com=customer&t=wishlist";
constexpr auto groupsPath = "/index.php?com=customer&t=wishGroup";
constexpr auto removeGroupPath = "/index.php?com=customer&t=removeWishGroup";
constexpr auto emptyWishes = "Tap the heart on a product to save it here.";

using Ids = QList<int>;

Json product(int id, const QString& name = "Lamp") {
    return {{"products_id", QString::number(id)}, {"products_name", name}, {"format_final_price", "US$1.00"}};
}

// From `first` down to `last`.
Ids descending(int first, int last) {
    // Both ends are included: from 1003 to 1001 gives three ids. The wishlist and the history put
    // the newest first, hence the falling order.
    Ids ids;
    for (int id = first; id >= last; --id) ids.append(id);
    return ids;
}

class WishDrawer : public ShopperTest {
protected:
    void TearDown() override {
        // Checked after every test of this class, so a change that did not match the rows fails
        // the test even if the list ended up looking right.
        EXPECT_EQ(Journal::calls("list"), QStringList()) << "changes that did not fit the rows";
        AppTest::TearDown();
    }

    void startLoggedIn(const StartOptions& options = {}) {
        app.restart(options);
        logIn();
    }
    void wishUpTo(int lastId) {
        changeWishes([&](DemoWishes& wishes) {
            // Whatever the demo customer had saved is thrown away first. The highest id is added
            // last and is therefore listed first.
            wishes = {};
            for (int id = 1001; id <= lastId; ++id) wishes.add(QString::number(id));
        });
    }

    static Ref<DrawerController> drawer() { return IContext::getCtx()->rootViewController->drawerController(); }
    void open() {
        RouteHandler::openWishListRight();
        clock.advance(1);
    }
    void close() {
        drawer()->closeDrawerAnimated(true);
        clock.advance(1);
    }
    void tap(const Target& what) {
        app.tap(what);
        clock.advance(1);
    }
    template <class Carried>
    void post(const Notification<Carried>& notification, const Payload& payload = {}) {
        Notifications::post(notification.name, payload);
        clock.advance(1);
    }

    Ref<DrawerProductList> list(const QString& name = "WishList") { return app.find<DrawerProductList>(name); }
    Ids listed(const QString& name = "WishList") {
        Ids ids;
        for (const Json& row : list(name)->products()) ids.append(row.intValueForKey("products_id"));
        // The rows on screen must agree in number with the data behind them, so each use of this
        // helper checks that too.
        EXPECT_EQ(list(name)->count(), ids.size());
        return ids;
    }
    // Covers the three signs of loading: the first page, a pull at the top and a further page at
    // the end. The drawer has to be showing the list, as both controls are looked up in it.
    bool isWaiting() {
        return app.find("PageLoading") || app.find<RefreshControl>("PullToRefresh")->isLoading() ||
               app.find<RefreshControl>("EndlessScroll")->isLoading();
    }
    void view(int id) {
        RecommendTracker::sharedInstance()->addVisHistoryGCD(product(id));
        clock.advance(1);
    }
};

TEST_F(WishDrawer, TheListIsAskedForOnceAndComesAlsoWhileTheDrawerIsClosed) {
    startLoggedIn();
    shop.hold(listPath);
    open();
    EXPECT_TRUE(app.find("PageLoading"));
    // While the first reply is outstanding nobody knows whether the list is empty, so the text for
    // an empty one must not show.
    EXPECT_FALSE(app.sees(emptyWishes));
    close();
    // The reply reaches a closed drawer and has to be kept: opening it again shows the rows
    // without a second request.
    shop.release(listPath);
    app.settle();
    open();
    EXPECT_FALSE(isWaiting());
    EXPECT_EQ(listed(), Ids({1015, 1010, 1002, 1014, 1012}));
    ASSERT_EQ(shop.requests(listPath).count(), 1);
    EXPECT_EQ(shop.requests(listPath).last().param("device_id"), IContext::getCtx()->user->deviceId);

    RouteHandler::openLiveChatView("");
    // Tapped through the app and not through the helper, which would let a second pass and hide
    // that the drawer is still open at first.
    app.tap(list()->cellAt(1));
    EXPECT_EQ(drawer()->openSide(), DrawerSide::Right);
    clock.advance(1);
    EXPECT_EQ(drawer()->openSide(), DrawerSide::None);
    ASSERT_TRUE(app.top<ProdDetailNewViewController>());
    EXPECT_EQ(app.top<ProdDetailNewViewController>()->getProdId(), "1010");
    app.tap("DetailBackPrevBtn");
}

TEST_F(WishDrawer, AVisitIsAnnouncedAndItsStepsAreCounted) {
    startLoggedIn();
    // The new group comes after "New flat", so its trash button is number 2.
    changeWishes([](DemoWishes& wishes) { wishes.addGroup("Empty"); });
    const auto heard = make<Heard>(QStringList{Notify::rightWishShowed.name});
    open();
    for (const char* step : {"WishListMode", "WishListMode", "WishTitleBar", "New flat", "WishTitleBar", "- Edit"})
        tap(step);
    // The first attempt fails and must not be counted: Delete_Group appears once below although
    // the button is tapped twice.
    shop.fail(removeGroupPath, 503);
    tap("WishGroupTrash2");
    shop.recover();
    tap("WishGroupTrash2");
    tap("HistoryTab");
    close();

    EXPECT_EQ(loggedEvents("My_WishList"),
              QStringList({"My_WishList", "My_WishList List_Mode_To_Row", "My_WishList List_Mode_To_Card",
                           "My_WishList Change_Group", "My_WishList Delete_Group"}));
    EXPECT_EQ(loggedEvents("History"), QStringList{"History"});
    ASSERT_EQ(heard->payloads.size(), 2);
    // The payload is 1 when the drawer opens and 0 when it closes.
    EXPECT_EQ(heard->payloads[0].json(), "1");
    EXPECT_EQ(heard->payloads[1].json(), "0");
}

TEST_F(WishDrawer, TheHistoryIconTurnsForEachProductThatGoesThere) {
    startLoggedIn();
    open();
    const auto turnsAfterRemoving = [this](const Json& removed) {
        const QByteArray resting = app.find("HistoryTab")->picture(1).png();
        // Posted directly, since the helper would wait a second and miss the turn. The picture is
        // taken 0.15 into it and compared with the one at rest.
        Notifications::post(Notify::wishProductRemoved, ProductOrId(removed));
        clock.advance(0.15);
        const bool isTurned = app.find("HistoryTab")->picture(1).png() != resting;
        // The icon has to come to rest again, or the next call would take a turning icon for the
        // resting one.
        clock.advance(1);
        return isTurned;
    };
    EXPECT_TRUE(turnsAfterRemoving(product(1015)));
    EXPECT_TRUE(turnsAfterRemoving(product(1010)));
    // A bare id holds no product that could be put into the history, so the icon does not turn.
    EXPECT_FALSE(turnsAfterRemoving("1002"));
}

TEST_F(WishDrawer, TheHeartsLearnOfWishesMadeElsewhere) {
    startLoggedIn();
    open();
    EXPECT_EQ(WishHandler::wishlistIds(), QSet<QString>({"1015", "1010", "1002", "1014", "1012"}));

    // Twelve wishes are more than a page of ten, so 1001 and 1002 are not on the first page. The
    // hearts learn of them only from the later reading of all ids.
    wishUpTo(1012);
    post(Notify::languageChange);
    close();
    open();
    EXPECT_FALSE(WishHandler::isProdInWish("1001")) << "a full page is not the whole list";
    clock.advance(10);
    EXPECT_EQ(WishHandler::wishlistIds().size(), 12);
}

TEST_F(WishDrawer, AnOpenOneIsReadAnewAfterALateChangeOfLanguageOrCurrency) {
    startLoggedIn();
    open();
    const Ids before = listed();
    const int asked = shop.requests(listPath).count();
    // The two notifications follow each other without a wait and must lead to one request between
    // them, not two.
    Notifications::post(Notify::languageChange);
    post(Notify::reloadIndex);
    EXPECT_EQ(listed(), before);
    EXPECT_EQ(shop.requests(listPath).count(), asked + 1);
}

TEST_F(WishDrawer, TheHeartsLearnAlsoWhenARemovalOvertakesTheFirstLoad) {
    startLoggedIn();
    shop.hold(listPath);
    open();
    // The removed product is not in the list at all. Its removal must still not keep the hearts
    // from learning the ids in the reply that follows.
    post(Notify::wishProductRemoved, "1099");
    shop.release(listPath);
    app.settle();
    EXPECT_FALSE(isWaiting());
    EXPECT_TRUE(WishHandler::isProdInWish("1015"));
}

TEST_F(WishDrawer, FailedPagesLoseNothingAndRepeatedProductsAreListedOnce) {
    startLoggedIn();
    wishUpTo(1025);
    open();
    shop.fail(listPath, 503);
    app.scrollToEnd("WishList");
    EXPECT_FALSE(isWaiting());
    shop.recover();
    // The new wish moves everything at the shop down by one. The second page then runs from 1016
    // to 1007, and 1016, which ended the first page, must not be listed twice.
    changeWishes([](DemoWishes& wishes) { wishes.add("1030"); });
    app.scrollToEnd("WishList");
    EXPECT_EQ(listed(), descending(1025, 1007));

    shop.reply(listPath, {{"code", "01"}, {"result", "Closed for stocktaking"}});
    // A refused refresh keeps the rows and the place reached: the next scroll goes on with 1006 to
    // 1001.
    app.pull("WishList");
    EXPECT_TRUE(app.sees("Closed for stocktaking"));
    EXPECT_FALSE(isWaiting());
    shop.recover();
    app.scrollToEnd("WishList");
    EXPECT_EQ(listed(), descending(1025, 1001));

    // A refresh that succeeds starts over with the first page alone, which is 1030 and the nine
    // after it.
    app.pull("WishList");
    EXPECT_EQ(listed(), Ids{1030} + descending(1025, 1017));
}

TEST_F(WishDrawer, AFailedFirstPageIsNoEmptyList) {
    app.start();
    shop.fail(listPath, 503);
    open();
    // A failure says nothing about the wishes, so the text for an empty list waits until a reload
    // has really found none.
    EXPECT_FALSE(app.sees(emptyWishes));
    shop.recover();
    tap("Reload");
    EXPECT_TRUE(app.sees(emptyWishes));
}

TEST_F(WishDrawer, ChangesMadeWhileAPageIsOnItsWayOutliveItsReply) {
    startLoggedIn();
    shop.hold(listPath);
    open();
    // The held reply lists 1015, 1010, 1002, 1014 and 1012 and knows nothing of these three
    // changes. 1002 moves to the front, 1040 goes before it, and 1010 must not come back with the
    // reply.
    post(Notify::wishProductAdded, product(1002));
    post(Notify::wishProductAdded, product(1040));
    post(Notify::wishProductRemoved, "1010");
    shop.release(listPath);
    app.settle();
    EXPECT_EQ(listed(), Ids({1040, 1002, 1015, 1014, 1012}));
    EXPECT_FALSE(WishHandler::isProdInWish("1010"));
}

TEST_F(WishDrawer, NothingOfTheLastCustomerStaysAfterALogout) {
    startLoggedIn();
    open();
    tap("WishTitleBar");
    shop.hold(listPath);
    // The group's products are still on their way when the customer logs out, so this reply
    // arrives for somebody who is gone.
    tap("New flat");
    post(Notify::userLogout);
    shop.release(listPath);
    post(Notify::wishProductAdded, product(1040));
    EXPECT_EQ(listed(), Ids());
    EXPECT_FALSE(isWaiting());
    EXPECT_TRUE(app.sees("My Wishlist"));

    close();
    open();
    // The three are the first opening, the chosen group and the opening after the logout, which
    // asks for all groups again.
    EXPECT_EQ(shop.requests(listPath).count(), 3);
    EXPECT_EQ(shop.requests(listPath).last().param("group_id"), "all");

    post(Notify::userLoginedByUserClick);
    EXPECT_EQ(listed(), Ids());
    // The first request came from the tap on the title, the second from the login alone, without
    // the groups being opened.
    EXPECT_EQ(shop.requests(groupsPath).count(), 2) << "a login makes the shop join the device's wishes";
}

TEST_F(WishDrawer, AnAddedProductGoesFirstWithoutItsBracketedWord) {
    app.start();
    open();
    EXPECT_TRUE(app.sees(emptyWishes));
    tap("WishListMode");
    // Only a bracketed word at the very start is dropped, with the spaces after it. It stays if
    // nothing else would be left, if the bracket is never closed, or if it stands further on.
    const QList<std::pair<QString, QString>> names{
        {"(EU)  Kettle", "Kettle"}, {"(New)", "(New)"}, {"(Open end", "(Open end"}, {"Mug (red) 2", "Mug (red) 2"}};
    for (int id = 0; const auto& [sent, shown] : names) {
        post(Notify::wishProductAdded, product(++id, sent));
        EXPECT_TRUE(app.sees(shown));
    }
    EXPECT_FALSE(app.sees(emptyWishes));
    // Product 2 is listed already and moves to the front instead of appearing twice. The bare id 7
    // has no product to show and changes nothing.
    post(Notify::wishProductAdded, product(2));
    post(Notify::wishProductAdded, "7");
    EXPECT_EQ(listed(), Ids({2, 4, 3, 1}));

    post(Notify::wishAddPriceAlert, product(3));
    // Product 3 is at index 2 of 2, 4, 3, 1. The alert changes its row where it stands, without
    // moving it.
    EXPECT_EQ(list()->products().at(2)["price_alert"], 1);
    post(Notify::wishRemovePriceAlert, product(3));
    EXPECT_EQ(list()->products().at(2)["price_alert"], 0);
}

TEST_F(WishDrawer, AHeartSwitchedOffMovesItsProductToTheHistoryAndAnEmptiedListIsReadAgain) {
    startLoggedIn({.userDefaults = {{"right.wish.list.mode", "1"}}});
    wishUpTo(1002);
    open();
    tap("WishRowHeart");
    EXPECT_EQ(drawer()->openSide(), DrawerSide::Right);
    EXPECT_EQ(listed(), Ids{1001});
    // The shop's wishes are replaced without telling the app, so their appearance proves that the
    // list was read again once its last row had gone.
    wishUpTo(1003);
    post(Notify::wishProductRemoved, "1001");
    EXPECT_EQ(listed(), descending(1003, 1001));
    tap("HistoryTab");
    // Product 1002 was removed by its heart and went into the history; 1001 was removed by a bare
    // id and did not.
    EXPECT_EQ(listed("HistoryList"), Ids{1002});
}

TEST_F(WishDrawer, ACustomerWhoClearsALongListMissesNoneOfTheRest) {
    startLoggedIn({.userDefaults = {{"right.wish.list.mode", "1"}}});
    wishUpTo(1012);
    open();
    // Ten of the twelve are loaded, and two of those go. The shop's second page of ten would now
    // be empty, so asking for it simply by number would miss 1002 and 1001.
    for (int count = 0; count < 2; ++count) tap("WishRowHeart");
    app.scrollToEnd("WishList");
    EXPECT_EQ(listed(), descending(1010, 1001));
    EXPECT_TRUE(WishHandler::isProdInWish("1001"));
}

TEST_F(WishDrawer, EveryLookShowsTheRangeOfPricesOrElseTheFinalOne) {
    app.start();
    open();
    // The first product has no range, so its final price shows and not its higher one. The second
    // has a range, which takes the place of its final price.
    const QList<Json> products{product(1).set("format_products_price", "US$9.00"),
                               product(2).set("format_final_price", "US$4.00").set("format_range_price", "US$2 ~ 3")};
    for (const Json& each : products) post(Notify::wishProductAdded, each);
    const auto expectPrices = [this] {
        EXPECT_TRUE(app.sees("US$1.00") && app.sees("US$2 ~ 3"));
        EXPECT_FALSE(app.sees("US$9.00") || app.sees("US$4.00"));
    };
    expectPrices();
    tap("WishListMode");
    expectPrices();
    // The whole products are sent with the removal, so that the history has their prices to show.
    for (const Json& each : products) post(Notify::wishProductRemoved, ProductOrId(each));
    tap("HistoryTab");
    expectPrices();
}

TEST_F(WishDrawer, ItemsAreSizedFromThePicturesProportions) {
    app.start();
    using Look = DrawerProductCell::Look;
    // A picture of 300 by 400 on a card 122 wide is 122 * 400 / 300 = 162.7 high, rounded to 163,
    // plus 30 for the text. The row scales those 163 to a width of 60 and adds 20.
    const struct {
        Json width, height;
        double card, row;
    } cases[] = {{300, 400, 163 + 30, 60.0 * 163 / 122 + 20},
                 {{}, {}, 122 + 30, 80},
                 {Json::null(), 400, 122 + 30, 80},
                 {"300", 0, 122 + 30, 80},
                 {1, 2147483647, 122 + 30, 80},
                 {5000, 1, 30, 80}};
    for (const auto& expected : cases) {
        const auto item = make<Record>(Json{{"image_width", expected.width}, {"image_height", expected.height}});
        SCOPED_TRACE(item->json.serialize().toStdString());
        EXPECT_EQ(DrawerProductCell::sizeFor(Look::WishCard, *item), QSizeF(122, expected.card));
        EXPECT_EQ(DrawerProductCell::sizeFor(Look::HistoryRow, *item), QSizeF(260, expected.row));
    }
}

TEST_F(WishDrawer, AChosenGroupShowsItsOwnProductsOnly) {
    startLoggedIn();
    open();
    tap("WishTitleBar");
    tap("New flat");
    EXPECT_EQ(listed(), Ids({1014, 1012}));
    tap("WishTitleBar");
    // Opening the groups a second time uses those already loaded.
    EXPECT_EQ(shop.requests(groupsPath).count(), 1);
    EXPECT_EQ(app.find<Label>("All")->color(), QColor(Qt::black));
    tap("WishGroupsMask");
    EXPECT_FALSE(app.sees("All"));

    // Product 7 belongs to no group and is left out, while 8 belongs to the chosen one and goes
    // first.
    post(Notify::wishProductAdded, product(7).set("wish_group_id", 0));
    post(Notify::wishProductAdded, product(8).set("wish_group_id", 1));
    EXPECT_EQ(listed(), Ids({8, 1014, 1012}));

    tap("WishTitleBar");
    // The added wishes make the loaded groups out of date, so this opening asks for them again.
    EXPECT_EQ(shop.requests(groupsPath).count(), 2);
    shop.fail(listPath, 503);
    tap("All");
    EXPECT_EQ(listed(), Ids()) << "the group's products would stand under the wrong title";
    tap("WishTitleBar");
    // The choice of "All" holds although its list failed to load, as the colour of the chosen
    // entry shows.
    EXPECT_EQ(app.find<Label>("All")->color(), QColor("#0e81ff"));
}

TEST_F(WishDrawer, WhatAHeartSavesShowsWhicheverGroupWasChosen) {
    startLoggedIn();
    open();
    tap("WishTitleBar");
    tap("New flat");
    close();
    changeWishes([](DemoWishes& wishes) { wishes.add("1020"); });
    // The product is saved outside the chosen group. The drawer goes back to all wishes, since the
    // new one would otherwise be missing from what the customer sees.
    post(Notify::wishProductAdded, product(1020));
    open();
    EXPECT_EQ(listed(), Ids({1020, 1015, 1010, 1002, 1014, 1012}));
    EXPECT_TRUE(app.sees("My Wishlist"));
}

TEST_F(WishDrawer, TheGroupsAreAskedForAgainAfterAFailureAndALateReplyOpensNothing) {
    startLoggedIn();
    open();
    shop.fail(groupsPath, 503);
    tap("WishTitleBar");
    EXPECT_FALSE(app.sees("Loading…"));
    shop.recover();
    shop.hold(groupsPath);
    tap("WishTitleBar");
    EXPECT_TRUE(app.sees("Loading…"));
    // This tap closes the groups while they are loading. The late reply is kept for the next tap
    // but must not open them again.
    tap("WishTitleBar");
    shop.release(groupsPath);
    clock.advance(1);
    EXPECT_FALSE(app.sees("New flat"));
    tap("WishTitleBar");
    EXPECT_TRUE(app.sees("New flat"));
}

TEST_F(WishDrawer, RemovingAGroupAsksFirstUnlessItIsEmpty) {
    startLoggedIn();
    changeWishes([](DemoWishes& wishes) { wishes.addGroup("Tom & Ann"); });
    open();
    tap("WishTitleBar");
    tap("New flat");
    tap("WishTitleBar");
    tap("- Edit");
    // The entry for all wishes has number 0 and cannot be removed.
    EXPECT_FALSE(app.find("WishGroupTrash0"));
    EXPECT_TRUE(app.sees("Tom & Ann"));
    // An empty group loses no wishes and goes without a question. The list of the chosen group
    // stays as it was.
    tap("WishGroupTrash2");
    EXPECT_FALSE(app.sees("Tom & Ann"));
    EXPECT_EQ(listed(), Ids({1014, 1012}));

    tap("WishGroupTrash1");
    tap("Cancel");
    // The one request is that of the empty group; cancelling has sent none.
    EXPECT_EQ(shop.requests(removeGroupPath).count(), 1);
    shop.reply(removeGroupPath, {{"code", "01"}, {"result", "Not today"}});
    tap("WishGroupTrash1");
    tap("Remove");
    EXPECT_TRUE(app.sees("Not today"));
    // An answer that is not an object counts as a refusal too, so the group and its products stay.
    shop.replyText(removeGroupPath, "[]");
    tap("WishGroupTrash1");
    tap("Remove");
    EXPECT_TRUE(WishHandler::isProdInWish("1014"));
    EXPECT_EQ(listed(), Ids({1014, 1012}));

    shop.recover();
    tap("WishGroupTrash1");
    tap("Remove");
    EXPECT_FALSE(app.sees("New flat"));
    EXPECT_TRUE(app.sees("All"));
    // With the chosen group gone the list falls back to all wishes. The group's own products went
    // with it, and their hearts are off as well.
    EXPECT_EQ(listed(), Ids({1015, 1010, 1002}));
    EXPECT_FALSE(WishHandler::isProdInWish("1014"));
}

TEST_F(WishDrawer, AGroupThatWentThoughTheAnswerWasLostIsShownNoMore) {
    startLoggedIn();
    open();
    tap("WishTitleBar");
    tap("New flat");
    tap("WishTitleBar");
    tap("- Edit");
    // The shop carries the removal out but its answer is lost, and the dropped groups keep the app
    // from finding out at once. It can only say so and look again later.
    shop.cutShort(removeGroupPath);
    shop.drop(groupsPath);
    tap("WishGroupTrash1");
    tap("Remove");
    EXPECT_TRUE(app.sees(KQLanguage::get("MSG.ANSWER.LOST")));
    shop.recover();
    // Opening the groups asks the shop anew and finds the group gone, so the list returns to the
    // remaining wishes.
    tap("WishTitleBar");
    EXPECT_FALSE(app.sees("New flat"));
    EXPECT_EQ(listed(), Ids({1015, 1010, 1002}));
}

TEST_F(WishDrawer, ManyGroupsScrollAboveTheTabBar) {
    startLoggedIn();
    changeWishes([](DemoWishes& wishes) {
        for (int number = 1; number <= 20; ++number) wishes.addGroup(QString("Room %1").arg(number));
    });
    open();
    tap("WishTitleBar");
    // The groups end where the tab bar begins, so the last ones must be reached by scrolling and
    // not lie hidden beneath the bar.
    EXPECT_EQ(app.find("WishGroups")->absBottom(), app.find("WishTab")->absY());
    tap("Room 20");
    // "New flat" has the id 1, so the twenty rooms have 2 to 21.
    EXPECT_EQ(shop.requests(listPath).last().param("group_id"), "21");
}

TEST_F(WishDrawer, TheListModeAndTheLearntHintOutliveARestart) {
    const QString hint = QChar(0xf078);
    startLoggedIn();
    open();
    EXPECT_TRUE(app.sees(hint));
    EXPECT_FALSE(app.find("WishRowHeart"));
    tap("WishListMode");
    // Using the title often enough counts as having learnt what the hint tells, and it is gone
    // after the restart.
    for (int count = 0; count < 5; ++count) tap("WishTitleBar");
    startLoggedIn();
    open();
    EXPECT_FALSE(app.sees(hint));
    EXPECT_TRUE(app.find("WishRowHeart"));
}

TEST_F(WishDrawer, TheHistoryComesInPagesThatNewViewsDoNotRepeat) {
    app.start();
    for (int id = 1; id <= 45; ++id) view(id);
    // The stored text of product 1 is made unreadable. That row has to be skipped without stopping
    // the page it belongs to.
    IContext::getCtx()->cacheHandler->mainDBQueue.run(
        [](Sql& sql) { sql.exec("update history set json='{broken' where prodId=1"); });
    open();
    tap("HistoryTab");
    // A page of the history holds 20 products.
    EXPECT_EQ(listed("HistoryList"), descending(45, 26));
    // New views go to the top and would move the later pages, were these counted from the start.
    // Product 44 moves up instead of being listed twice, and 1 is missing because it cannot be
    // read.
    view(46);
    view(44);
    view(44);
    for (int scrolls = 0; scrolls < 3; ++scrolls) app.scrollToEnd("HistoryList");
    EXPECT_EQ(listed("HistoryList"), Ids({44, 46, 45}) + descending(43, 2));
}

TEST_F(WishDrawer, TheHistoryKnowsPricesInTheCurrencyOfTodayUnlessTheyAreOnlyWords) {
    app.start();
    // Product 1 has a price in numbers, so its 10 dollars can be shown as €9.20. The number of
    // product 2 is 0, which leaves only the finished text, and that cannot be converted.
    for (const Json& seen : {product(1).merge({{"final_price", 10}, {"products_price", 25}}),
                             product(2).merge({{"final_price", 0}, {"format_final_price", "US$7.00"}})})
        RecommendTracker::sharedInstance()->addVisHistorySync(seen);
    changeCurrencyLocally("EUR");
    open();
    tap("HistoryTab");
    EXPECT_TRUE(app.sees("€9.20"));
    EXPECT_TRUE(app.sees("US$7.00"));
}

TEST_F(WishDrawer, TheHistoryIsClearedOnlyAfterTheCustomerAgrees) {
    app.start();
    view(1);
    open();
    tap("HistoryTab");
    tap("HistoryClear");
    tap("Cancel");
    // Reading the list again shows that the product is still stored and not merely left on the
    // screen.
    app.pull("HistoryList");
    EXPECT_EQ(listed("HistoryList"), Ids{1});
    tap("HistoryClear");
    tap("OK");
    EXPECT_EQ(listed("HistoryList"), Ids());
    EXPECT_TRUE(app.sees(KQLanguage::get("NO.DATA")));
    // A view made while the empty history is open has to replace the text with a row.
    view(2);
    EXPECT_FALSE(app.sees(KQLanguage::get("NO.DATA")));
    EXPECT_EQ(listed("HistoryList"), Ids{2});
}

TEST_F(WishDrawer, ATurnedPadKeepsTheWishesAndShowsTheirTab) {
    startLoggedIn({.device = [](Device& device) {
        device.kind = Device::Kind::Pad;
        device.portraitSize = {768, 1024};
    }});
    view(1);
    open();
    tap("WishTitleBar");
    tap("HistoryTab");
    // Turning makes the screen 768 high. The groups close and the wishes come to the front,
    // although the history was showing.
    ASSERT_TRUE(turnDevice(true));
    clock.advance(1);
    app.keepPicture("wishes-pad");
    EXPECT_TRUE(app.sees("My Wishlist"));
    EXPECT_FALSE(app.sees("All"));
    EXPECT_EQ(listed().size(), 5);
    EXPECT_EQ(app.find("WishTab")->absBottom(), 768);
    EXPECT_EQ(list()->absBottom(), app.find("WishTab")->absY());
    tap("HistoryTab");
    EXPECT_EQ(listed("HistoryList"), Ids{1});
}

TEST_F(WishDrawer, TheLoadingRowAndTheEmptyHistoryFitInBothDirections) {
    for (const QString language : {"en-GB", "de-DE", "jp-JP", "ar-AR"}) {
        SCOPED_TRACE(qPrintable(language));
        app.restart({.userDefaults = {{"userlanguage", language}}});
        open();
        // Holding the groups keeps the loading row on screen long enough to be measured and
        // pictured.
        shop.hold(groupsPath);
        tap("WishTitleBar");
        app.keepPicture("wishes-loading-" + language);
        const auto loading = app.find<Label>(KQLanguage::get("LOADING"));
        EXPECT_FALSE(loading->isCutOff());
        // The label touches the left edge only in Arabic, where the row is mirrored.
        EXPECT_EQ(loading->x() == 0, language == "ar-AR");
        shop.release(groupsPath);
        tap("HistoryTab");
        app.keepPicture("history-empty-" + language);
        EXPECT_TRUE(app.sees(KQLanguage::get("NO.DATA")));
    }
}

TEST_F(WishDrawer, ALongGroupNameLeavesRoomForTheButtonsInBothDirections) {
    const QString longName = "Everything for the new flat by the harbour, when we move";
    // The group is made once, before the loop, and its id is handed on to the wish that is put
    // into it.
    changeWishes([&](DemoWishes& wishes) { wishes.add("1003", wishes.addGroup(longName)); });
    for (const QString language : {"en-GB", "de-DE", "jp-JP", "ar-AR"}) {
        SCOPED_TRACE(qPrintable(language));
        // The list mode and the learnt hint outlive a restart, so each round sets them back;
        // otherwise the taps of one language would change the pictures of the next.
        app.restart({.userDefaults = {{"userlanguage", language}, {"right.wish.list.mode", "0"}, {"WishArrow", "0"}}});
        const auto isApart = [&](const QString& button) {
            // Both frames are converted out of their own views first, as they could not be
            // compared otherwise.
            const auto name = app.find(longName), other = app.find(button);
            return !name->convert(name->bounds()).intersects(other->convert(other->bounds()));
        };
        open();
        app.keepPicture("wishes-0-" + language);
        logIn();
        close();
        // The login happened while the drawer was closed; this tells it to read the customer's
        // wishes.
        post(Notify::userLoginedByUserClick);
        open();
        app.keepPicture("wishes-1-" + language);
        tap("WishListMode");
        app.keepPicture("wishes-2-" + language);
        // The wishes are also entered as viewed products, so that the last picture shows a filled
        // history.
        for (const Json& row : list()->products()) RecommendTracker::sharedInstance()->addVisHistorySync(row);
        tap("WishTitleBar");
        tap("- " + KQLanguage::get("EDIT"));
        app.keepPicture("wishes-3-" + language);
        EXPECT_TRUE(isApart("WishGroupTrash2"));
        tap(longName);
        app.keepPicture("wishes-4-" + language);
        EXPECT_TRUE(isApart("WishListMode"));
        EXPECT_EQ(app.find("WishListMode")->x() == 0, language == "ar-AR");
        tap("HistoryTab");
        app.keepPicture("wishes-5-" + language);
        // The shop and the app both have to forget the customer, because the next language begins
        // with the picture of a guest.
        KQCloud::get("/index.php?com=login&t=logout");
        IContext::getCtx()->user->logout();
    }
}

}  // namespace
