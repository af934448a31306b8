/*
 * Checks the page of pre-orders, whose two tabs list alerts and bookings from separate shop
 * requests. Prepared pages stand in for the shop's own, and the tests follow which pages are asked
 * for, which prices appear and what the buttons of an entry send. The bookings are not requested
 * until their tab is tapped.
 */
#include "orders/preorders/my_preorders_view_controller.h"
#include "tests/orders/orders_test.h"

using testing::ElementsAre;

namespace {

class Preorders : public OrdersTest {
protected:
    const QString alerts = customer("showAlerts"), books = customer("showBooks");

    static Json entry(const QString& id, const QString& name, int canBuy) {
        // The two prices differ in their sign, so a test sees which one a tab shows: alerts show
        // "$1034", bookings "€1008".
        return {{"productInfo", Json{{"products_id", id}, {"products_name", name}, {"format_final_price", "$" + id}}},
                {"order_price", "€" + id},
                {"canBuyStatus", canBuy}};
    }
    void open() {
        shop.reply(alerts + "&page=1", success(Json::list({entry("1034", "Soon", 0), entry("1002", "Ready", 1)})));
        start();
        app.open<MyPreordersViewController>();
    }
    void tapIn(const QString& name, const QString& button) {
        // Entries share their button captions, so the search stays among the views beside the
        // name. If none has the caption, nothing is tapped.
        for (const Ref<View>& view : app.find(name)->superview()->subviews())
            if (view->shownText() == button) tap(view);
    }
};

TEST_F(Preorders, APageOfVanishedProductsIsPassedAndAnEmptyOneAskedAgain) {
    shop.reply(books + "&page=1", success(Json::list({Json{{"productInfo", Json::null()}}})));
    shop.reply(books + "&page=2", success(Json::list({entry("1008", "Booked", 0)})));
    open();
    EXPECT_THAT(app.texts().filter(QRegularExpression("^[$€]")), ElementsAre("$1034", "$1002"));
    EXPECT_THAT(pagesAsked(books), ElementsAre());

    tap(app.find("PreorderTabs")->subviews().last());
    EXPECT_THAT(app.texts().filter(QRegularExpression("^[$€]")), ElementsAre("€1008"));
    app.scrollToEnd("showBooks");
    app.scrollToEnd("showBooks");
    // Page 1 holds only a vanished product, so page 2 follows without a scroll. Page 3 brings
    // nothing, and the next scroll asks for it again instead of going on to 4.
    EXPECT_THAT(pagesAsked(books), ElementsAre("1", "2", "3", "3"));
    tap("Booked");
    EXPECT_EQ(screenName(), "ProdDetailNewViewController");
}

TEST_F(Preorders, AShopThatAnswersEveryPageAlikeIsNotAskedForEver) {
    shop.reply(books, success(Json::list({Json{{"productInfo", Json::null()}}})));
    open();
    tap(app.find("PreorderTabs")->subviews().last());
    // With nothing to show on any page, the search for a filled one ends at page 10.
    EXPECT_EQ(pagesAsked(books).last(), "10");
}

TEST_F(Preorders, OnlyWhatIsOnSaleCanBeBought) {
    open();
    const QString details = "/cdn.html?com=detail&t=getDetailCDN";
    tapIn("Soon", "Buy now");
    EXPECT_EQ(shop.requests(details).count(), 0);
    tapIn("Ready", "Buy now");
    clock.advance(1);
    EXPECT_EQ(shop.requests(details).last().param("pid"), "1002");
    EXPECT_TRUE(app.seesPart("Size"));
}

TEST_F(Preorders, ARemovedAlertIsGoneAlsoWhenTheListCannotBeHadAgain) {
    open();
    tapIn("Ready", "Remove");
    tap("Remove");
    EXPECT_TRUE(app.sees("There is no such alert.") && app.sees("Ready"));

    clock.advance(4);
    shop.recover();
    shop.fail(alerts, 503);
    tapIn("Soon", "Remove");
    tap("Remove");
    EXPECT_EQ(shop.requests(customer("delPreSell")).last().param("pid"), "1034");
    // The opening and one reload. The reload fails, so the rows must be corrected without its
    // answer.
    EXPECT_THAT(pagesAsked(alerts), ElementsAre("1", "1"));
    EXPECT_TRUE(app.find("Ready"));
    EXPECT_FALSE(app.find("Soon"));
}

}  // namespace
