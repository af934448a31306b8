/*
 * Drives the address, the invalid items and the totals of the place-order page as a customer
 * would, then compares what she sees with what the shop was asked and with what it answers. The
 * tests build on the PlaceOrderTest fixture: openWith() lays fields over the shop's order before
 * the page opens, and change() does so while it is open. InvalidItems starts from a cart that
 * holds products the shop cannot send, and Totals reads the amounts row by row. Where a reply is
 * to be late, lost or refused, the shop is told so before the tap that sends the request.
 */
#include "cart/cart_json.h"
#include "cart/cart_requests.h"
#include "cart/line/cart_item_cell.h"
#include "cart/page/cart_view_controller.h"
#include "checkout/segments/place_order_address.h"
#include "checkout/segments/place_order_error_item.h"
#include "checkout/segments/place_order_total.h"
#include "platform/device/device.h"
#include "tests/checkout/page/place_order_test.h"
#include "tests/support/heard.h"
#include "toolkit/text/text_input.h"

namespace {

// The first entry of the list is taken, whether it stands there directly or within a second list.
TEST(FirstAddress, ComesInTwoShapesAndIsNeverEmpty) {
    const auto addressIn = [](const char* list) {
        return PlaceOrderRecord{{{"default_shipping_address", Json::parse(list)}}}.address();
    };
    for (const char* list : {R"([{"entry_city":"Rome"},{}])", R"([[{"entry_city":"Rome"}]])"})
        EXPECT_EQ(addressIn(list)["entry_city"], "Rome") << list;
    // An entry without fields counts as no address, as does one that is not an object. A bare
    // object is not accepted either, though it names a city, because it is not in a list.
    for (const char* list : {"null", "[]", "[[]]", "[{}]", "[[{}]]", R"(["Rome"])", R"({"entry_city":"Rome"})"})
        EXPECT_TRUE(addressIn(list).isAbsent()) << list;
}

using OrderAddress = PlaceOrderTest;

// What she types belongs to the address with its address_book_id. It survives a new page and an
// edit of that address, and is dropped as soon as the order goes to another id.
TEST_F(OrderAddress, TypedNumbersOutlastACorrectionAndThePageButNotThePhoneAnotherAddress) {
    checkOutAsCustomer(DemoAddressBook::inBrazil);
    // The phone comes from the address. The CPF has no key at all until something is typed.
    EXPECT_EQ(page->getPayInfo(), (Json{{"phone_info", "71955501234"}}));
    app.type("OrderCpf", "529\n");
    // Two backspaces take the 34 off 71955501234, and the 99 typed after them makes 71955501299.
    app.type("OrderPhone", "\b\b99");
    openPage();
    EXPECT_EQ(page->getPayInfo(), (Json{{"phone_info", "71955501299"}, {"cpf_number", "529"}}));
    app.tap("OrderAddress");
    app.tap("AddressEdit" + QString(DemoAddressBook::inBrazil));
    app.type("AddressLine2", "B");
    app.tap("AddressSave");
    EXPECT_EQ(screenName(), "PlaceOrderViewController");
    EXPECT_EQ(page->getPayInfo(), (Json{{"phone_info", "71955501299"}, {"cpf_number", "529"}}));
    // A copy that differs in its id alone, so that nothing but the id can make the page forget the
    // typed number.
    const Json sisters = Json(page->record().address()).set("address_book_id", "77");
    change({{"default_shipping_address", Json::list({sisters})}});
    EXPECT_EQ(page->getPayInfo()["phone_info"], "71955501234") << "Typed for another address with that phone.";

    // Puts the order on an address with this id and no phone, and returns the phone that the page
    // would then send.
    const auto goTo = [&](const char* id) {
        change({{"default_shipping_address",
                 Json::list({Json(sisters).set("address_book_id", id).set("address_telephone", "")})}});
        return page->getPayInfo().safeString("phone_info");
    };
    // Read before anything is typed, this is the number the page uses when the address has none.
    const QString hers = goTo("78");
    app.type("OrderPhone", "\b\b99");
    // The id is still 78, so the typed ending stays; with 79 the page is back at the earlier
    // number.
    EXPECT_NE(goTo("78"), hers);
    EXPECT_EQ(goTo("79"), hers) << "Typed for another address without a phone.";

    // Choosing an address in another country has to renew the token as well, so the old one is
    // kept to compare with.
    const QString token = user().brainTreeClientToken;
    app.tap("OrderAddress");
    app.tap("Address" + QString(DemoAddressBook::inEmirates));
    EXPECT_EQ(screenName(), "PlaceOrderViewController");
    // The whole object is compared, which also shows that the CPF typed for Brazil has gone.
    EXPECT_EQ(page->getPayInfo(), (Json{{"phone_info", "501234567"}}));
    EXPECT_EQ(user().shippingToCountryCode, "784");
    EXPECT_NE(user().brainTreeClientToken, token);
}

// The angle brackets must appear as characters and not be taken for markup. The zero-width space
// after each comma lets a long address break there, and parts that are missing leave no gap.
TEST_F(OrderAddress, ItsPartsAreShownAsTheyAreAndThePhoneFallsBackOnTheAccounts) {
    const Json address = {{"entry_street_address", "5 <Elm> Road"}, {"entry_city", "Leeds"}, {"entry_postcode", "LS1"}};
    openWith({{"default_shipping_address", Json::list({address})}, {"show_phone", 1}, {"need_cpf_number", "true"}});
    EXPECT_TRUE(app.sees("5 <Elm> Road,\u200bLeeds,\u200bLS1"));
    EXPECT_EQ(page->getPayInfo(), (Json{{"phone_info", "07700900123"}}));
    // A need_cpf_number that comes as the text "true" does not bring up the field here.
    EXPECT_FALSE(app.find("OrderCpf"));
}

// With no address on the order, the tap opens the form for a new one instead of the list of
// addresses.
TEST_F(OrderAddress, AGuestIsAskedForOne) {
    checkOutAsGuest();
    EXPECT_TRUE(app.sees(text("PLEASE.ADD.YOUR.SHIPPINGADDR")));
    EXPECT_EQ(page->getPayInfo(), Json::dict());
    app.keepPicture("place-order-guest");
    app.tap("OrderAddress");
    EXPECT_EQ(screenName(), "AddressModifyViewController");
}

// The first tap is used up by closing the keyboard, and only the second reaches the address. The
// device needs a keyboard height for this, or nothing would cover the page.
TEST_F(OrderAddress, ATapUnderTheKeyboardOnlyClosesIt) {
    startAsGuest({.device = [](Device& device) { device.screenKeyboardHeight = 100; }});
    openPage();
    app.type("GuestCouponCode", "X");
    app.tap("OrderAddress");
    EXPECT_FALSE(TextInput::current());
    EXPECT_EQ(screenName(), "PlaceOrderViewController");
    app.tap("OrderAddress");
    EXPECT_EQ(screenName(), "AddressModifyViewController");
}

// The check fails for one reason after the other: first while the country of the order is not
// settled with the shop, then for the empty CPF. It passes once both are there.
TEST_F(OrderAddress, ItsCheckWantsTheShipToCountryAndEveryInput) {
    openWith({{"default_shipping_country_id", "276"}}, DemoAddressBook::inBrazil);
    const auto segment = all<PlaceOrderAddress>().first();
    EXPECT_FALSE(segment->isValidate());
    // Lets the request about the country be answered, so that the next check gets as far as the
    // inputs.
    app.settle();
    EXPECT_EQ(shop.requests("shopcart", "modifyCartShipCountry").last().param("country"), "276");
    EXPECT_FALSE(segment->isValidate());
    EXPECT_TRUE(app.sees(text("NEED.CPF")));
    app.type("OrderCpf", "529");
    EXPECT_TRUE(segment->isValidate());
}

// Two products in the cart, 1004 and 1020, cannot be sent, and one more can. The helpers work on
// the notice that the page shows for such a product.
class InvalidItems : public PlaceOrderTest {
protected:
    void SetUp() override {
        startAsCustomer();
        addToCart("1020");
        // This has to come before openPage(), so that the first record the page gets already lists
        // both as invalid.
        shop.withState<DemoCatalog>([](DemoCatalog& catalog) {
            for (const char* id : {"1004", "1020"}) catalog.find(id)->cannotShip = true;
        });
        openPage();
    }
    // Calls the label's link handler directly, as a tap on that link would. The link's name picks
    // the action: "remove", "edit" or "address".
    void follow(const QString& productId, const QString& link) {
        const auto notice = app.find<Label>("InvalidNotice-" + productId);
        notice->onLink(*notice, link);
    }
    // Removing asks first, so the OK belongs to it. A test that wants to refuse uses follow() and
    // taps CANCEL.
    void remove(const QString& productId) {
        follow(productId, "remove");
        app.tap(text("OK"));
    }
    double height() { return all<PlaceOrderErrorItem>().first()->height(); }
};

// The notices are folded at first. Once opened they stay so through a cancelled, a failed and a
// successful removal, because each new answer from the shop would otherwise fold them under her
// finger.
TEST_F(InvalidItems, TheyBeginFoldedAndStayOpenUntilTheLastIsRemoved) {
    const QString total = shownTotal();
    EXPECT_TRUE(app.sees("2 " + text("ORDER.PRODUCTS.ERRS") + "\n" + text("FIX.ERROR.ITEMS")));
    EXPECT_FALSE(app.seesPart("We cannot send"));
    app.tap("InvalidItems");
    follow("1004", "remove");
    app.tap(text("CANCEL"));
    EXPECT_EQ(asked("removeCartItem"), 0);

    // The failed attempt must leave the notice in place, as the second remove() looks for the same
    // one.
    shop.fail(shopcart("removeCartItem"), 503);
    remove("1004");
    shop.recover();
    remove("1004");
    // One item is left, so the second line of the heading changes to its singular text too.
    EXPECT_TRUE(app.sees("1 " + text("ORDER.PRODUCTS.ERRS") + "\n" + text("FIX.ERROR.ITEM")));
    EXPECT_TRUE(app.seesPart("We cannot send"));
    remove("1020");
    // With nothing left to report the segment stays on the page but takes up no room.
    EXPECT_EQ(height(), 0);
    EXPECT_EQ(user().shopcartNum, 1);
    // Items that cannot be sent were not part of the total, so it is the same without them.
    EXPECT_EQ(shownTotal(), total);
}

// The removal is answered after she has tapped back: in the first pass right after the tap, in the
// second once the page has slid away. In both the cart below has to lose the line.
TEST_F(InvalidItems, OneThatIsRemovedWhileSheGoesBackLeavesTheCartToo) {
    app.open<CartViewController>();
    for (const bool hasSlidAway : {false, true}) {
        SCOPED_TRACE(hasSlidAway);
        const Json before = KQCloud::get(CartRequests::loadPath);
        // Counted anew in each pass, since the pass before has removed a line.
        const int lines = all<CartItemCell>().size();
        openPage();
        shop.hold(shopcart("removeCartItem"));
        app.tap("InvalidItems");
        remove(hasSlidAway ? "1020" : "1004");
        // The cart loads its old content on her return, so the line can go only through the late
        // answer to the removal.
        shop.reply(CartRequests::loadPath, before);
        app.tap("TopBackBtn");
        if (hasSlidAway) app.waitForScreens();
        shop.recover();
        app.settle();
        clock.advance(1);
        EXPECT_EQ(all<CartItemCell>().size(), lines - 1);
    }
}

// A refused PayPal payment and a cancelled WebMoney page come first, because neither may keep the
// order page from closing when the cart runs empty.
TEST_F(InvalidItems, RemovingTheLastThingClosesThePageAlsoAfterPaymentsThatCameToNothing) {
    shop.reply(shopcart("setExpressCheckout"), refusal("This cannot be sent to you."));
    choose("paypal");
    placeOrder();
    EXPECT_TRUE(app.sees("This cannot be sent to you."));
    choose("webmoney");
    placeOrder();
    app.waitForScreens();
    app.web().click("#cancel");
    app.tap("TopBackBtn");
    app.waitForScreens();
    app.tap("InvalidItems");
    // An empty list stands for a cart with nothing left in it, whatever else the demo cart holds.
    shop.reply(shopcart("removeCartItem"), success(Json::list()));
    remove("1004");
    EXPECT_TRUE(app.sees(text("NOTHING.TO.PAY")));
    EXPECT_EQ(screenName(), "HomeViewController");
}

// Once the product can be sent, saving it in the selector removes its notice and adds its price to
// the total. In the second pass the shop takes the edit but its answer is lost, and the page must
// still arrive at the same result.
TEST_F(InvalidItems, OneIsChangedInTheSelectorAlsoWhenTheShopsAnswerIsLost) {
    app.tap("InvalidItems");
    for (const char* productId : {"1004", "1020"}) {
        const QString total = shownTotal();
        shop.withState<DemoCatalog>([&](DemoCatalog& catalog) { catalog.find(productId)->cannotShip = false; });
        follow(productId, "edit");
        clock.advance(1);
        app.tap("SelectorButton");
        clock.advance(1);
        EXPECT_FALSE(app.find("InvalidNotice-" + QString(productId)));
        EXPECT_NE(shownTotal(), total);
        // The second answer is lost.
        shop.cutShort(shopcart("submitEditCartAttr"));
    }
    EXPECT_EQ(shownTotal(), shopsTotal());
}

// The selector is left while its request is held, and the answer arrives, or is lost, when the
// cart is on top again. The total there must then be the one the shop has.
TEST_F(InvalidItems, AnEditAnsweredWhenSheIsBackInTheCartShowsThere) {
    for (const bool isLost : {false, true}) {
        // Leaves what the pass before has left on top, then puts a cart below a new order page.
        app.tap("TopBackBtn");
        clock.advance(1);
        app.open<CartViewController>();
        openPage();
        const Json cartBefore = KQCloud::get(shopcart("getCartProduct"));
        app.tap("InvalidItems");
        follow("1004", "edit");
        clock.advance(1);
        if (isLost) shop.cutShort(shopcart("submitEditCartAttr"));
        // Together with cutShort() the reply is first held back and then lost when it is released.
        shop.hold(shopcart("submitEditCartAttr"));
        app.tap("StepperPlus");
        app.tap("SelectorButton");
        app.tap(text("CANCEL"));
        clock.advance(1);
        // On her return the cart is given its state from before the edit, so that the new total
        // cannot come from that load.
        shop.reply(shopcart("getCartProduct"), cartBefore);
        app.tap("TopBackBtn");
        clock.advance(1);
        // From here on the cart can load the true state again. It has to come before the release,
        // which is what makes the cart look.
        shop.recover(shopcart("getCartProduct"));
        shop.release(shopcart("submitEditCartAttr"));
        app.settle();
        clock.advance(1);
        const CartJson cart{KQCloud::get(shopcart("getCartProduct")).result()};
        EXPECT_EQ(app.find("CartTotal")->shownText(), cart.kq_cart_total_price()) << isLost;
    }
}

// The edit is answered while the address list covers the order page. Coming back must show the new
// total even though the page cannot load it then.
TEST_F(InvalidItems, AnEditAnsweredBelowTheAddressesShowsWithoutAFurtherAnswer) {
    app.tap("InvalidItems");
    follow("1004", "edit");
    clock.advance(1);
    shop.withState<DemoCatalog>([](DemoCatalog& catalog) { catalog.find("1004")->cannotShip = false; });
    shop.hold(shopcart("submitEditCartAttr"));
    app.tap("StepperPlus");
    app.tap("SelectorButton");
    app.tap(text("CANCEL"));
    clock.advance(1);
    const QString before = shownTotal();
    app.tap("OrderAddress");
    clock.advance(1);
    shop.release(shopcart("submitEditCartAttr"));
    app.settle();
    // Read before the next line makes this same request fail.
    const QString due = shopsTotal();
    EXPECT_NE(due, before);
    shop.fail(shopcart("getCartResult"), 503);
    app.tap("TopBackBtn");
    clock.advance(1);
    EXPECT_EQ(shownTotal(), due);
}

TEST_F(InvalidItems, OneIsSentElsewhere) {
    app.tap("InvalidItems");
    follow("1020", "address");
    EXPECT_EQ(screenName(), "AddressListViewController");
}

class Totals : public PlaceOrderTest {
protected:
    // Starts from the row of the grand total, which is there in every case tested, and goes
    // through its siblings in their order. The second text of a row is its amount; if there is
    // none, the entry ends in a blank.
    QStringList rows() {
        QStringList rows;
        for (const auto& row : app.find("Total-GRAND.TOTAL")->superview()->subviews())
            rows.append(row->identifier().remove("Total-") + u' ' + textsIn(row).value(1));
        return rows;
    }

    // Each text with a currency sign is what is shown, while the plain number beside it, where
    // there is one, decides whether the row applies.
    const Json amounts = Json::parse(R"({
        "product_total_price": "$1", "ship_cost": "$2", "unsigned_ship_cost": 0.5, "format_cod_fee": "$3",
        "format_coupon_discount": "$4", "format_points_discount": "$5", "used_points": 50,
        "format_bundle_discount": "$6", "format_dropship_discount": "$7", "format_wholesale_discount": "$8",
        "format_insurance_total": "$9", "unsigned_insurance_total": "0.9",
        "format_tariff_insurance_total": "$10", "tariff_total": 0.1, "cart_amount": "$11"})");
};

TEST_F(Totals, EachAmountStandsInItsOwnRowWhenItApplies) {
    openWith(amounts);
    EXPECT_EQ(rows(), QStringList({"ORDER.SUBTOTAL $1", "SHIPPING.FEE $2", "LABEL.COD.TOTAL $3", "COUPON.DISCOUNT -$4",
                                   "KQ.POINTS.DISCOUNT -$5", "BUNDLE.DISCOUNT -$6", "DROPSHIP.DISCOUNT -$7",
                                   "WHOLESALE.DISCOUNT -$8", "INSURANCE $9", "TARI.INSURANCE $10", "GRAND.TOTAL $11"}));

    // Points go because used_points is 0, although their text is still $5. A zero shipping cost
    // keeps its row and says that it is free, and is_giftcard gives the $4 coupon another name.
    change(Json::parse(R"({"unsigned_ship_cost": 0, "format_cod_fee": "0", "is_giftcard": 1, "used_points": 0,
        "format_bundle_discount": "", "format_dropship_discount": null, "format_wholesale_discount": "",
        "unsigned_insurance_total": 0, "tariff_total": "0.00"})"));
    EXPECT_EQ(rows(), QStringList({"ORDER.SUBTOTAL $1", "SHIPPING.FEE Free shipping", "GIFT.CARD.DISCOUNT -$4",
                                   "GRAND.TOTAL $11"}));

    // In another shape a fee is still one. An insurance that is not named was not chosen.
    change(Json::parse(R"({"unsigned_ship_cost": null, "unsigned_insurance_total": "0,90", "tariff_total": null})"));
    // change() merges into the present record, so the gift card and the missing rows carry over
    // from the step before. "0,90" is no plain number, yet the insurance is shown.
    EXPECT_EQ(rows(), QStringList({"ORDER.SUBTOTAL $1", "SHIPPING.FEE $2", "GIFT.CARD.DISCOUNT -$4", "INSURANCE $9",
                                   "GRAND.TOTAL $11"}));
}

// Russian has names long enough to need the smaller type.
TEST_F(Totals, ALongNameIsDrawnSmallerInsteadOfCutOff) {
    startAsCustomer({.userDefaults = {{UserKey::language, "ru-RU"}}});
    openPage(amounts);
    for (const auto& label : all<Label>())
        if (label->superview()->identifier().startsWith("Total-"))
            EXPECT_FALSE(label->isCutOff()) << qPrintable(label->text());
}

// The text for the shipping insurance belongs to the app. The one for the tariff comes from the
// shop, and while it is empty a tap opens nothing.
TEST_F(Totals, OnlyTheShippingInsuranceExplainsItselfWithoutTheShop) {
    openWith(Json(amounts).set("tariff_insurance_tips", ""));
    app.tap("Tariff insurance:");
    EXPECT_FALSE(app.sees(text("OK")));
    app.tap("Insurance:");
    EXPECT_TRUE(app.sees(text("INSURANCE.DESC.NEW")));
    app.tap(text("OK"));
    change({{"tariff_insurance_tips", "We pay the duty."}});
    app.tap("Tariff insurance:");
    EXPECT_TRUE(app.sees("We pay the duty."));
}

TEST_F(Totals, AMemoGoesWithTheOrderOnceItsFieldIsDrawn) {
    checkOutAsCustomer();
    // The memo field is not there until this call; the page then arranges its segments again to
    // make room for it.
    all<PlaceOrderTotal>().first()->drawMemoInput();
    page->reorderFlows();
    app.type("OrderMemo", "Ring twice");
    EXPECT_EQ(page->getPayInfo(), (Json{{"payComments", "Ring twice"}}));
}

}  // namespace
