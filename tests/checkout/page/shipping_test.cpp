/*
 * Checks the parcels of an order: their amounts, the choice of a shipping method, the two
 * insurances and the currency. A tap on one of these sends a change to the shop, and the page
 * shows the order that comes back. Several tests hold, refuse or lose such a reply and then place
 * the order, because it must not be paid while the total on the screen may differ from the shop's.
 * shopsTotal() asks the shop itself and serves as the measure.
 */
#include "checkout/shipping/shipment_handler.h"
#include "tests/checkout/page/place_order_test.h"
#include "toolkit/screens/navigation_controller.h"
#include "ui/style/decoration.h"

namespace {

using Shipping = PlaceOrderTest;

TEST_F(Shipping, AParcelShowsItsOwnAmounts) {
    const Json product = {
        {"products_name", "Kettle"},          {"format_final_price", "$1"},
        {"image_url", "ic_order_ship"},       {"quantity", 2},
        {"product_tag", Json::list({"New"})}, {"attribute", Json::list({Json{{"name", "Size"}, {"value", "L"}}})}};
    const Json parcel = {{"warehouse", "W7"},
                         {"warehouseName", "USA_2"},
                         {"warehouse_type", "CN"},
                         {"products", Json::list({product})},
                         {"defaultShip", "us_pm"},
                         {"defaultShipName", "Mail"},
                         {"pdm_free_tips", "Mainland only"},
                         {"formatInsuranceAmount", "$3"},
                         {"canTariff", true},
                         {"useTariff", 2},
                         {"formatTariffAmount", "$4"},
                         {"formatTotalShipCost", "$5"},
                         {"formatOrderTotal", "$6"}};
    // The same parcel for another warehouse without the tariff option. It stands first, so W7 is
    // the second order on the page.
    const Json plain = Json(parcel).merge({{"warehouse", "W8"}, {"warehouse_type", "UK"}, {"canTariff", false}});
    openWith({{"order_num", 2}, {"cart_items", Json::list({plain, parcel})}});

    QStringList texts = textsIn(app.find("Parcel-W7"));
    // The check mark is counted and taken out, so that the remaining texts can be compared as one
    // line.
    EXPECT_EQ(texts.removeAll(Glyph::check), 1);
    EXPECT_EQ(
        texts.join(u'|'),
        "Order 2 (US Direct)|Kettle|Selected: Size:L|New|$1|x 2|Shipping:|Mail\nMainland only|$3|Shipping insurance|"
        "$4|Tariff insurance|Shipping fee|$5|Total|$6");
    EXPECT_FALSE(app.find("useInsurance-W8"));
    EXPECT_FALSE(app.find("useTariffInsurance-W8"));
    // The insurance came with useTariff 2 and counts as chosen, so the tap turns it off and sends
    // "0".
    app.tap("useTariffInsurance-W7");
    EXPECT_EQ(shop.requests("shopcart", "setCartTariffInsurance").last().param("useTariffInsurance"), "0");

    change({{"order_num", 0}});
    EXPECT_FALSE(app.find("Parcel-W7"));
}

// Whether a price is free is told by its words, so the French ones have to be known as well.
TEST_F(Shipping, WhatIsFreeIsGreenInTheCustomersLanguageToo) {
    startAsCustomer({.userDefaults = {{UserKey::language, "fr-FR"}}});
    openPage();
    EXPECT_TRUE(textsIn(app.find("Parcel-CN")).contains("Livraison standard\nLivraison gratuite & 10-20 jours ouvrés"));
    EXPECT_TRUE(
        ShipmentHandler::translateHtmlColorForShipment("Air (Livraison gratuite & 7 jours)").contains("#5abf41"));
}

// The list "c,x,a" gives the order. There is no text for x, so it drops out, and b is not in the
// list; c and a remain, hence "cA".
TEST(Shipments, OnlyThoseWithATextCanBeChosen) {
    SplitOrder order{{{"shipmentListOrder", "c,x,a"}, {"shipmentList", Json{{"a", "A"}, {"b", "B"}, {"c", "C"}}}}};
    ASSERT_EQ(order.shipments().size(), 2);
    EXPECT_EQ(order.shipments()[0].code + order.shipments()[1].text, "cA");
    // With "none" as the default there is nothing to choose, whatever the list holds.
    order.json.set("defaultShip", "none");
    EXPECT_TRUE(order.shipments().isEmpty());
}

TEST_F(Shipping, ARefusedMethodGivesWayToTheConfirmedOne) {
    checkOutAsCustomer();
    const QString confirmed = app.find("Shipment-CN")->shownText(), total = shownTotal();
    const double height = app.find("Parcel-CN")->height();
    // The method in use is not offered again among the unfolded ones, which the check between the
    // two taps shows.
    const auto chooseExpedited = [&] {
        app.tap("Shipment-CN");
        EXPECT_FALSE(app.find("Shipment-CN-airmail_airmail"));
        app.tap("Shipment-CN-cndhl_cndhl");
    };
    // After the refusal the text, the total and the folded height must all be back at what the
    // shop last confirmed.
    shop.reply(shopcart("setCartShipment"), refusal("Not to there."));
    chooseExpedited();
    EXPECT_TRUE(app.sees("Not to there."));
    app.tap(text("OK"));
    EXPECT_EQ(app.find("Shipment-CN")->shownText(), confirmed);
    EXPECT_EQ(app.find("Parcel-CN")->height(), height);
    EXPECT_EQ(shownTotal(), total);

    shop.recover();
    chooseExpedited();
    EXPECT_TRUE(app.find("Shipment-CN")->shownText().contains("US$14.20"));
    EXPECT_EQ(page->record().json["ship_cost"], "US$14.20");
    EXPECT_EQ(shownTotal(), shopsTotal());
}

// Two taps in quick succession count as one, otherwise the second would fold the list again at
// once. Half a second later a tap is taken as a new one.
TEST_F(Shipping, ADoubleClickUnfoldsTheMethodsAndALaterTapFoldsThem) {
    checkOutAsCustomer();
    const double folded = app.find("Parcel-CN")->height();
    for (int half = 1; half <= 2; ++half) app.tap("Shipment-CN");
    EXPECT_GT(app.find("Parcel-CN")->height(), folded);
    clock.advance(0.5);
    app.tap("Shipment-CN");
    EXPECT_EQ(app.find("Parcel-CN")->height(), folded);
}

// Two warehouses give two parcels. The choice has to reach the one it was made in, which is the
// last here.
TEST_F(Shipping, AMethodShowsItsOwnPriceAndIsChosenForItsOwnParcel) {
    startAsCustomer();
    addToCart("1001", 1, "USA");
    openPage();
    app.tap("Shipment-USA");
    EXPECT_TRUE(textsIn(app.find("Shipment-USA-us_express")).value(0).contains("US$11.45"));
    app.tap("Shipment-USA-us_express");
    EXPECT_EQ(page->record().splitOrders().last().shipCost(), "US$11.45");
}

// The second tap on the insurance comes while the first is under way and is ignored: one request
// goes out and the insurance ends up chosen. The order is refused with a request to wait until
// both changes are answered.
TEST_F(Shipping, OfTwoChangesAtOnceTheOrderWaitsForBothAndShowsBoth) {
    checkOutAsCustomer();
    shop.hold(shopcart("setCartInsurance"));
    app.tap("useInsurance-CN");
    app.tap("useInsurance-CN");
    app.tap("useTariffInsurance-CN");
    placeOrder();
    EXPECT_TRUE(app.sees(text("WAIT.COMPLETE")));
    EXPECT_EQ(asked("setCartInsurance"), 1);

    // This reply was made before the second change.
    shop.recover();
    app.settle();
    const SplitOrder parcel = page->record().splitOrders().first();
    EXPECT_TRUE(parcel.usesInsurance() && parcel.usesTariff());
    EXPECT_EQ(shownTotal(), shopsTotal());
    choose("braintree");
    placeOrder();
    // The earlier attempt without an answer has not passed the gate, so this is the single entry.
    EXPECT_EQ(dispatched(), QStringList{"braintree"});
}

// The shop has taken the insurance, but neither its reply nor the reload arrives, so the page
// still shows the old total. Placing the order then loads the new one and shows it instead of
// starting the payment.
TEST_F(Shipping, AChangeWhoseReplyWasLostIsShownBeforeItIsPaid) {
    checkOutAsCustomer();
    const QString uninsured = shownTotal();
    shop.cutShort(shopcart("setCartInsurance"));
    shop.drop(shopcart("getCartResult"));
    app.tap("useInsurance-CN");
    app.tap(text("OK"));
    EXPECT_EQ(shownTotal(), uninsured);
    shop.recover();
    placeOrder();
    app.tap(text("OK"));
    EXPECT_EQ(asked("setExpressCheckout"), 0);
    const QString insured = shownTotal();
    EXPECT_NE(insured, uninsured);
    EXPECT_EQ(insured, shopsTotal());

    // This time the reload is not blocked, and the lost reply is made good without her doing
    // anything.
    shop.cutShort(shopcart("setCartShipment"));
    app.tap("Shipment-CN");
    app.tap("Shipment-CN-cnems_cnems");
    EXPECT_NE(shownTotal(), insured) << "at once, where the shop can be asked";
    EXPECT_EQ(shownTotal(), shopsTotal());
}

TEST_F(Shipping, TheCurrencySwitcherReloadsTheOrder) {
    checkOutAsCustomer();
    shop.hold("/index.php?com=ajax&t=setCurrency");
    app.tap("OrderCurrency");
    app.tap("CurrencyEUR");
    // Closes the currency screen while its request is still held.
    IContext::getCtx()->rootNavController->pop(false);
    app.settle();
    EXPECT_EQ(asked("getCartResult"), 2) << "The shop may have taken a choice that was not waited for.";
    choose("paypal");
    placeOrder();
    EXPECT_TRUE(app.sees(text("WAIT.COMPLETE"))) << "The charge could come in another currency than the total.";
    shop.recover();
    app.settle();
    EXPECT_TRUE(shownTotal().startsWith("€")) << "It is taken though the screen has gone.";

    app.tap("OrderCurrency");
    app.tap("CurrencyGBP");
    EXPECT_EQ(screenName(), "PlaceOrderViewController");
    EXPECT_EQ(asked("getCartResult"), 5);
    EXPECT_TRUE(shownTotal().startsWith("£"));
    EXPECT_EQ(textsIn(app.find("OrderCurrency")).first(), "GBP");
}

}  // namespace
