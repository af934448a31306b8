/*
 * Drives the older cart page against the demo shop and checks what stands on it after replies,
 * taps, typing, a currency change and a logout. Tests that need a special reply plant it before
 * the page opens or before a pull, since that is when the page fetches the cart. Where the order
 * of events matters, a request is held and later released, so that a redraw falls between two
 * chosen steps. Totals are mostly compared with one read earlier in the same test, so a step that
 * moves the total must come after that reading.
 */
#include <QApplication>
#include <QInputMethodEvent>
#include <QWidget>

#include "app/core/app_session.h"
#include "app/core/i_context.h"
#include "app/core/notify.h"
#include "app/net/address.h"
#include "app/store/cache_handler.h"
#include "cart/local/shopcart_handler.h"
#include "demo/records/coupons.h"
#include "platform/device/device.h"
#include "tests/cart/older/older_cart_test.h"
#include "tests/support/cut_off_texts.h"
#include "toolkit/lists/scroll_view.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/window/phone_screen.h"
#include "user/kq_user.h"

namespace {

using testing::Contains;
using testing::HasSubstr;
using OlderCartPage = OlderCartTest;

// The name gets the ending "_1", which the page is expected not to show: "UK_1" has to appear as
// "UK Direct".
Json orderFrom(const QString& warehouse, const QString& name) {
    return {{"warehouse", warehouse}, {"warehouseName", name + "_1"}};
}

TEST_F(OlderCartPage, EveryAmountStandsOnItsOwnLine) {
    startAsCustomer();
    // No two amounts are alike, so a value on the wrong line fails. The reply gives discounts
    // without a sign and the page puts the minus before them, as $3.03 becomes -$3.03. Because
    // is_giftcard is set, the coupon discount is looked for under GIFT.CARD.DISCOUNT.
    alterGroup({{"product_total_price", "$101.00"},
                {"ship_cost", "$2.02"},
                {"unsigned_ship_cost", 2.02},
                {"format_coupon_discount", "$3.03"},
                {"is_giftcard", 1},
                {"used_points", 404},
                {"format_points_discount", "$4.04"},
                {"format_bundle_discount", "$5.05"},
                {"format_dropship_discount", "$6.06"},
                {"format_insurance_total", "$7.07"},
                {"unsigned_insurance_total", 7.07},
                {"format_tariff_insurance_total", "$8.08"},
                {"tariff_total", 8.08},
                {"cart_amount", "$99.99"}});
    open();
    const std::pair<QString, QString> lines[] = {
        {"ORDER.SUBTOTAL", "$101.00"},    {"SHIPPING.FEE", "$2.02"},     {"GIFT.CARD.DISCOUNT", "-$3.03"},
        {"KQ.POINTS.DISCOUNT", "-$4.04"}, {"BUNDLE.DISCOUNT", "-$5.05"}, {"DROPSHIP.DISCOUNT", "-$6.06"},
        {"INSURANCE", "$7.07"},           {"TARI.INSURANCE", "$8.08"},   {"GRAND.TOTAL", "$99.99"}};
    for (const auto& [name, value] : lines) EXPECT_EQ(amount(name), value) << name.toStdString();
    EXPECT_EQ(barAmount(), "$99.99");
}

TEST_F(OlderCartPage, LinesInsurancesAndSavedProductsShowTheirOwnPrices) {
    startAsCustomer();
    Json order = group()["cart_items"].at(0);
    order.merge({{"products", Json::list({line(0).merge({{"format_final_price", "$11.11"}, {"quantity", 7}})})},
                 {"formatInsuranceAmount", "$2.22"},
                 {"formatTariffAmount", "$3.33"}});
    const QString id = lineId(0);
    // temp_products is set on what success returns, beside the cart and not inside it, whereas
    // cart_items belongs to the cart itself.
    shop.reply(groupPath, success(group().set("cart_items", Json::list({order})))
                              .set("temp_products", Json::list({line(1).set("format_final_price", "$44.44")})));
    open();
    EXPECT_THAT(textsIn(app.find("Line-" + id)), testing::IsSupersetOf({"$11.11", "x 7"}));
    EXPECT_THAT(textsIn(app.find("useInsurance-CN")), Contains(text("ORDER.INSURANCE") + " $2.22"));
    EXPECT_THAT(textsIn(app.find("useTariffInsurance-CN")), Contains(text("TARI.INSURANCE") + " $3.33"));
    EXPECT_TRUE(holds("$44.44"));
}

TEST_F(OlderCartPage, TheShapeOfTheReplyDecidesThePage) {
    startAsCustomer();
    // The null beside a real line makes sure that an entry which is no object does not stop the
    // page from showing the saved products.
    const Json full = group(), saved = Json::list({Json::null(), line(0)});
    // A cart can be paid when it comes whole, be it through success or under group_result. Saved
    // products need a list: an object in its place is ignored. They also show beside an empty list
    // or a cart that has nothing but a number, yet not beside a text.
    const struct {
        Json reply;
        bool canPay, showsSaved;
    } cases[] = {
        {success(Json::list()), false, false},
        {success("No cart").set("temp_products", saved), false, false},
        {Json{{"code", "00"}}, false, false},
        {success(Json::list()).set("temp_products", saved), false, true},
        {success(Json{{"cart_products_num", 3}}).set("temp_products", saved), false, true},
        {success(full).set("temp_products", Json{{"a", 1}}), true, false},
        {Json{{"code", "00"}, {"group_result", full}, {"temp_products", saved}}, true, true},
    };
    open();
    for (const auto& shape : cases) {
        SCOPED_TRACE(shape.reply.serialize().left(80).toStdString());
        // The badge is set to 77 in every round, so that a value left by the round before cannot
        // pass for one that this reply has set.
        IContext::getCtx()->user->shopcartNum = 77;
        shop.reply(groupPath, shape.reply);
        app.pull("CartFlows");
        EXPECT_EQ(holds(full.safeString("cart_amount")), shape.canPay);
        EXPECT_EQ(holds(text("LABEL.SHOPCART.EMPTY")), !shape.canPay);
        EXPECT_EQ(holds("(2 items)"), shape.showsSaved);
        EXPECT_EQ(IContext::getCtx()->user->shopcartNum, shape.canPay ? full.intValueForKey("cart_products_num") : 0);
    }
}

TEST_F(OlderCartPage, OrdersFollowTheNumbersOfTheirWarehouses) {
    startAsCustomer();
    // The numbers arrive as texts but must be sorted as numbers, 2, 2, 9, 10; sorted as texts,
    // "10" would come first. The two orders of warehouse 2 keep the sequence of the reply, UK
    // before ES.
    alterGroup({{"cart_items", Json::list({orderFrom("10", "AU"), orderFrom("2", "UK"), orderFrom("9", "US"),
                                           orderFrom("2", "ES")})}});
    open();
    EXPECT_EQ(textsIn(cart->view()).filter("Direct"), QStringList({"Order 1 (UK Direct)", "Order 2 (ES Direct)",
                                                                   "Order 3 (US Direct)", "Order 4 (AU Direct)"}));
}

TEST_F(OlderCartPage, APictureOfAnAbsurdShapeCountsAsSquare) {
    startAsCustomer();
    // Taken at its word, a picture 1 wide and INT_MAX high would stretch the page beyond measure.
    // The limit of 2000 on the content's height holds only if such a shape is not followed.
    const Json product = line(0).merge({{"image_width", 1}, {"image_height", INT_MAX}});
    alterGroup({{"cart_items", Json::list({orderFrom("1", "CN").set("products", Json::list({product}))})}});
    open();
    EXPECT_TRUE(holds(product.kq_productName()));
    EXPECT_LT(app.find<ScrollView>("CartFlows")->contentSize().height(), 2000);
}

TEST_F(OlderCartPage, WhatWasTypedSurvivesRedrawsUntilAnotherAddressBringsItsPhone) {
    openAsCustomer(DemoAddressBook::inBrazil);
    // Typing adds to the text in a field, so the expected phone is the one already there with 77
    // behind it.
    const QString phone = typed("OrderPhone") + "77";
    app.type("OrderPhone", "77");
    app.type("OrderCpf", "390.533.447-05");
    // While this reply is held, the memo is typed. The release then redraws the page under a field
    // in use, which must keep its text and its focus.
    shop.hold(shopcart("setInsurance"));
    tap("useInsurance-CN");
    app.type("OrderMemo", "Ring twice");
    shop.release(shopcart("setInsurance"));
    app.settle();

    ASSERT_NE(amount("INSURANCE"), "");
    EXPECT_EQ(TextInput::current(), app.find<TextInput>("OrderMemo"));
    EXPECT_EQ(cart->getPaymentAppendInfo(),
              Json({{"phone_info", phone}, {"cpf_number", "390.533.447-05"}, {"payComments", "Ring twice"}}));

    tap("OrderAddress");
    const Json emirates = KQCloud::get("/index.php?com=customer&t=getAddressList").rows().at(3);
    // The loop runs over texts gathered once before the first tap, so a change of screen does not
    // disturb it. The address is recognised by its city.
    for (const QString& shown : app.texts())
        if (shown.contains(emirates.safeString("entry_city"))) tap(shown);
    app.waitForScreens();
    EXPECT_EQ(shop.requests("shopcart", "modifyShipCountry").last().param("country"),
              emirates.safeString("entry_country_id"));
    // The new address brings its own phone in place of the typed one, and the CPF number is gone
    // from the payment's data. The memo belongs to no address and stays, even when the page is
    // left and opened again.
    EXPECT_EQ(cart->getPaymentAppendInfo(),
              Json({{"phone_info", emirates["address_telephone"]}, {"payComments", "Ring twice"}}));

    tap("TopBackBtn");
    open();
    EXPECT_EQ(typed("OrderMemo"), "Ring twice");
}

TEST_F(OlderCartPage, ARedrawInMidWordLeavesTheCaretBehindIt) {
    openAsCustomer();
    // A single event hands over finished text and also sets the word still being composed, which
    // Qt shows at the caret without counting it as committed. It goes to the widget that has the
    // focus, so the field has to be tapped before.
    const auto compose = [](const QString& text, const QString& unfinished) {
        QInputMethodEvent event(unfinished, {});
        event.setCommitString(text);
        QApplication::sendEvent(PhoneScreen::native()->focusWidget(), &event);
    };
    // In the first case the caret stands behind "Ring": 서 is committed there and 울 is still open,
    // so "Ring서울 twice" shows. Once 울 is committed too, the next 서 must land behind it, not at the
    // end of the text. The second case replaces the four selected letters, and the third has no
    // open word.
    const struct {
        TextRange selected;
        QString composed, text, next;
    } cases[] = {{{4, 0}, "울", "Ring서울 twice", "Ring서울서 twice"},
                 {{0, 4}, "にほん", "서にほん twice", "서にほん서 twice"},
                 {{4, 0}, "", "Ring서 twice", "Ring서서 twice"}};
    for (const auto& [selected, composed, text, next] : cases) {
        const QString total = barAmount();
        shop.hold(shopcart("setInsurance"));
        tap("useInsurance-CN");
        const auto memo = app.find<TextInput>("OrderMemo");
        memo->setText("Ring twice");
        app.tap("OrderMemo");
        memo->setSelection(selected);
        compose("서", composed);
        shop.release(shopcart("setInsurance"));
        app.settle();

        // The changed total proves that the redraw took place; without it the checks of the caret
        // would show nothing.
        EXPECT_NE(barAmount(), total);
        // The kept comment includes the word that is still being composed, so a redraw or a
        // payment in mid-word does not lose it.
        EXPECT_EQ(IContext::getCtx()->session->payComments, text);
        // The input method hands the word over, too, and goes on with the next one.
        if (!composed.isEmpty()) compose(composed, "");
        compose("서", "");
        EXPECT_EQ(memo->text(), next);
    }
}

TEST_F(OlderCartPage, ARefusedShippingMethodGivesWayToTheOldOne) {
    openAsCustomer();
    // value(1) yields an empty text when the row holds fewer than two, so a missing method fails
    // the check instead of ending the run.
    const auto shownMethod = [this] { return textsIn(app.find("Shipping-CN")).value(1).toStdString(); };
    // The refusal is planted and then held, which leaves time to see the new method on the page
    // before the answer comes. After recover the held request still ends in the refusal, while the
    // second choice below meets the ordinary shop and is taken.
    shop.reply(shopcart("modifyShipment"), refusal("Not there"));
    shop.hold(shopcart("modifyShipment"));
    tap("Shipping-CN");
    tap("Ship-cndhl_cndhl");
    EXPECT_THAT(shownMethod(), HasSubstr("Expedited"));
    shop.recover();
    app.settle();
    clock.advance(0.5);
    EXPECT_TRUE(app.sees("Not there"));
    EXPECT_THAT(shownMethod(), HasSubstr("Standard"));
    EXPECT_FALSE(app.find("OrderPhone"));

    tap("Shipping-CN");
    tap("Ship-cnems_cnems");
    EXPECT_EQ(amount("SHIPPING.FEE"), "US$3.65");
    EXPECT_TRUE(app.find("OrderPhone"));
}

TEST_F(OlderCartPage, OnlyWhatTheShopRemovedIsOfferedAgain) {
    openAsCustomer();
    const QString id = lineId(0), total = barAmount();
    const auto remove = [&] {
        tap("Remove-" + id);
        tap(text("OK"));
    };
    // A refused removal must leave no offer behind, not even after a reload. The second removal is
    // taken by the shop, and buying the product again brings back the first total and empties the
    // list of deleted products.
    shop.reply(shopcart("removeItem"), refusal("Not now"));
    remove();
    shop.recover();
    app.pull("CartFlows");
    EXPECT_FALSE(holds(text("DELETED.PRODS")));

    remove();
    EXPECT_FALSE(app.find("Line-" + id));
    EXPECT_TRUE(holds(text("JUST.REMOVED")));
    EXPECT_NE(barAmount(), total);

    tap("Rebuy-" + id);
    clock.advance(1);
    tap("SelectorButton");
    clock.advance(1);
    EXPECT_FALSE(holds(text("DELETED.PRODS")));
    EXPECT_EQ(barAmount(), total);
}

TEST_F(OlderCartPage, AProductIsSavedMovedBackAndThrownAway) {
    openAsCustomer();
    const QString id = lineId(0), total = barAmount();
    tap("Save-" + id);
    EXPECT_NE(barAmount(), total);
    EXPECT_TRUE(holds(text("JUST.SAVED")));
    EXPECT_TRUE(holds("(1 item)"));
    tap("SavedHeader");
    tap("ToCart-" + id);
    EXPECT_EQ(barAmount(), total);
    EXPECT_THAT(textsIn(app.find("Line-" + id)), Contains(text("JUST.EDIT.ATTRS")));
    // A pull starts at the top of the page, and the taps before may have scrolled it down. The
    // reload has to drop the note about the line that was moved back.
    app.find<ScrollView>("CartFlows")->setContentOffset({0, 0});
    app.pull("CartFlows");
    EXPECT_FALSE(holds(text("JUST.EDIT.ATTRS")));

    tap("Save-" + id);
    tap("RemoveSaved-" + id);
    EXPECT_FALSE(holds(text("SAVED.LATER.PRODS")));
    const auto flows = app.find<ScrollView>("CartFlows");
    // The height is read while the section of removed products still shows, so the difference
    // checked below is the room of that section, and clearing it may leave no gap.
    const double height = flows->contentSize().height();
    tap("ClearRemoved");
    EXPECT_FALSE(holds(text("DELETED.PRODS")));
    EXPECT_EQ(flows->contentSize().height(), height - 115);
}

TEST_F(OlderCartPage, AnEditedLineKeepsThePageWhole) {
    openAsCustomer();
    // In the second round the shop's answer to the edit is lost. The page must still end with the
    // total that the shop reports when asked afresh, and must still mark the line as edited.
    for (const bool isAnswerLost : {false, true}) {
        const QString total = barAmount();
        tap("Edit-" + lineId(0));
        clock.advance(1);
        if (isAnswerLost) shop.cutShort("/index.php?com=shopcart&t=submitEditCartAttr");
        tap("StepperPlus");
        tap("SelectorButton");
        clock.advance(1);
        EXPECT_NE(barAmount(), total);
        EXPECT_EQ(barAmount(), group().safeString("cart_amount"));
        EXPECT_TRUE(holds(text("JUST.EDIT.ATTRS")));
    }
}

TEST_F(OlderCartPage, AnEditedLineStaysInItsWarehouse) {
    startAsCustomer();
    Json product = line(0);
    // With cart_warehouse removed, the product's warehouse is known from "warehouse" alone, and
    // the edit must be sent with "UK" all the same.
    product.set("warehouse", "UK").remove("cart_warehouse");
    alterGroup({{"cart_items", Json::list({orderFrom("2", "UK").set("products", Json::list({product}))})}});
    open();
    tap("Edit-" + product.safeString("cart_id"));
    clock.advance(1);
    tap("SelectorButton");
    EXPECT_EQ(shop.requests("shopcart", "submitEditCartAttr").last().param("warehouse"), "UK");
}

TEST_F(OlderCartPage, AGuestsCodeStaysUntilTheShopTakesIt) {
    openAsGuest();
    const QString total = barAmount();
    Notifications::post(Notify::couponSelected, Json{{"change_coupon_code", "NOSUCH"}});
    app.settle();
    clock.advance(4);
    // The posted code and this press together make one setCoupon request. Nothing was applied, so
    // nothing may be unset either.
    tap("GuestCouponUse");
    EXPECT_EQ(shop.requests("shopcart", "setCoupon").size(), 1);
    EXPECT_EQ(shop.requests("shopcart", "unsetCoupon").size(), 0);

    app.type("GuestCouponCode", "WELCOME1\n");
    EXPECT_EQ(shop.requests("shopcart", "setCoupon").size(), 2);
    // Refused, it keeps her from nothing.
    shop.reply("/index.php?com=shopcart&t=setExpressCheckout", refusal("Closed."));
    pay("paypal");
    EXPECT_EQ(shop.requests("shopcart", "setExpressCheckout").size(), 1);
    // Switched and switched back, the insurance redraws the page twice while the refused code has
    // to stay in its field.
    tap("useTariffInsurance-CN");
    tap("useTariffInsurance-CN");
    // Typing adds to the refused WELCOME1 that is still there, which makes the code WELCOME10.
    app.type("GuestCouponCode", "0");
    // Only typed, it is applied before she pays.
    pay("paypal");
    // The count is still one: applying the code changed the total, so this press on paypal must
    // not go on to the payment.
    EXPECT_EQ(shop.requests("shopcart", "setExpressCheckout").size(), 1);
    EXPECT_EQ(amount("COUPON.DISCOUNT"), '-' + group().safeString("format_coupon_discount"));
    EXPECT_NE(barAmount(), total);

    tap("CouponCancel");
    EXPECT_EQ(barAmount(), total);
    EXPECT_EQ(typed("GuestCouponCode"), "");
    Notifications::post(Notify::couponSelected, Json{{"change_coupon_code", DemoCoupon::publicCode}});
    app.settle();
    EXPECT_NE(barAmount(), total);
}

TEST_F(OlderCartPage, PointsOrAGiftCardFromTheChooserLowerTheTotalAndLeaveTheSavedProducts) {
    openAsCustomer();
    tap("Save-" + lineId(0));
    const QString total = barAmount();
    tap("CouponRow");
    app.type("PointsField", "123");
    tap("PointsUse");
    clock.advance(1);
    // The 123 points come to US$1.23, one cent for each. Cancelling them must give back exactly
    // the total from before, which the gift card then starts from.
    EXPECT_EQ(amount("KQ.POINTS.DISCOUNT"), "-US$1.23");
    EXPECT_TRUE(holds(text("SAVED.LATER.PRODS")));
    tap("CouponCancel");
    EXPECT_EQ(barAmount(), total);

    tap("CouponRow");
    tap(text("MY.GIFT.CARDS"));
    tap("GC-7K2M-9QX4");
    tap("CouponUse");
    clock.advance(1);
    EXPECT_EQ(amount("GIFT.CARD.DISCOUNT"), "-US$20.00");
    EXPECT_NE(barAmount(), total);
}

TEST_F(OlderCartPage, AGuestsKeptAddressReachesTheShopBeforeTheCartIsFetched) {
    startAsGuest();
    const Address kept{"Ana Lima", "1 High Street", "", "276", "", "Ulm", "89073", "Bayern", "555"};
    IContext::getCtx()->cacheHandler->save("LocalAddress", kept.toJson());
    // With the saving of the address held, no request for the cart may go out. A cart fetched too
    // early would not yet know the address that was kept on the device.
    shop.hold(shopcart("saveAddress"));
    open();
    EXPECT_EQ(shop.requests(groupPath).size(), 0);
    shop.recover();
    app.settle();
    EXPECT_TRUE(holds("Ana Lima"));
    // The parts are joined by commas, the country's id 276 is shown as Germany, and the empty
    // fields leave no double comma.
    EXPECT_TRUE(holds("1 High Street,Ulm,Bayern,Germany,89073,555"));
}

TEST_F(OlderCartPage, ACurrencyChangeLeavesAndTheNextCartBeginsWithTheKeptReply) {
    openAsCustomer();
    const QString inDollars = barAmount();
    Notifications::post(Notify::currencyChange);
    app.waitForScreens();
    EXPECT_FALSE(app.top<ShopCartNewViewController>());

    alterGroup({{"cart_amount", "€1.23"}});
    // While the new reply is held, the page can show only the one kept from before the change,
    // hence the old amount in dollars. Once the euro reply is in, the kept one must be gone, or a
    // later cart would begin with it.
    shop.hold(groupPath);
    open();
    EXPECT_EQ(amount("GRAND.TOTAL"), inDollars);
    shop.release(groupPath);
    app.settle();
    EXPECT_EQ(amount("GRAND.TOTAL"), "€1.23");
    EXPECT_TRUE(ShopcartHandler::tempJsonData().isAbsent());
}

TEST_F(OlderCartPage, NothingOfHersOutlivesTheLogout) {
    // An ASSERT that fails inside the lambda returns from the lambda alone, and the test goes on
    // behind the call.
    const auto logOut = [this] {
        Notifications::post(Notify::forceLogout);
        app.waitForScreens();
        ASSERT_FALSE(app.top<ShopCartNewViewController>());
    };
    openAsCustomer();
    const Address kept{"Ana Lima", "1 High Street", "", "276", "", "Ulm", "89073", "Bayern", "555"};
    IContext::getCtx()->cacheHandler->save("LocalAddress", kept.toJson());
    // The currency change makes the page keep its last reply, so the logout has something to
    // clear. The next guest's page, whose own fetch is held, must then show no amount at all.
    Notifications::post(Notify::currencyChange);
    logOut();
    addToCart("1004");
    shop.hold(groupPath);
    open();
    EXPECT_FALSE(app.find("PaymentAmount"));
    shop.recover();
    app.settle();
    EXPECT_TRUE(app.find("PaymentAmount"));
    EXPECT_FALSE(holds("Ana Lima"));

    logIn();
    app.type("OrderMemo", "Ring twice");
    logOut();
    EXPECT_EQ(IContext::getCtx()->session->payComments, "");
}

// A language, and whether the device is a pad.
class OlderCartLook : public OlderCartTest, public testing::WithParamInterface<std::pair<std::string, bool>> {};

TEST_P(OlderCartLook, NoAmountOrButtonIsCutOff) {
    const QString language = QString::fromStdString(GetParam().first);
    startAsCustomer({.device = [language](Device& device) {
        device.languages = {language};
        if (!GetParam().second) return;
        device.kind = Device::Kind::Pad;
        device.portraitSize = {768, 1024};
    }});
    shipTo(DemoAddressBook::inBrazil);
    // Of the four products one is removed and one is saved, which leaves two in the cart, so the
    // sections for lines, saved and removed products are all there to be measured.
    for (const char* productId : {"1003", "1057", "1002", "1001"}) addToCart(productId);
    open();
    const QString removed = lineId(0), saved = lineId(1);
    tap("Remove-" + removed);
    tap(text("OK"));
    tap("Save-" + saved);
    for (const char* target : {"SavedHeader", "useInsurance-CN", "Shipping-CN"}) tap(target);

    const auto flows = app.find<ScrollView>("CartFlows");
    const QStringList names = group()["cart_items"].at(0).path("products.products_name").toTexts();
    for (int part = 0; part < 4; ++part) {
        // The four stops lie at the top, at one third, at two thirds and at the very end of the
        // scrolling range.
        flows->setContentOffset({0, flows->maxOffset().y() * part / 3});
        app.keepPicture(format("older-cart-%@-%i", language, part));
        // Product names may be cut off and nothing else may. A list without any cut text passes as
        // well.
        EXPECT_THAT(cutOffTexts(), testing::Each(testing::AnyOfArray(names.begin(), names.end())));
    }
}

INSTANTIATE_TEST_SUITE_P(, OlderCartLook,
                         testing::Values(std::pair{"en-GB", false}, std::pair{"de-DE", false},
                                         std::pair{"ar-AR", false}, std::pair{"ru-RU", true}));

}  // namespace
