/*
 * Checks the account's three paged lists, of messages, coupons and gift cards, mostly with answers
 * written out in the tests. They look at which page is asked for, what a refusal or failure leaves
 * on the screen, and that rows of one tab do not get into another. Replies stay in force until
 * they are replaced or the shop recovers, so each has to be set before the step that asks for it.
 */
#include "account/wallet/my_gift_cards_view_controller.h"
#include "platform/device/pasteboard.h"
#include "tests/account/centre/account_test.h"
#include "tests/support/logged_events.h"

namespace {

using Lists = AccountTest;

Json notice(const char* id, const char* time, const char* title = "News") {
    return {{"id", id}, {"time", time}, {"title", title}, {"content", QString("Notice ") + id}};
}

// The shop sends messages as a list of lists. Each inner list is one group, shown under a single
// time.
Json groups(std::initializer_list<Json> lists) {
    return success(Json::list(lists));
}

TEST_F(Lists, TheLastNoticeTakesItsGroupAndTheBarFollowsTheRows) {
    startAsMia();
    const QString list = customer("getMessageList"), bar = text("LABEL.NOTIFY.REMOVE.ALL");
    shop.reply(list,
               groups({Json::list({notice("1", "Noon"), notice("2", "Monday")}), Json::list({notice("3", "Sunday")})}));
    open("MessageNotifyViewController");
    EXPECT_EQ(shop.requests(list).last().method, "POST");
    // A group bears the time of its last message, here "Monday" from the second and not "Noon"
    // from the first.
    EXPECT_TRUE(app.sees("Monday") && !app.sees("Noon"));
    tap("MessageTipClose");
    shop.reply(customer("deleteMessage"), refusal("Kept"));
    swipeAway("Notice 3");
    EXPECT_TRUE(app.sees("Kept"));
    // The row goes although the shop has refused to delete it, and since it was the only one of
    // its group, the time above it goes too.
    EXPECT_FALSE(app.sees("Notice 3") || app.sees("Sunday"));

    shop.reply(customer("deleteAllMessage"), refusal("Not all"));
    tap(bar);
    // The bar only asks. The request leaves after the OK, and a refusal of it, unlike that of a
    // single message, keeps all rows.
    EXPECT_EQ(shop.requests(customer("deleteAllMessage")).count(), 0);
    tap("OK");
    EXPECT_TRUE(app.sees("Not all") && app.sees("Notice 1"));
    shop.recover();
    tap(bar);
    tap("OK");
    EXPECT_TRUE(app.sees(text("NO.DATA")) && !app.sees(bar));

    shop.reply(list, refusal("Busy"));
    app.scrollToEnd("Messages");
    EXPECT_TRUE(app.sees("Busy"));
    shop.reply(list, groups({Json::list({notice("4", "Friday")})}));
    app.scrollToEnd("Messages");
    clock.advance(1);
    // The page that was refused before is asked for again: it is still 2, not 3. Further pages
    // come by GET, while the first was a POST.
    EXPECT_EQ(shop.requests(list).last().param("page"), "2");
    EXPECT_EQ(shop.requests(list).last().method, "GET");
    EXPECT_TRUE(app.sees("Notice 4") && app.sees(bar) && !app.sees(text("NO.DATA")));
}

TEST_F(Lists, TheTipWaitsForTheFirstNoticesAndOnlyAProductOpens) {
    startAsMia();
    shop.reply(customer("getMessageList"), success("none"));
    open("MessageNotifyViewController");
    // An answer without any list shows neither tip nor bar, and does not use up the tip, which
    // appears on the next visit.
    EXPECT_FALSE(app.find("MessageTipClose") || app.sees(text("LABEL.NOTIFY.REMOVE.ALL")));
    back();
    const Json product{{"products_id", "1001"}};
    shop.reply(customer("getMessageList"),
               groups({Json::list({notice("1", "Monday"), notice("2", "Monday", "New PRICE").set("product", product),
                                   notice("3", "Monday").set("product", product)})}));
    open("MessageNotifyViewController");
    EXPECT_TRUE(app.find("MessageTipClose"));
    tap("Notice 1");
    for (const char* row : {"Notice 2", "Notice 3"}) {
        tap(row);
        tap("DetailBackPrevBtn");
    }
    // The title decides the event: "New PRICE" counts as a price drop whatever its letters' case,
    // and "News" as back in stock. The first message has no product, so it opens and logs nothing.
    EXPECT_EQ(loggedEvents("Notifications"), (QStringList{"Notifications Price_Drop", "Notifications In_Stock"}));
    back();
    open("MessageNotifyViewController");
    // The tip comes once, even if it was not closed by hand.
    EXPECT_FALSE(app.find("MessageTipClose"));
}

TEST_F(Lists, CouponTabsKeepTheirOwnRowsAndAFailedOneOffersAnotherTry) {
    startAsMia();
    const QString list = customer("coupon");
    open("MyCouponViewController");
    EXPECT_FALSE(shop.requests(list).last().has("page"));
    EXPECT_EQ(shop.requests(list).last().param("sort"), "1");
    EXPECT_TRUE(rowOf("$3 OFF").contains("Orders over $15"));
    shop.reply(list + "&page=2", success(Json::list({Json{{"coupon_name", "Late"}}})));
    // The second page is held while she changes the tab. Its coupon "Late" belongs to the former
    // tab and may not turn up among the used ones.
    shop.hold(list + "&page=2");
    app.scrollToEnd("Tickets");
    tap(text("USED"));
    shop.recover();
    clock.advance(1);
    EXPECT_TRUE(app.sees("$2 OFF") && !app.sees("HELLO2") && !app.sees("Late"));
    EXPECT_EQ(app.texts().count(text("USED")), 2);
    app.keepPicture("coupons-used");

    shop.fail(list, 503);
    tap(text("EXPIRED"));
    // Filter 3 and page 1 joined as text: the new tab starts at its first page again.
    EXPECT_EQ(shop.requests(list).last().param("filter") + shop.requests(list).last().param("page"), "31");
    EXPECT_TRUE(app.sees(text("RELOAD")) && !app.sees("$2 OFF"));
    shop.reply(list, success(Json::list()));
    tap(text("UNUSED"));
    EXPECT_FALSE(app.sees(text("RELOAD")));
}

TEST_F(Lists, EverySecondTapCopiesACouponAndItsTagListsTheCategories) {
    startAsMia();
    shop.reply(customer("coupon"), success(Json::parse(R"([{"coupon_name": "Toys", "change_coupon_code": "TOY7",
        "cateInfos": [{"name": "Drones"}, {"name": "Robots"}]}])")));
    open("MyCouponViewController");
    app.keepPicture("coupons-tag");
    for (const char* copied : {"TOY7", "", "TOY7"}) {
        // Emptied before each tap, so an empty text afterwards means that this tap has copied
        // nothing. The second tap on a coupon only undoes the first.
        Pasteboard::setText("");
        tap("Toys");
        EXPECT_EQ(Pasteboard::text(), copied);
    }
    tap(text("MENU.CATE"));
    EXPECT_TRUE(app.sees(text("COUPON.LIMIT.CATES") + ":\nDrones\nRobots"));
}

TEST_F(Lists, OnlyAUsableGiftCardIsHandedBackWithItsCodeUnchanged) {
    startAsMia();
    // The mark of use comes once as the text "1" and once as the number 0, and both have to be
    // understood.
    shop.reply(customer("getGiftcards"), success(Json::parse(R"([
        {"card_code": "OLD", "gift_amount": "$10", "min_order_amount": "$15", "is_use": "1"},
        {"card_code": "AB\nCD", "gift_amount": "$20", "min_order_amount": "$35", "is_use": 0}])")));
    QStringList codes;
    const auto screen = MyGiftCardsViewController::withSelectMode();
    screen->onSelGiftCode = [&](const QString& code) { codes << code; };
    IContext::getCtx()->rootNavController->push(screen);
    tap("OLD");
    // A used card can be copied but not chosen, so the screen is still open for the next tap.
    EXPECT_EQ(Pasteboard::text(), "OLD");
    EXPECT_EQ(rowOf("ABCD"), (QStringList{"$20", "Orders over : $35", "ABCD"}));
    EXPECT_FALSE(app.sees(text("COPY")));
    tap("ABCD");
    // The line break is left out of the row, which shows "ABCD", but the caller gets the code
    // exactly as the shop sent it.
    EXPECT_EQ(codes, QStringList{"AB\nCD"});
    EXPECT_EQ(screenName(), "HomeViewController");

    open("MyGiftCardsViewController");
    tap(text("COPY"));
    EXPECT_TRUE(app.seesPart("Copied AB"));
    EXPECT_FALSE(shop.requests("customer", "getGiftcards").last().has("page"));
    app.scrollToEnd("Tickets");
    EXPECT_EQ(shop.requests("customer", "getGiftcards").last().param("page"), "2");
}

}  // namespace
