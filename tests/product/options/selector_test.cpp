/*
 * Drives the option selector through the screen against a demo shop and compares what is shown
 * with the requests sent and the cart the shop keeps. A test usually fetches a product, opens the
 * selector on it, taps labels or identifiers and then reads the price, the button or the last
 * request. Replies can be held, refused or replaced, which is how late and failed stock checks are
 * staged; recover() ends that and lets held replies through. The later tests cover the ways in and
 * out: quick buy from a card, edits of a cart line, the address dialog of a presale, other
 * languages and a pad.
 */
#include "app/core/i_context.h"
#include "catalog/filter/cate_filter_handler.h"
#include "catalog/filter/cate_newest_model.h"
#include "demo/records/customers.h"
#include "platform/device/device.h"
#include "platform/json/record.h"
#include "product/options/quick_buy.h"
#include "product/options/quick_option_selector_view_controller.h"
#include "product/product_handler.h"
#include "search/search_handler.h"
#include "tests/walk/customer_test.h"
#include "toolkit/controls/stepper.h"
#include "toolkit/media/photo_browser.h"
#include "toolkit/overlays/form_sheet.h"
#include "toolkit/text/label.h"
#include "toolkit/window/window.h"
#include "ui/cells/prod_cell.h"
#include "ui/popups/pop_win_handler.h"
#include "user/currency/currency_handler.h"
#include "user/kq_user.h"
#include "user/user_handler.h"

namespace {

constexpr auto stockPath = "/index.php?com=ajax&t=getStock";
constexpr auto editPath = "/index.php?com=shopcart&t=submitEditCartAttr";

class Selector : public CustomerTest {
protected:
    void SetUp() override { startIn("en-GB"); }

    // The reply is written into a local by reference, so the app has to settle before the record
    // is returned.
    Json product(const QString& id) {
        Json record;
        KQCloud::getProdJson(id, [&](const Json& reply) { record = reply.result(); });
        app.settle();
        return record;
    }
    // Passing a cart line makes this an edit with an Update button; without one the selector adds
    // to the cart.
    Ref<QuickOptionSelectorViewController> open(const Json& record, const Json& cartLine = {}) {
        const auto selector =
            make<QuickOptionSelectorViewController>(record["options"], record, cartLine, cartLine.isDict());
        PopWinHandler::popFromBottomCareStatusBar(selector, selector->dialogHeight());
        // Gives the selector time to come up and its first stock reply time to arrive, since tests
        // read the price straight after this.
        clock.advance(patience);
        return selector;
    }

    // The view has to be there, as the result of find is used unchecked. Where it may be missing,
    // ask find first.
    QString shown(const QString& identifier) { return app.find(identifier)->shownText(); }
    QString price() { return shown("SelectorPrice"); }
    bool isOpen() { return bool(app.find("SelectorButton")); }
    void setQuantity(int quantity) { inSight<Stepper>().first()->setValue(quantity); }
    // Requests gather over the whole test, so last() and count() include those of selectors opened
    // earlier.
    AskedRequests added() { return shop.requests("ajax", "addToCart"); }
    // "ID 2 x PRICE", as the shop keeps them.
    QStringList cartLines() {
        QStringList lines;
        // Asks the shop instead of reading the screen, so a wrong display cannot confirm itself.
        for (const Json& item : KQCloud::get("/index.php?com=shopcart&t=getCartProduct").path("result.cart_items"))
            lines.append(format("%@ %i x %@", item["cart_id"].toText(), int(item["qty"].toInt()),
                                item.path("product.format_final_price").toText()));
        return lines;
    }
};

TEST_F(Selector, OpensFromAListAndFillsTheCartAtThePriceShown) {
    tap("HomeAllCategories");
    tap(text("ALL"));
    tap("TopRightItem");
    tap(inSight<ProdCell>().value(2)->buyBtn);
    EXPECT_EQ(price(), "US$386.10");
    EXPECT_EQ(shown("SelectorReferencePrice"), "US$429.00");

    tap("OptionValue101");
    tap("OptionValue602");
    // Choosing options leaves this at 0; it turns to 1 once the customer has picked a warehouse
    // herself.
    EXPECT_EQ(shop.requests(stockPath).last().param("selectWarehouse"), "0");
    tap("US Direct");
    EXPECT_EQ(shop.requests(stockPath).last().param("selectWarehouse"), "1");
    EXPECT_EQ(price(), "US$410.10");
    tap("StepperPlus");
    app.keepPicture("selector-from-list");
    tap(text("PREORDER"));

    EXPECT_FALSE(isOpen());
    // The price in the cart is that of one piece, equal to the price shown before the button was
    // tapped.
    EXPECT_EQ(cartLines(), QStringList("1010{1}101{6}602@USA 2 x US$410.10"));
    EXPECT_EQ(IContext::getCtx()->user->shopcartNum, 2);
    EXPECT_EQ(added().last().param("poaDesc"), "Red|Three batteries and a carrying case");
    EXPECT_TRUE(added().last().param("image_url").contains("camera-red"));
}

TEST_F(Selector, OnlyTheNewestStockReplyCountsAndNothingIsBoughtBeforeIt) {
    open(product("1008"));
    // The option code extends the path, so the stock requests of the two sizes can be held and
    // released separately.
    const QString middle = stockPath + QString("&poa=POA108502"), large = stockPath + QString("&poa=POA108503");
    // In the first round the replies come in the order of the taps. In the second the reply for
    // 512 GB comes first and the one for 256 GB after it, which must not replace the newer price.
    for (const bool isOvertaken : {false, true}) {
        shop.hold(middle);
        shop.hold(large);
        tap("256 GB");
        tap("512 GB");
        shop.release(isOvertaken ? large : middle);
        if (!isOvertaken) {
            // With the newest reply still held, the tap just says that stock is being checked, and
            // the price is not yet that of 512 GB.
            tap("SelectorButton");
            EXPECT_TRUE(app.seesPart("Checking stock"));
            EXPECT_EQ(price(), "US$263.12");
        }
        // The released reply is dealt with before the other one is let go, which fixes their
        // order.
        app.settle();
        shop.recover();
        app.settle();
        EXPECT_EQ(price(), "US$373.12");
    }
    // The tap made during the check must not be saved up and carried out when the reply arrives.
    EXPECT_TRUE(added().isEmpty());
    EXPECT_EQ(shown("SelectorButton"), text("PREORDER"));
}

TEST_F(Selector, AFailedStockRequestIsShownAndEndsTheChecking) {
    shop.reply(stockPath, refusal("Try later."));
    open(product("1077"));
    EXPECT_TRUE(app.sees("Try later."));
    EXPECT_EQ(shown("SelectorStock"), "");
    EXPECT_EQ(shop.requests(stockPath).last().param("poa"), "SKU001077");
    shop.recover();
    // After a failed check the first tap adds nothing, even though the shop answers again; it
    // takes a second tap to buy.
    tap("Continue");
    EXPECT_TRUE(added().isEmpty());
    tap("Continue");
    // This product was asked for by its SKU, and without chosen options the parameter is left out
    // instead of sent empty.
    EXPECT_FALSE(added().last().has("opt_value"));
}

TEST_F(Selector, ALineIsChangedOnlyOnceItsOwnPriceHasBeenShown) {
    shop.reply(stockPath, refusal("Try later."));
    open(product("1010"), {{"cart_id", "1010{1}101{6}602"}, {"attributes", "Red"}});
    // Without a stock reply the product's own price is shown, 24 dollars below that of the options
    // in this line.
    EXPECT_EQ(price(), "US$386.10");
    shop.recover();
    // The tap fetches the stock reply that failed before. As it changes the price on the screen,
    // it must not send the edit as well.
    tap("Update");
    EXPECT_EQ(price(), "US$410.10");
    EXPECT_TRUE(shop.requests(editPath).isEmpty());
}

TEST_F(Selector, TheButtonRefusesWhatCannotBeBought) {
    Json hoodie = product("1011");
    // Removing a key leaves a pair whose values can both still be tapped but which is no longer a
    // combination.
    open(hoodie.set("options_poa", Json(hoodie["options_poa"]).remove("104.203")));
    tap("XL");
    tap("Sold Out");
    EXPECT_FALSE(app.sees(text("MSG.QTY.INVIDATE")));

    // The reply for M is held until L has been tapped. Coming late, it must not make the button
    // buyable again.
    shop.hold(stockPath);
    tap("M");
    tap("L");
    shop.recover();
    tap("Sold Out");
    EXPECT_TRUE(app.sees(text("MSG.NO.STOCKS")));

    // Zero stock alone keeps the button on Continue but brings the quantity down to 0, so the tap
    // is refused for its quantity.
    shop.reply(stockPath, success(Json{{"stocks", 0}}));
    tap("S");
    tap("Continue");
    EXPECT_TRUE(app.sees(text("MSG.QTY.INVIDATE")));

    shop.recover();
    tap("M");
    // Set directly, the stepper takes 301, one over the limit. The refusal comes from the button,
    // and after one step down 300 goes through.
    setQuantity(301);
    tap("Continue");
    EXPECT_TRUE(app.sees(text("ITEM.300.LIMIT")));
    EXPECT_TRUE(added().isEmpty());
    tap("OK");
    tap("StepperMinus");
    tap("Continue");
    EXPECT_EQ(added().last().param("qty"), "300");
}

TEST_F(Selector, TiersPriceTheQuantityAsTheCartDoes) {
    const auto sheet = FormSheet::of(open(product("1027")));
    const double closedHeight = sheet->size().height();
    tap("Buy3Save");
    // Unfolding the tiers makes the sheet 60 higher, and the button must still end at 657 on the
    // screen.
    EXPECT_EQ(sheet->size().height(), closedHeight + 60);
    EXPECT_EQ(app.find("SelectorButton")->absBottom(), 657);
    // Tapping a tier sets the quantity at which it begins, here 10. One step down gives 9 and the
    // dearer price, which the cart line below confirms.
    tap("11.43");
    EXPECT_EQ(price(), "US$11.43");
    tap("StepperMinus");
    EXPECT_EQ(price(), "US$12.34");
    tap("Continue");
    EXPECT_TRUE(cartLines().value(0).endsWith(" 9 x US$12.34"));

    CurrencyHandler::setCurrentCurrency("EUR");
    open(product("1027"));
    setQuantity(30);
    EXPECT_EQ(price(), "€9.56");
}

TEST_F(Selector, TiersEndAtTheLimitAndDoNotOutliveTheirCombination) {
    CurrencyHandler::setCurrentCurrency("RUB");
    const QString symbol = CurrencyHandler::currency().icon;
    // The tiers are out of order on purpose, and sorted as text 10 would come before 2. The price
    // on opening is that of the tier for 2.
    const Json tiers{{"10", "70"}, {"2", "90"}, {"5", "80"}};
    shop.reply(stockPath, success(Json{{"stocks", 6}, {"poa_clear_stock", 1}, {"wsPrice", tiers}}));
    open(product("1027"));
    EXPECT_EQ(price(), "90 " + symbol);
    tap("Buy3Save");
    // This tier needs 10 pieces, but clear stock limits the purchase to the 6 there are.
    tap("70");
    EXPECT_TRUE(app.sees("You can buy at most 6."));
    tap("OK");

    // This reply has no tiers. If the old ones lived on, 5 pieces would cost 80 instead of 133.
    shop.reply(stockPath, success(Json{{"stocks", 6}, {"poa_price", 1.5}, {"format_poa_price", "133"}}));
    tap("L");
    setQuantity(5);
    EXPECT_EQ(price(), "133");
    EXPECT_FALSE(app.find("Buy3Save"));
}

TEST_F(Selector, AVipPaysHerPriceUpToItsLimit) {
    open(product("1015"));
    EXPECT_EQ(price(), "US$45.56");
    tap("Cancel");

    logIn();
    open(product("1015"));
    EXPECT_EQ(price(), "US$38.73");
    EXPECT_TRUE(app.sees("(2 left)"));
    app.keepPicture("selector-vip");
    tap("Continue");
    EXPECT_TRUE(cartLines().last().endsWith(" 1 x US$38.73"));

    open(product("1015"));
    // Of the 2 left, one went into the cart above. Asking for 2 more is one too many, so no second
    // request may be sent.
    tap("StepperPlus");
    tap("Continue");
    EXPECT_TRUE(app.seesPart("With those in your cart"));
    EXPECT_EQ(added().count(), 1);
}

TEST_F(Selector, TheStruckPriceIsTheUsualOneForAVipAndMissingWithoutADiscountOrOverseas) {
    const Json stock = Json::parse(R"({"stocks": 9, "discount": 10, "format_poa_ori_price": "US$50.00",
        "vip_info": {"level": 2, "format_products_final_price": "US$45.00"}})");
    // Each change is merged over the reply above. The price to strike out depends on whether the
    // customer's level reaches the 2 in vip_info, and without a discount or with an overseas stock
    // there is none.
    const std::tuple<Json, int, QString> cases[] = {{Json::dict(), 1, "US$50.00"},
                                                    {Json::dict(), 2, "US$45.00"},
                                                    {Json{{"discount", 0}}, 1, ""},
                                                    {Json{{"isOversea", 1}}, 1, ""}};
    for (const auto& [change, level, struck] : cases) {
        IContext::getCtx()->user->isVipUser = true;
        IContext::getCtx()->user->vipLevel = level;
        shop.reply(stockPath, success(Json(stock).merge(change)));
        open(product("1015"));
        EXPECT_EQ(app.find("SelectorReferencePrice") ? shown("SelectorReferencePrice") : "", struck);
        tap("Cancel");
    }
}

TEST_F(Selector, TickedAccessoriesGoAlong) {
    open(product("1017").set("checkedAccAttrIds", QStringList({"9001", "9002"})));
    EXPECT_EQ(shop.requests(stockPath).last().param("selectWarehouse"), "1");
    // 9001 was ticked beforehand and is unticked by this tap. With 9003 added, 9002 and 9003
    // remain, so two accessory lines and two pictures are expected.
    tap("Accessory9001");
    tap("Accessory9003");
    EXPECT_TRUE(app.sees("US$9.75"));
    // Changing an option afterwards must leave the ticks as they are.
    tap("OptionValue104");
    tap("Continue");
    QStringList prices;
    for (const QString& line : cartLines()) prices.append(line.section(' ', -1));
    EXPECT_EQ(prices, QStringList({"US$83.30", "US$0.00", "US$9.75"}));
    EXPECT_EQ(added().last().param("accProdImgs").count("http"), 2);
}

TEST_F(Selector, ASoldOutSizeOnTheWayLeavesTheQuantityAsItWas) {
    open(product("1011"), {{"cart_id", "1011{1}104{2}202"}, {"quantity", 3}});
    // The terms of a sold out size have quantity 0. If that replaced the 3 wanted, the next size
    // in stock would start from 1.
    for (const char* choice : {"OptionValue104", "XL"}) tap(choice);
    EXPECT_EQ(shown("SelectorButton"), text("LABEL.QUICKOPTION.SOLDOUT"));
    tap("L");
    tap("Update");
    EXPECT_EQ(shop.requests(editPath).last().param("quantity"), "3");
}

TEST_F(Selector, AnEditStartsFromTheLineAndClosesOnlyWhenTheShopAgrees) {
    // Puts the line in the cart by a direct request, so the edit starts from a record made by the
    // shop.
    KQCloud::get("/index.php?com=ajax&t=addToCart",
                 {{"pid", "1003"}, {"opt_value", "1-111|6-602"}, {"warehouse", "UK"}, {"qty", 2}});
    const Json line = KQCloud::get("/index.php?com=shopcart&t=getCartProduct").path("result.cart_items").at(0);
    const auto selector = open(product("1003"), line["product"]);
    int told = 0;
    selector->setOnCartEditSuccess([&] { ++told; });
    EXPECT_EQ(price(), "US$160.08");

    tap("One battery");
    tap("StepperPlus");
    // A refused edit leaves the selector open and the callback uncalled, so the same change can be
    // sent again.
    shop.reply(editPath, refusal("Not now."));
    tap("Update");
    EXPECT_TRUE(app.sees("Not now."));
    EXPECT_EQ(told, 0);
    EXPECT_FALSE(shop.requests(editPath).last().has("is_cart"));

    shop.recover();
    shop.hold(editPath);
    tap("Update");
    // Closing the selector does not take back an edit on its way. When the shop agrees later, the
    // callback still has to run, and just once.
    tap("Cancel");
    clock.advance(patience);
    EXPECT_FALSE(isOpen());
    shop.recover();
    clock.advance(patience);
    EXPECT_EQ(told, 1);
    EXPECT_EQ(cartLines(), QStringList("1003{1}111{6}601@UK 3 x US$136.08"));

    // After this call the edit request carries is_cart, which the edits above leave out.
    open(product("1003"), line["product"])->setToPlaceOrderEdit();
    tap("WarehouseCN");
    tap("Update");
    EXPECT_EQ(shop.requests(editPath).last().param("warehouse"), "CN");
    EXPECT_EQ(shop.requests(editPath).last().param("is_cart"), "1");
    EXPECT_EQ(shop.requests(editPath).last().param("selectWarehouse"), "1");
}

TEST_F(Selector, APresaleAsksForAnAddressInstead) {
    open(product("1034"));
    tap("Alert Me");
    // An address without a dot in its domain is refused on the spot, before a request goes out.
    app.type("AlertMeMail", "noah@shop");
    app.keepPicture("alert-me-wide");
    tap("Submit");
    EXPECT_TRUE(app.sees(text("ERRMSG.CONTACT.MAILINVAL")));
    EXPECT_TRUE(shop.requests("customer", "AddPre").isEmpty());

    app.type("AlertMeMail", ".org ");
    shop.reply("/index.php?com=customer&t=AddPre", refusal("Not now."));
    tap("Submit");
    EXPECT_TRUE(app.sees("Not now."));
    shop.recover();
    tap("Submit");
    EXPECT_TRUE(app.sees("We will write to you when it goes on sale."));
    EXPECT_FALSE(app.find("AlertMeMail"));
    EXPECT_EQ(shop.requests("customer", "AddPre").last().param("email"), "noah@shop.org");
    EXPECT_TRUE(added().isEmpty());

    logIn();
    // A customer who is logged in needs to type nothing, as her own address is already filled in.
    ProductHandler::showAlertMeDialog(product("1034"));
    clock.advance(patience);
    tap("Submit");
    EXPECT_EQ(shop.requests("customer", "AddPre").last().param("email"), DemoCustomer::demoEmail);
}

TEST_F(Selector, ThePictureOpensAtTheChosenColour) {
    open(product("1003"));
    tap("OptionValue111");
    tap("SelectorPicture");
    // An assertion, because the next line uses the browser without checking it.
    ASSERT_TRUE(app.top<PhotoBrowser>());
    EXPECT_EQ(app.top<PhotoBrowser>()->current(), 2);
    EXPECT_TRUE(app.sees("Black"));
}

TEST_F(Selector, OneQuickBuyRunsAtATimeAndAReusedButtonKeepsItsNewProduct) {
    constexpr auto offerPath = "/index.php?com=data&t=getDetailDynamic";
    const auto card = [](const char* id) { return make<Record>(Json{{"products_id", id}}); };
    const auto button = app.top()->view()->addSubview(make<QuickBuy>(QRectF(100, 100, 40, 40)));
    button->setCellProd(card("404"), nullptr);
    tap(button);
    EXPECT_TRUE(app.sees("This product is not on sale."));

    shop.hold(offerPath);
    button->setCellProd(card("1020"), nullptr);
    tap(button);
    // The button gets another product while the offer for 1020 is on its way, as happens when a
    // list reuses its cells. The tap that follows must not start a second purchase.
    button->setCellProd(card("1009"), nullptr);
    tap(button);
    shop.recover();
    clock.advance(patience);
    // One request was for 404 and one for 1020. The price is that of 1020, the product tapped;
    // 1009 costs US$32.00, as seen further down.
    EXPECT_EQ(shop.requests(offerPath).count(), 2);
    EXPECT_EQ(price(), "US$8.99");
    tap("Cancel");

    shop.hold(offerPath);
    tap(button);
    // She moves to another screen before the offer arrives, so the selector must not open there.
    app.open<KelbViewController>();
    shop.recover();
    clock.advance(patience);
    EXPECT_FALSE(isOpen()) << "over what she has gone on to";
    app.top<KelbViewController>()->doBackPrev();
    clock.advance(patience);
    tap(button);
    EXPECT_EQ(price(), "US$32.00");
    tap("Cancel");

    const Ref<SearchHandler> search = IContext::getCtx()->searchHandler;
    // The filter and the search come up through their own handlers, so a check for a newly opened
    // screen may not be enough to notice them.
    const std::pair<std::function<void()>, std::function<void()>> covers[] = {
        {[] { CateFilterHandler::showFilter(make<CateNewestModel>()); }, &CateFilterHandler::closeFilter},
        {[&] { search->show(); }, [&] { search->hide(); }}};
    for (const auto& [cover, uncover] : covers) {
        shop.hold(offerPath);
        tap(button);
        cover();
        shop.recover();
        clock.advance(patience);
        EXPECT_FALSE(isOpen()) << "over the filter or the search";
        uncover();
        clock.advance(patience);
    }
}

TEST_F(Selector, NothingIsCutOffInOtherLanguages) {
    for (const QString language : {"en-GB", "de-DE", "ar-AR"}) {
        app.restart({.userDefaults = {{UserKey::language, language}}});
        for (const QString id : {"1003", "1001", "1017", "1027", "1011"}) {
            open(product(id));
            if (app.find("Buy3Save")) tap("Buy3Save");
            // Looks just at labels of one line in the front window, so text in the screen behind
            // the selector does not count.
            for (const auto& label : inSight<Label>())
                if (label->window() == Window::key() && label->lines() == 1)
                    EXPECT_FALSE(label->isCutOff()) << qPrintable(label->text());
            app.keepPicture("selector-" + id + '-' + language);
            tap(text("CANCEL"));
        }
        ProductHandler::priceAlertSaveWishList("1034");
        ProductHandler::showAlertMeDialog(product("1034"));
        clock.advance(patience);
        app.keepPicture("alert-me-" + language);
    }
}

TEST_F(Selector, OnAPadItSpansTheLowerEdge) {
    app.restart({.device = [](Device& device) {
        device.kind = Device::Kind::Pad;
        device.portraitSize = {768, 1024};
    }});
    for (const QString id : {"1003", "1017", "1027"}) {
        open(product(id));
        if (app.find("Buy3Save")) tap("Buy3Save");
        app.keepPicture("selector-pad-" + id);
        // The button keeps 10 from the edges of the 768 by 1024 screen: 768 - 20 = 748 and 1024 -
        // 10 = 1014.
        EXPECT_EQ(app.find("SelectorButton")->width(), 748);
        EXPECT_EQ(app.find("SelectorButton")->absBottom(), 1014);
        tap("Cancel");
    }
}

}  // namespace
