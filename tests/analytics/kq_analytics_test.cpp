/*
 * Drives the KQAnalytics functions and compares what the analytics services were told, as Journal
 * recorded it. The fixture builds on the tiny catalogue, makes the euro the customer's currency so
 * that euros and dollars can be told apart, and empties the Journal last, so that set-up calls
 * don't count. A test then reads the order of its calls with calls() or one argument of them with
 * told(). The Journal keeps growing within a test, so loops look at the last entry.
 */
#include "analytics/kq_analytics.h"

#include "analytics/recommend_tracker.h"
#include "analytics/utm_handler.h"
#include "tests/analytics/tiny_catalog.h"
#include "tests/support/test_kits.h"
#include "user/currency/currency_handler.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// The two prices differ so that an expectation shows which field was read: 9.5 is final_price and
// 10.25 is final_price_usd. Category 111 is in the tiny catalogue.
constexpr auto kite = R"({"products_id": 5, "products_model": "SKU5", "products_name": "Kite", "cate_id": "111",
                          "final_price": "9.5", "final_price_usd": 10.25})";

// Amounts and counts come both as numbers and as texts, and the products are spread over two
// groups. The third decimal makes rounding visible: 11.004 is reported as 11 and 12.004 as 12.
constexpr auto cart = R"({"unsigned_cart_amount": 11.004, "unsigned_cart_amount_usd": "12.004",
    "unsigned_ship_cost": 1.5, "used_points": "30", "cart_items": [
        {"products": [{"products_id": 5, "products_model": "SKU5", "cate_id": 111, "quantity": 3,
                       "total_price_usd": 7.8}]},
        {"products": [{"products_id": 6, "products_model": "SKU6", "quantity": "1", "total_price_usd": 4.2}]}]})";

class Analytics : public TinyCatalogTest {
protected:
    void SetUp() override {
        TinyCatalogTest::SetUp();
        CurrencyHandler::setCurrency({"EUR", "€"});
        Journal::clear();
    }

    static QStringList calls() {
        QStringList names;
        for (const Journal::Entry& entry : Journal::entries()) names.append(entry.service + "." + entry.call);
        return names;
    }

    // Of each such call, the value at that path of its arguments.
    static QList<Json> told(const QString& call, const QString& path) {
        QList<Json> values;
        // A call without this path still adds a value, which equals Json(), so positions in the
        // result match positions among the calls.
        for (const Json& arguments : TestKits::asked(call)) values.append(arguments.path(path));
        return values;
    }
};

// Seven calls leave five events: an empty second text and a null category produce none. Percent
// signs must come through as typed, which would fail if a text were used as a format string.
TEST_F(Analytics, EventTextsGoOutUnchangedAndALoneParameterBecomesTheLabel) {
    KQAnalytics::logEvent("50%@ off %s");
    KQAnalytics::logEvent("Home", "100%d");
    KQAnalytics::logEvent("Home", QString());
    // A single parameter gives its value as the label, here "7"; the two parameters of the next
    // call leave the label empty.
    KQAnalytics::logEvent("Order", Json{{"paymethod", 7}});
    KQAnalytics::logEvent("Sales", 2.5, {{"a", 1}, {"b", 2}});
    KQAnalytics::logSmartCateTap("Grid", nullptr);
    KQAnalytics::logSmartCateTap("Grid", SmartCateHandler::getSmartCateBySid(-2));

    const auto names = ElementsAre("50%@ off %s", "Home 100%d", "Order", "Sales", "Grid CATEID_2");
    EXPECT_THAT(told("facebook.logEvent", "name"), names);
    EXPECT_THAT(told("webAnalytics.event", "action"), names);
    EXPECT_THAT(told("webAnalytics.event", "label"), ElementsAre("", "", "7", "", ""));
    EXPECT_THAT(told("webAnalytics.event", "value"), ElementsAre(Json(), Json(), Json(), 2.5, Json()));
}

TEST_F(Analytics, EachServiceGetsTheIdOrTheSkuThatItKnows) {
    const Json product = Json::parse(kite);
    KQAnalytics::saveWishlist(product);
    KQAnalytics::addToCart(product);
    KQAnalytics::addViewedProd(product);

    // The first four entries belong to saveWishlist, the next four to addToCart and the last three
    // to addViewedProd, which doesn't collect the advertising id and tells the conversion service
    // instead of appAnalytics.
    EXPECT_THAT(calls(),
                ElementsAre("facebook.logEvent", "webAnalytics.collectAdvertisingId", "webAnalytics.productAction",
                            "appAnalytics.logEvent", "facebook.logEvent", "webAnalytics.collectAdvertisingId",
                            "webAnalytics.productAction", "appAnalytics.logEvent", "facebook.logEvent",
                            "webAnalytics.productAction", "conversion.remarketing"));
    EXPECT_THAT(told("facebook.logEvent", "parameters.fb_content_id"), ElementsAre("5", "5", "SKU5"));
    EXPECT_THAT(told("facebook.logEvent", "value"), ElementsAre(0, 9.5, 9.5));
    EXPECT_THAT(told("facebook.logEvent", "parameters.fb_currency"), ElementsAre("USD", "USD", "USD"));
    EXPECT_THAT(told("webAnalytics.productAction", "product.id"), ElementsAre("5", "5", "SKU5"));
    EXPECT_THAT(told("webAnalytics.productAction", "product.price"), ElementsAre(10.25, 9.5, 9.5));
    // The names and then the ids on the way from the top category 11 down to 111.
    EXPECT_EQ(told("webAnalytics.productAction", "product.category").value(0), "Toys>Kites [11.111]");
    EXPECT_THAT(told("appAnalytics.logEvent", "parameters.item_name"), ElementsAre("Kite", "SKU5"));
    EXPECT_THAT(told("appAnalytics.logEvent", "parameters.currency"), ElementsAre("USD", "USD"));
    EXPECT_THAT(told("conversion.remarketing", "parameters.product_id"), ElementsAre("SKU5"));
}

// 999 is no category of the tiny catalogue, the second product has no id and the third is empty.
// Not even the advertising id may be collected for them.
TEST_F(Analytics, AnIncompleteProductIsNotReportedAsWished) {
    KQAnalytics::saveWishlist(Json::parse(kite).set("cate_id", "999"));
    KQAnalytics::saveWishlist(Json::parse(kite).remove("products_id"));
    KQAnalytics::addToCart({});
    EXPECT_THAT(calls(), IsEmpty());
}

TEST_F(Analytics, APurchaseLeavesItsRecordsInOrderWithDollarsCalledDollars) {
    UtmHandler::saveSource("mail");
    KQAnalytics::shopcartPurchase(Json::parse(cart), "paypal", "71,72");

    // This block of four appears once per product, so twice for this cart, between the transaction
    // and the closing calls.
    const QStringList perItem = {"webAnalytics.item", "conversion.remarketing", "facebook.logEvent",
                                 "webAnalytics.event"};
    const QStringList opening = {"webAnalytics.collectAdvertisingId", "webAnalytics.transaction"};
    const QStringList closing = {"facebook.logPurchase", "conversion.conversion", "objectStore.save",
                                 "deepLink.actionDone", "appAnalytics.logEvent"};
    EXPECT_EQ(calls(), opening + perItem + perItem + closing);

    // The shipping is in dollars too: 1.5 scaled by 12.004 / 11.004 is about 1.636, in line with
    // the 1.64 expected.
    EXPECT_THAT(TestKits::asked("webAnalytics.transaction"), ElementsAre(Json::parse(R"({"id": "71,72",
        "affiliation": "iOS", "revenue": 12, "tax": 0, "shipping": 1.64, "currency": "USD"})")));
    EXPECT_THAT(told("webAnalytics.item", "product.id"), ElementsAre("SKU5", "SKU6"));
    EXPECT_THAT(told("webAnalytics.item", "quantity"), ElementsAre(3, 1));
    EXPECT_THAT(told("webAnalytics.item", "currency"), ElementsAre("USD", "USD"));
    // These are the totals of the cart rows with two decimals: 7.8 is for three pieces already and
    // is not multiplied by the quantity.
    EXPECT_THAT(told("conversion.remarketing", "parameters.value"), ElementsAre("7.80", "4.20"));
    EXPECT_THAT(told("conversion.remarketing", "parameters.currency"), ElementsAre("USD", "USD"));
    // fb_num_items counts the rows, 2, and not the 3 + 1 pieces; fb_content_type carries the
    // payment method.
    EXPECT_THAT(told("facebook.logPurchase", "parameters"), ElementsAre(Json::parse(R"({"fb_content_type": "paypal",
        "fb_num_items": 2, "fb_currency": "USD", "fb_content_id": "5,6", "ORDER_IDS": "71,72", "APP_LANG": "en-GB",
        "utm_source": "mail"})")));
    EXPECT_THAT(told("appAnalytics.logEvent", "parameters"), ElementsAre(Json{{"currency", "USD"}, {"value", 12}}));

    // Unlike the services above, the stored order keeps the customer's currency, EUR, and with it
    // the unconverted shipping of 1.5.
    const Json stored = told("objectStore.save", "fields").value(0);
    EXPECT_EQ(stored.keys().join(' '),
              "idfa deviceId utm_campaign utm_source utm_medium utm_content utm_design appversion orderIds prodIds "
              "currency totalShip totalCart items appLang coupon points paymethod deviceType json");
    EXPECT_EQ(stored["currency"], "EUR");
    EXPECT_EQ(stored["totalShip"], 1.5);
    EXPECT_EQ(stored["points"], 30);
    // The cart is stored as text; parsing it first keeps spacing out of the comparison.
    EXPECT_EQ(Json::parse(stored["json"].toText()), Json::parse(cart));
}

TEST_F(Analytics, TheSizeClassFollowsTheRoundedAmount) {
    // The amount is rounded to cents first and a limit belongs to the class below it: 1.004
    // becomes 1.00 and stays in _1, 10 is still _10, while 10.01 falls into _50.
    const std::pair<double, const char*> cases[] = {{0, "_1"},      {1.004, "_1"}, {10, "_10"},
                                                    {10.01, "_50"}, {100, "_100"}, {100.01, "_101"}};
    for (const auto& [amount, sizeClass] : cases) {
        KQAnalytics::shopcartPurchase({{"unsigned_cart_amount_usd", amount}}, "", "1");
        EXPECT_EQ(told("deepLink.actionDone", "name").last().toText(), QString("purchase") + sizeClass) << amount;
    }
}

TEST_F(Analytics, ACartIsReportedInTheCustomersCurrencyAndAnOrderPaidAgainInDollars) {
    // An order has a flat list of items with products_quantity, where a cart nests its products in
    // cart_items. It is reported with total_usd, 8.5 USD, and not with the formatted euro total;
    // the cart gives 11 EUR.
    const Json order = Json::parse(R"({"orders_id": 9, "total_usd": "8.5", "format_total": "€7.10", "items": [
        {"products_id": 5, "products_model": "SKU5", "products_quantity": "2", "final_price": 4}]})");
    KQAnalytics::shopcartInitiatedCheckout(Json::parse(cart), "card");
    KQAnalytics::shopcartInitiatedCheckout(order, "card");
    KQAnalytics::repayInitiatedCheckout(order, "card");
    EXPECT_THAT(told("facebook.logEvent", "parameters.fb_content_type"), ElementsAre("card", "card", "PayPal"));
    EXPECT_THAT(told("facebook.logEvent", "parameters.fb_content_id"), ElementsAre("5,6", "5", "5"));
    const Json ofCart{{"currency", "EUR"}, {"value", 11}}, ofOrder{{"currency", "USD"}, {"value", 8.5}};
    EXPECT_THAT(told("appAnalytics.logEvent", "parameters"), ElementsAre(ofCart, ofOrder, ofOrder));

    Journal::clear();
    KQAnalytics::repaySuccess(order, "card");
    // Paying an order again leaves out the advertising id, the stored order and the deep link
    // action of a first purchase.
    EXPECT_THAT(calls(), ElementsAre("webAnalytics.transaction", "webAnalytics.item", "conversion.remarketing",
                                     "facebook.logEvent", "webAnalytics.event", "facebook.logPurchase",
                                     "conversion.conversion", "appAnalytics.logEvent"));
    EXPECT_THAT(told("webAnalytics.transaction", "revenue"), ElementsAre(8.5));
    EXPECT_THAT(told("webAnalytics.transaction", "currency"), ElementsAre("USD"));
    EXPECT_THAT(told("webAnalytics.item", "product.price"), ElementsAre(4));
    EXPECT_THAT(told("webAnalytics.item", "quantity"), ElementsAre(2));
    // Here the SKU is told, where a cart purchase tells the products' ids, and the payment method
    // is left out.
    EXPECT_THAT(told("facebook.logPurchase", "parameters.fb_content_id"), ElementsAre("SKU5"));
    EXPECT_THAT(told("facebook.logPurchase", "parameters.fb_content_type"), ElementsAre(Json()));
}

TEST_F(Analytics, OnlyKnownSmartCategoriesBecomeUserProperties) {
    KQAnalytics::onEventEnterBackground();
    // The tiny catalogue has no category -9, so this count names no property; 33 lies under the
    // smart category -3 and does. The call before these two had nothing to report.
    RecommendTracker::sharedInstance()->increaseCateRanksCountSync("-9", TrackCampaign);
    RecommendTracker::sharedInstance()->increaseCateRanksCountSync("33", TrackView);
    KQAnalytics::onEventEnterBackground();
    EXPECT_THAT(told("appAnalytics.setUserProperty", "name"), ElementsAre("cate_second", "cate_second_num"));
    EXPECT_THAT(told("appAnalytics.setUserProperty", "value"), ElementsAre("Men's Fashion", "3"));
}

TEST_F(Analytics, TheCampaignSourceFallsBackToTheSiteThenTheApp) {
    // A utm_source in the address wins. Without one, a web address gives its host and a link of
    // the app's own scheme gives the calling app, both as "referrer"; if that app is empty, the
    // source is "No Campaign". A source of "_" or a bare path gives "No Campaign" and no medium.
    const struct {
        const char *url, *app, *source, *medium;
    } cases[] = {
        {"https://www.shop.example/?utm_source=mail&utm_medium=edm", "other.app", "mail", "edm"},
        {"https://blog.example/a", "other.app", "blog.example", "referrer"},
        {"kelbrin://home", "other.app", "other.app", "referrer"},
        {"kelbrin://search-red%20shoes", "other.app", "other.app", "referrer"},
        {"kelbrin://home", "", "No Campaign", "referrer"},
        {"kelbrin://home?utm_source=_", "other.app", "No Campaign", ""},
        {"/nowhere", "other.app", "No Campaign", ""},
    };
    for (const auto& [url, app, source, medium] : cases) {
        KQAnalytics::saveUtmSourceToGA(url, app);
        const Json fields = told("webAnalytics.screen", "fields").last();
        EXPECT_EQ(fields["&cs"], source) << url;
        EXPECT_EQ(fields["&cm"].toText(), medium) << url;
        EXPECT_EQ(fields["&cd"], "Record Utm Source");
    }
}

}  // namespace
