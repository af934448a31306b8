/*
 * Drives the address book, the address form and the country row through the running app, against a
 * test shop, and checks what is sent, kept, announced and shown. Tests script the shop before a
 * tap, with a refusal, a lost answer or a held one, and let it recover afterwards, so the order of
 * these calls is the scenario. Time passes by a clock that the tests advance themselves. The
 * fixture opens the form for an order and the list as a chooser, whose picks gather in one list of
 * strings for the test to compare.
 */
#include "app/net/address.h"
#include "account/address/address_list_view_controller.h"
#include "account/address/address_modify_view_controller.h"
#include "account/address/country_select_view.h"
#include "app/core/i_context.h"
#include "app/core/notify.h"
#include "app/net/assumed.h"
#include "app/store/cache_handler.h"
#include "platform/queues/clock.h"
#include "tests/checkout/checkout_test.h"
#include "tests/support/cut_off_texts.h"
#include "tests/support/heard.h"
#include "tests/support/sight.h"
#include "tests/support/test_web.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/text/text_field.h"
#include "toolkit/touch/touch.h"
#include "toolkit/window/phone_screen.h"
#include "user/kq_user.h"
#include "user/session_renewal.h"

namespace {

using Field = AddressModifyViewController::ResponseField;

constexpr auto savePath = "/index.php?com=customer&t=saveCustomerAddress";
// The tests rely on this country having zones, with Queensland as 1028, and on the next one having
// none, so that a form for it can be saved without choosing any.
constexpr auto australia = "36";
constexpr auto albania = "8";

class Addresses : public CheckoutTest {
protected:
    // Call it after the steps whose announcements do not matter. Both names are listened for, so
    // comparing the heard names with a list of one also proves that the other was not sent.
    static Ref<Heard> listen() {
        return make<Heard>(QStringList{Notify::cartAddressChange.name, Notify::shopCartAddressChange.name});
    }
    // Asks for the book on each call, so after a save it tells what the shop holds and not what
    // the form shows. The index counts from 0 in the order of the answer, and the customer must be
    // logged in.
    static Json miasAddress(int index) { return KQCloud::get(Assumed::path("addressList")).rows().at(index); }
    static Ref<KQUser> user() { return IContext::getCtx()->user; }

    Ref<CountrySelectView> countryRow() { return app.find("CountryLine")->superview().as<CountrySelectView>(); }
    QString typed(const QString& field) { return app.find<TextField>(field)->text(); }
    // Without an address the form is for a new one. The field is the input that is to be edited at
    // once. Both flags are set on the form after it has opened, before the test touches it.
    void openCartForm(const Json& address = {}, Field field = Field::None) {
        const auto form = app.open<AddressModifyViewController>(address, field);
        form->setIsShopCart(true);
        form->setIsEmptyAdd(true);
    }
    void openChooser() {
        // Each pick adds two entries, the address id and then its country id: choosing 502 gives
        // "502", "276". The list is not emptied between two choosers of one test.
        app.open<AddressListViewController>()->setOnDefChange(
            [this](const QString& id, const QString& countryId) { picked << id << countryId; });
    }

    QStringList picked;
};

TEST_F(Addresses, ACountryRowHearsOnlyItsOwnPickerAndANewCountryBringsItsFirstZone) {
    app.start();
    const auto screen = app.open<KelbViewController>();
    // The zone asked for does not exist, so this row falls back to Alabama. It must still have
    // that at the end, although the other row's pickers have changed zone and country meanwhile.
    const auto other = screen->containerView()->addSubview(make<CountrySelectView>("840", QString("no such zone")));
    other->setY(200);
    const auto row = screen->containerView()->addSubview(make<CountrySelectView>(australia, QString("")));
    QStringList told;
    row->onCountryChange = [&](const QString& id) { told << "country " + id; };
    row->onCountryObjChange = [&](const Country& country) { told << country.isoCode; };
    row->onChangeZone = [&](const QString& id) { told << "zone " + id; };
    EXPECT_EQ(row->getZoneId(), "");

    app.tap("ZoneLine");
    app.tap("Queensland");
    app.tap("CountryLine");
    app.tap("Argentina");
    // Picking Queensland tells the zone. Picking Argentina tells the country's id and then the
    // country itself, but not the zone 1001 that comes with it: a caller who needs that one has to
    // ask the row, as the next line does.
    EXPECT_EQ(told, (QStringList{"zone 1028", "country 32", "AR"}));
    EXPECT_EQ(row->getZoneId(), "1001");
    EXPECT_EQ(other->getSelectedZone()->name, "Alabama");

    row->setCountryId("unknown");
    row->setZoneId("1028");
    // Neither of these two setters calls back: the three entries are still those of the taps.
    EXPECT_EQ(told.size(), 3);
    row->setCountryId(albania);
    EXPECT_FALSE(row->getSelectedZone());
}

TEST_F(Addresses, AGuestsAddressIsSentKeptAndAnnouncedWithTheNewOrder) {
    startAsGuest({.userDefaults = {{"givenName", "Noah"}, {"familyName", "Berg"}}});
    openCartForm();
    const auto heard = listen();
    app.tap("AddressSave");
    // A save without a country ends at the form: nothing is announced and no address is kept for
    // the order.
    EXPECT_TRUE(app.sees("Please choose a country."));
    EXPECT_TRUE(heard->names.isEmpty());
    EXPECT_TRUE(IContext::getCtx()->cacheHandler->get("LocalAddress").isNothing());

    countryRow()->setCountryId(albania);
    EXPECT_FALSE(app.find("ZoneLine")) << "There are no zones to choose from";
    // Measured while there is no zone line. With Australia the line appears and pushes the city
    // further down the screen, which the comparison below proves.
    const double city = toScreen({}, app.find("AddressCity")).y();
    app.keepPicture("address-without-zones");
    countryRow()->setCountryId(australia);
    EXPECT_GT(toScreen({}, app.find("AddressCity")).y(), city);
    countryRow()->setZoneId("1028");
    // The line break stands for the return key. It ends the input of the city and moves the
    // editing on to the first address line.
    app.type("AddressCity", "Cairns\n");
    EXPECT_TRUE(app.find<TextField>("AddressLine1")->isEditing());
    // The spaces around the street are typed on purpose: the request below must carry "3 Reef
    // Road" without them.
    app.type("AddressLine1", " 3 Reef Road ");
    app.type("AddressLine2", "Unit 9");
    app.type("AddressPostcode", "4870");
    app.type("AddressTelephone", "0755501234");
    app.tap(text("ADDRESS.SET.DEFAULT"));
    app.tap("AddressSave");
    app.waitForScreens();

    Json sent = shop.requests(savePath).last().params;
    // The two parameters that belong to the path are taken out, and the rest is compared as a
    // whole, so a field too many fails as surely as a missing one. The street goes along empty
    // although its input was not shown, and the full name is put together from "Noah" and "Berg".
    EXPECT_EQ(sent.remove("com").remove("t"), (Json{{"full_name", "Noah Berg"},
                                                    {"first_name", "Noah"},
                                                    {"last_name", "Berg"},
                                                    {"address", "3 Reef Road"},
                                                    {"address2", "Unit 9"},
                                                    {"entry_street", ""},
                                                    {"postcode", "4870"},
                                                    {"city", "Cairns"},
                                                    {"country_id", australia},
                                                    {"zone_id", "1028"},
                                                    {"telephone", "0755501234"},
                                                    {"zone_name", "Queensland"},
                                                    {"default", "1"},
                                                    {"is_shopcart", "1"}}));
    // The values stand in the order of the fields of Address, so a new field in the middle of that
    // type would shift them here.
    const Address kept = {"Noah Berg", "3 Reef Road", "Unit 9",     australia,   "1028",
                          "Cairns",    "4870",        "Queensland", "0755501234"};
    EXPECT_EQ(IContext::getCtx()->cacheHandler->get("LocalAddress"), kept.toJson());
    // A guest's save is told as cartAddressChange only. Its payload carries the shop's new order,
    // in which country 36 has become "AU".
    ASSERT_EQ(heard->names, QStringList{Notify::cartAddressChange.name});
    EXPECT_EQ(heard->payloads[0].json().result()["default_shipping_country_code"], Json("AU"));
    EXPECT_EQ(app.top()->className(), "HomeViewController");
}

TEST_F(Addresses, TheStreetInputShowsInTheMiddleEastOrWhenAskedForAndTheAskedInputIsEdited) {
    startAsCustomer();
    openCartForm(miasAddress(0), Field::Telephone);
    EXPECT_TRUE(app.find<TextField>("AddressTelephone")->isEditing());
    EXPECT_FALSE(app.sees(text("ADDRESS.STREET")));
    // The position of the button is taken before the country changes. Once the street input has
    // come in above it, the button must stand lower, or the two would overlap.
    const double saveY = app.find("AddressSave")->y();
    countryRow()->setCountryId("682");
    EXPECT_TRUE(app.sees(text("ADDRESS.STREET")));
    EXPECT_GT(app.find("AddressSave")->y(), saveY);

    // Here the street is asked for by name, so its input is there and being edited without any
    // change of country in the form.
    openCartForm(miasAddress(1), Field::Street);
    EXPECT_TRUE(app.find<TextField>("AddressStreet")->isEditing());
    app.type("AddressStreet", "Backyard");
    app.tap("AddressSave");
    EXPECT_EQ(miasAddress(1)["entry_street"], Json("Backyard"));
}

TEST_F(Addresses, AStateStaysWithoutItsIdOutsideOurListAndWhenItsCountryIsChosenAgain) {
    startAsCustomer();
    for (const auto& [state, zoneId] : {std::pair{"Arizona", "1976"}, {"Armed Forces Europe", ""}}) {
        // The address comes without a zone id, only with the name of its state. "Arizona" is found
        // in the list and sent as 1976; "Armed Forces Europe" is not in it and goes out by name
        // with an empty id. Choosing the same country again must not put the country's first zone
        // in its place.
        openCartForm(miasAddress(0).remove("entry_zone_id").set("entry_state", state));
        app.tap("CountryLine");
        app.tap("United States");
        app.tap("AddressSave");
        app.waitForScreens();
        EXPECT_EQ(shop.requests(savePath).last().param("zone_name"), state);
        EXPECT_EQ(shop.requests(savePath).last().param("zone_id"), zoneId);
    }
}

TEST_F(Addresses, ThePositionFillsTheFormOrSaysThatItCannot) {
    openCartForm();
    app.tap("AddressLocate");
    EXPECT_TRUE(app.sees(text("ADDRESS.NO.POSITION")));

    kits.answer("position.ask", {{"latitude", -16.9}, {"longitude", 145.8}});
    // The place names its state only as "QLD" and its country as "AU", from which the form must
    // find zone 1028. It has no postcode, so the one typed before has to survive the filling.
    kits.answer("position.place",
                {{"street", "3 Reef Road"}, {"city", "Cairns"}, {"state", "QLD"}, {"countryCode", "AU"}});
    app.type("AddressPostcode", "4870");
    app.tap("AddressLocate");
    EXPECT_EQ(
        (QStringList{typed("AddressLine1"), typed("AddressCity"), typed("AddressPostcode"), countryRow()->getZoneId()}),
        (QStringList{"3 Reef Road", "Cairns", "4870", "1028"}));
}

TEST_F(Addresses, ANewAddressWhoseAnswerIsLostIsSavedOnce) {
    startAsCustomer();
    app.open<AddressListViewController>();
    // Counted before anything is added, since the proof at the end is one row more after three
    // attempts to save.
    const int count = KQCloud::get(Assumed::path("addressList")).rows().count();
    app.tap("AddressAdd");
    countryRow()->setCountryId(albania);
    for (const auto& [field, words] : {std::pair("AddressFirstName", "Mia"),
                                       {"AddressLastName", "Lee"},
                                       {"AddressLine1", "3 Reef Road"},
                                       {"AddressCity", "Tirana"},
                                       {"AddressPostcode", "1001"},
                                       {"AddressTelephone", "042200000"}})
        app.type(field, words);
    const auto save = [this] {
        app.tap("AddressSave");
        app.waitForScreens();
        clock.advance(6);
    };
    shop.drop(savePath);
    save();
    EXPECT_EQ(typed("AddressCity"), "Tirana");

    shop.recover();
    // The shop does save this time and only its answer is lost. As the list cannot be had either,
    // the form has no way to find out, and must keep what was typed.
    shop.cutShort(savePath);
    shop.drop(Assumed::path("addressList"));
    save();
    EXPECT_EQ(typed("AddressCity"), "Tirana");
    shop.recover();
    // The third attempt meets a shop that already has the address. It must end as a success, back
    // in the list, without a second "Mia Lee" in the book.
    save();
    EXPECT_TRUE(app.sees("Mia Lee"));
    EXPECT_TRUE(app.top<AddressListViewController>());
    EXPECT_EQ(KQCloud::get(Assumed::path("addressList")).rows().count(), count + 1);
}

// Else it would be saved for a guest's order, and the parcel go to her old address.
TEST_F(Addresses, WhatSheHasTypedStaysWhenTheShopHasEndedHerSession) {
    startAsCustomer();
    for (const bool isForCart : {true, false}) {
        const auto form = app.open<AddressModifyViewController>(miasAddress(0));
        form->setIsShopCart(isForCart);
        form->setIsEmptyAdd(true);
        // Each round uses another city. With the same one, the second round would pass on what the
        // first had saved.
        const QString city = isForCart ? "Tucson" : "Mesa";
        app.find<TextField>("AddressCity")->setText(city);
        shop.endSessions();
        clock.advance(20);
        // The first tap meets the ended session. It only renews the login and says so, and the
        // form stays open with the new city; the second tap is the one that saves.
        app.tap("AddressSave");
        EXPECT_TRUE(app.sees(text("SESSION.RENEWED")));
        clock.advance(6);
        app.tap("AddressSave");
        app.waitForScreens();
        EXPECT_EQ(miasAddress(0)["entry_city"], Json(city));
    }

    // Nor is it saved for a guest when she cannot be logged in again.
    const auto saved = shop.requests(savePath).count();
    openCartForm(miasAddress(0));
    shop.endSessions();
    // With another password at the shop the stored login fails, so the session cannot be renewed.
    // The number of save requests must then stay what it was before.
    shop.withState<DemoCustomers>(
        [](DemoCustomers& all) { all.find(DemoCustomer::demoEmail)->password = "changed elsewhere"; });
    clock.advance(20);
    app.tap("AddressSave");
    EXPECT_TRUE(app.sees(text("SESSION.ENDED")));
    EXPECT_EQ(shop.requests(savePath).count(), saved);
}

TEST_F(Addresses, ARemovedOneDoesNotStayInTheBookWhenAnswersAreLost) {
    startAsCustomer();
    app.open<AddressListViewController>();
    shop.cutShort(Assumed::path("addressDelete"));
    // The shop deletes the address but its answer is lost, and the list cannot be loaded to check.
    // The row has to go all the same, and still be gone when the list loads again with 502 in it.
    shop.drop(Assumed::path("addressList"));
    app.tap("AddressDelete501");
    app.tap(text("OK"));
    EXPECT_FALSE(app.seesPart("Maple Avenue"));
    shop.recover();
    app.tap(text("RELOAD"));
    EXPECT_TRUE(app.find("Address502"));
    EXPECT_FALSE(app.seesPart("Maple Avenue"));
}

TEST_F(Addresses, AHalfTypedOneIsNotLeftWithoutAQuestion) {
    startAsCustomer();
    for (const bool isTyped : {false, true}) {
        openCartForm(miasAddress(0));
        if (isTyped) app.type("AddressLine2", "B");
        app.tap("TopBackBtn");
        app.waitForScreens();
        // An untouched form closes at once. After typing it is still the top screen, as the
        // question lies over it and does not count as a screen.
        EXPECT_EQ(bool(app.top<AddressModifyViewController>()), isTyped);
    }
    // This answers the question left open by the second round. The refused save that follows
    // leaves the changes unsaved, so going back has to ask once more.
    app.tap(text("CANCEL"));
    shop.reply(savePath, refusal("There is no such street."));
    app.tap("AddressSave");
    app.tap("TopBackBtn");
    app.tap(text("CANCEL"));
    // What is on its way to the shop cannot be discarded. She hears what has become of it.
    shop.reply(savePath, refusal("There is no such house."));
    // The answer is held, so that she leaves while the save is under way. The refusal arrives only
    // after the form is gone, and must be shown on whatever screen she is on then.
    shop.hold(savePath);
    app.tap("AddressSave");
    app.tap("TopBackBtn");
    EXPECT_TRUE(app.sees(text("CONTROL.LEAVE.PAGE")));
    app.tap(text("OK"));
    app.waitForScreens();
    EXPECT_FALSE(app.top<AddressModifyViewController>());
    shop.recover();
    app.settle();
    EXPECT_TRUE(app.sees("There is no such house."));
}

TEST_F(Addresses, ChoosingForTheCartTellsThePickAndAnEditClosesFormAndList) {
    startAsCustomer();
    openChooser();
    app.tap("Address502");
    app.waitForScreens();
    EXPECT_EQ(picked, (QStringList{"502", "276"}));
    // Choosing for an order must leave the default address of the book alone.
    EXPECT_TRUE(shop.requests("customer", "setDefaultAddressBook").isEmpty());

    openChooser();
    const auto heard = listen();
    app.tap("AddressDelete501");
    app.tap(text("OK"));
    EXPECT_FALSE(app.seesPart("Maple Avenue"));
    // Deleting in the chooser counts as a change for the order too, but no pick is told.
    EXPECT_EQ(heard->names, QStringList{Notify::shopCartAddressChange.name});

    app.tap("AddressEdit503");
    app.tap("AddressSave");
    app.waitForScreens();
    // The last payload is that of the edit, since the deletion has been heard before it. Saving
    // closes the form and the list under it, and a customer's address is not kept locally as a
    // guest's is.
    EXPECT_EQ(heard->payloads.last().json().result()["default_shipping_country_code"], Json("BR"));
    EXPECT_EQ(app.top()->className(), "HomeViewController");
    EXPECT_TRUE(IContext::getCtx()->cacheHandler->get("LocalAddress").isNothing());
}

TEST_F(Addresses, TheBookAloneSetsTheDefaultAndEachChangeOutdatesCheckoutAndCardToken) {
    startAsCustomer();
    // The first load fails on purpose, so everything below runs on a list that came by way of the
    // reload button.
    shop.drop(Assumed::path("addressList"));
    app.open<AddressListViewController>();
    shop.recover();
    app.tap(text("RELOAD"));
    const auto heard = listen();

    shop.reply("/index.php?com=customer&t=setDefaultAddressBook", refusal("Not now."));
    app.tap("Address502");
    EXPECT_TRUE(app.sees("Not now."));
    // A refused change may not be announced, as the checkout would otherwise take it for done.
    EXPECT_TRUE(heard->names.isEmpty());
    shop.recover();

    // Filled in by hand, so that the empty token below can only come from the change of the
    // default.
    user()->brainTreeClientToken = "for the old address";
    app.tap("Address502");
    EXPECT_TRUE(app.find(text("ADDRESS.DEFAULT"))->isInside(app.find("Address502")));
    EXPECT_EQ(user()->brainTreeClientToken, "");

    app.tap("AddressEdit501");
    // Typing adds to what the field holds, which is why the row ends up with "Apt 7B".
    app.type("AddressLine2", "B");
    app.tap("AddressSave");
    app.waitForScreens();
    EXPECT_TRUE(app.seesPart("48 Maple Avenue, Apt 7B, Phoenix, Arizona, United States, 85004"));
    // An address edited from the book is saved without the mark of an order, and nothing is
    // announced to the checkout.
    EXPECT_FALSE(shop.requests(savePath).last().has("is_shopcart"));
    EXPECT_TRUE(heard->names.isEmpty());
}

TEST_F(Addresses, ALateListDoesNotBringBackTheFormerDefault) {
    startAsCustomer();
    app.open<AddressListViewController>();
    app.tap("AddressEdit501");
    // The list asked for on the way back is made to arrive five seconds late, still with the
    // former default. The next call lifts the delay for the tap on 502, whose answer therefore
    // overtakes it. Advancing the clock by five then lets the old list in.
    shop.delayEvery(1, 5);
    app.tap("TopBackBtn");
    app.waitForScreens();
    shop.delayEvery(100, 5);
    app.tap("Address502");
    clock.advance(5);
    EXPECT_TRUE(app.find(text("ADDRESS.DEFAULT"))->isInside(app.find("Address502")));
}

// The next parcel would go there unseen.
TEST_F(Addresses, ATapForWantOfAnAnswerChoosesNoneOfThoseThatHaveJustCome) {
    checkOutAsCustomer();
    PhoneScreen::open();
    // The point is taken once and used for all clicks, whatever screen lies there by then. That is
    // how a hasty second tap on the checkout's address row lands on a row of the list.
    QPointF place = aimAt("OrderAddress")->point;
    const auto click = [&](double after) {
        clock.advance(after);
        clickWindow(place, Clock::monotonic());
        app.waitForScreens();
    };
    shop.hold(Assumed::path("addressList"));
    click(1);
    // Whether she has already tapped on the empty page or not.
    for (const double wait : {0.8, 1.0}) {
        click(wait);
        ASSERT_TRUE(app.top<AddressListViewController>());
    }
    shop.release(Assumed::path("addressList"));
    app.settle();
    // At 0.3 seconds after the rows have come the click is still ignored. The next, at 1.3
    // seconds, counts as meant, chooses the address and closes the list.
    click(0.3);
    EXPECT_TRUE(app.top<AddressListViewController>());
    click(1);
    EXPECT_FALSE(app.top<AddressListViewController>());

    shop.fail(Assumed::path("addressList"), 503);
    app.tap("OrderAddress");
    // The same with the reload button: the first click loads the list, and the second, 0.2 seconds
    // later, hits a row that has only just appeared in that place.
    place = aimAt(text("RELOAD"))->point;
    shop.recover(Assumed::path("addressList"));
    click(1);
    click(0.2);
    EXPECT_TRUE(app.top<AddressListViewController>());
}

TEST_F(Addresses, AGuestWhoLogsInFromTheFormReturnsToTheListWithHerAddresses) {
    app.start();
    openChooser();
    EXPECT_TRUE(app.sees(text("ADDRESS.NONE")));
    app.tap("AddressAdd");
    app.tap(text("ADDRESS.LOGIN"));
    app.type("LoginMail", DemoCustomer::demoEmail);
    app.type("LoginPass", DemoCustomer::demoPassword);
    app.tap("LoginSubmit");
    app.waitForScreens();
    // The list was opened for a guest and was empty, so her street can only appear if the list
    // loads again after the login.
    EXPECT_TRUE(app.seesPart("Maple Avenue"));
}

TEST_F(Addresses, WhatAGuestHasWrittenStaysWhenSheLogsInFromTheForm) {
    app.start();
    // An address of her order as a guest, which is not in her account's book.
    openCartForm({{"address_book_id", "900"},
                  {"entry_firstname", "Mia"},
                  {"entry_lastname", "Berg"},
                  {"entry_country_id", albania},
                  {"entry_street_address", "Main Street 7"},
                  {"entry_postcode", "1001"}});
    app.type("AddressCity", "Tirana");
    app.tap(text("ADDRESS.LOGIN"));
    logInOnScreen();
    app.waitForScreens();
    ASSERT_TRUE(app.top<AddressModifyViewController>());
    // The login may not fill the form anew from her account, nor may the save afterwards fail
    // because 900 is not in her book.
    EXPECT_EQ(typed("AddressCity"), "Tirana");
    EXPECT_FALSE(app.sees(text("ADDRESS.LOGIN")));
    app.tap("AddressSave");
    app.waitForScreens();
    EXPECT_EQ(app.top()->className(), "HomeViewController");
}

TEST_F(Addresses, NoTextIsCutOffInTheBookOrTheForm) {
    for (const QString language : {"en-GB", "de-DE", "ar-AR"}) {
        const StartOptions options = {.userDefaults = {{UserKey::language, language}}};
        // She logs in once, in the first round. The later rounds restart the app in another
        // language and find her still logged in.
        language == u"en-GB" ? startAsCustomer(options) : app.restart(options);
        app.open<AddressListViewController>();
        app.keepPicture("address-list-" + language);
        // Compared with an empty list instead of a count, so that a failure names the texts that
        // are cut off.
        EXPECT_EQ(cutOffTexts(), QStringList());
        app.tap("AddressEdit504");
        app.keepPicture("address-form-" + language);
        app.waitForScreens();
        EXPECT_EQ(cutOffTexts(), QStringList());
    }
}

TEST_F(Addresses, AGuestSavesAgainWhenTheShopShowsNoBookAfterALostAnswer) {
    startAsGuest({.userDefaults = {{"givenName", "Noah"}, {"familyName", "Berg"}}});
    openCartForm();
    countryRow()->setCountryId(albania);
    for (const char* field : {"AddressLine1", "AddressCity", "AddressPostcode", "AddressTelephone"})
        app.type(field, "1001");
    shop.drop(savePath);
    // The list refuses a guest, so the form cannot look up whether the lost save has arrived. Only
    // the save recovers below: the second tap must send it again although the list still refuses.
    shop.reply(Assumed::path("addressList"), refusal("Please log in first.", "401"));
    app.tap("AddressSave");
    EXPECT_TRUE(app.sees(text("MSG.ANSWER.LOST")));
    shop.recover(savePath);
    app.tap("AddressSave");
    app.waitForScreens();
    EXPECT_EQ(app.top()->className(), "HomeViewController");
}

// The app does not know then whether her login has reached the shop.
TEST_F(Addresses, AGuestSavesOneForHerOrderAlsoWhileTheHomeDataCannotBeHad) {
    startAsGuest({.userDefaults = {{"givenName", "Noah"}, {"familyName", "Berg"}}});
    // The failure has to be in place before the app looks for an account, or it would learn that
    // there is none and the case would not arise.
    shop.fail("/index.php?com=index&t=getIndexData", 503);
    SessionRenewal::lookForAccount();
    openCartForm();
    countryRow()->setCountryId(albania);
    for (const char* field : {"AddressLine1", "AddressCity", "AddressPostcode", "AddressTelephone"})
        app.type(field, "1001");
    app.tap("AddressSave");
    app.waitForScreens();
    EXPECT_EQ(app.top()->className(), "HomeViewController");
}

}  // namespace
