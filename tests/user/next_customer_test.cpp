// Two customers use the app one after the other.

#include "account/address/address_modify_view_controller.h"
#include "app/core/app_session.h"
#include "app/core/app_state.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/net/assumed.h"
#include "app/store/cache_handler.h"
#include "app/util/ex_util.h"
#include "cart/cart_json.h"
#include "cart/cart_requests.h"
#include "cart/local/shopcart_handler.h"
#include "cart/saved/saved_product_list.h"
#include "checkout/page/place_order_view_controller.h"
#include "demo/records/customers.h"
#include "home/wishes/wish_handler.h"
#include "payment/pending_charge.h"
#include "payment/unseen_payment.h"
#include "platform/device/application.h"
#include "platform/net/cookies.h"
#include "platform/store/user_defaults.h"
#include "product/product_price_watcher.h"
#include "reviews/write/write_review_view_controller.h"
#include "routing/route_handler.h"
#include "tests/support/shopper_test.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/screens/screen_registry.h"
#include "user/kq_user.h"
#include "user/login/login_view_controller.h"
#include "user/social/social_login.h"
#include "user/user_keys.h"

namespace {

// Common steps for a change of customer. The tests tell two ways of leaving apart: logOut() is a
// deliberate end, while endSession() leaves it open whether she or someone else comes next.
class NextCustomer : public ShopperTest {
protected:
    static IContext& ctx() { return *IContext::getCtx(); }
    static KQUser& user() { return *ctx().user; }
    static QString text(const QString& key) { return KQLanguage::get(key); }

    // Her weight and height, with which the next review begins.
    static constexpr const char* measureKeys[] = {"UserWeight", "UserWeightIndex", "UserHeight", "UserHeightIndex"};
    // Gives all four keys the same value, so measures() returns "61616161" while they are kept and
    // "" only when each of them is gone.
    static void keepMeasures() {
        for (const char* key : measureKeys) EXUtil::setKey(key, "61");
    }
    static QString measures() {
        QString kept;
        for (const char* key : measureKeys) kept += EXUtil::getVal(key);
        return kept;
    }

    void open(const QString& screen) {
        ctx().rootNavController->push(makeScreen(screen));
        app.waitForScreens();
    }
    // Posts the notification directly and so passes by the question that the logout button asks
    // when a form is unsaved. The wait lets the logout finish.
    void logOut() {
        Notifications::post(Notify::forceLogout);
        clock.advance(6);
    }
    // Changes the password in the shop's records only. The app keeps the old one, so its stored
    // login no longer works.
    void setPassword(const char* password) {
        shop.withState<DemoCustomers>(
            [=](DemoCustomers& all) { all.find(DemoCustomer::demoEmail)->password = password; });
    }
    // The password has to change first, or the app could log in again by itself with the stored
    // one. Opening a page that needs an account then makes the app notice, and it asks her to log
    // in or cancel.
    void endSession() {
        setPassword("elsewhere");
        shop.endSessions();
        clock.advance(60);
        open("MyCouponViewController");
    }
    // Types without emptying the fields, so it needs a sign-up form that has just been opened.
    void signUp(const QString& mail = "new@shop.example") {
        app.type("SignupMail", mail);
        for (const char* field : {"SignupPass", "SignupRepass"}) app.type(field, "secret-1");
        app.tap("SignupSubmit");
        clock.advance(3);
        app.waitForScreens();
    }
};

// With true her session has ended before the sign-up; with false she is still logged in when a
// link opens the form.
class SignUpAfterHer : public NextCustomer, public testing::WithParamInterface<bool> {};

TEST_P(SignUpAfterHer, FindsNothingOfHersThoughSheHasNotLoggedOut) {
    startAsCustomer();
    clock.advance(11);
    // These assertions make sure that she has a heart and a filled cart. Without them the checks
    // at the end would hold even if nothing were cleared.
    ASSERT_TRUE(WishHandler::isProdInWish("1002"));
    ASSERT_GT(user().shopcartNum, 0);
    open("EditProfileViewController");
    // The chain gives all three fields the same text. Further down they are joined, and the result
    // is "" only if each one has been emptied.
    user().brainTreeClientToken = ctx().session->payPhone = ctx().session->payComments = "hers";
    ctx().session->orderWishes["OrderPhone"] = "hers";
    // Declared outside the branch so that the payment is still pending during the sign-up. No
    // message about it may reach the new customer.
    Ref<PendingCharge> charge;
    if (GetParam()) {
        endSession();
        app.tap(text("MENU.LOGIN"));
        app.waitForScreens();
        app.tap("Sign up");
    } else {
        charge = PendingCharge::over(app.top(), Payment::ofCart({}, {}));
        Application::open({.address = "kelbrin://signup"});
        app.waitForScreens();
    }
    signUp();
    EXPECT_EQ(user().usermail, "new@shop.example");
    // Her profile page was open and must be gone, so the new customer lands on the home screen.
    EXPECT_EQ(app.top()->className(), "HomeViewController");
    EXPECT_FALSE(WishHandler::isProdInWish("1002"));
    EXPECT_EQ(user().brainTreeClientToken + ctx().session->payPhone + ctx().session->payComments, "");
    EXPECT_TRUE(ctx().session->orderWishes.isEmpty());
    EXPECT_EQ(user().shopcartNum, 0);
    EXPECT_FALSE(app.sees(text("PAY.IN.DOUBT")));
}

INSTANTIATE_TEST_SUITE_P(, SignUpAfterHer, testing::Bool());

TEST_F(NextCustomer, FindsNothingOfHersWhenTheStartHasNotNamedHerYet) {
    startAsCustomer();
    clock.advance(11);
    SocialLogin::saveNames("Mia", "Walker");
    // Without the start data the app does not learn from the shop who is logged in. Her hearts are
    // already there from the device, as the assertion below shows, and must still be recognised as
    // hers.
    shop.hold("/index.php?com=index&t=getIndexData");
    app.restart({.userDefaults = {{UserKey::notAutoLogin, "0"}}});
    ASSERT_TRUE(WishHandler::isProdInWish("1002"));
    Application::open({.address = "kelbrin://signup"});
    app.waitForScreens();
    signUp();
    EXPECT_EQ(user().usermail, "new@shop.example");
    EXPECT_FALSE(WishHandler::isProdInWish("1002"));
    EXPECT_EQ(EXUtil::getVal(SocialLogin::givenNameKey), "");
    clock.advance(11);
    // A second start shows that her hearts were removed from the device too and not just from
    // memory.
    app.restart();
    EXPECT_FALSE(WishHandler::isProdInWish("1002"));
}

TEST_F(NextCustomer, IsKnownAsAnotherAlsoAfterARestart) {
    startAsCustomer();
    const QString bank = "http://bank.example/";
    Cookies::set(bank, "customer", "hers", 3600);
    keepMeasures();
    endSession();
    app.restart();
    // Ending the session and restarting must keep the cookie, because she may be the one who comes
    // back. It goes only when somebody else signs up.
    EXPECT_EQ(Cookies::forUrl(bank).size(), 1);
    // Entered after her session was over, so it belongs to whoever is using the app now. It must
    // outlive the sign-up that removes her cookie and her measures.
    ctx().session->payPhone = "a guest's";
    Application::open({.address = "kelbrin://signup"});
    app.waitForScreens();
    signUp();
    EXPECT_EQ(Cookies::forUrl(bank).size(), 0);
    EXPECT_EQ(measures(), "");
    EXPECT_EQ(ctx().session->payPhone, "a guest's");
}

// The app ends before it has heard of his sign-up, so hers is still the login that is stored.
TEST_F(NextCustomer, IsNotLoggedInToHerAccountWhenHisOwnSessionIsOver) {
    app.start();
    open("LoginViewController");
    logInOnScreen();
    // Makes sure that her login is in place, as the test is about a stored login that belongs to
    // someone else.
    ASSERT_EQ(EXUtil::getVal(UserKey::userId), "7001");
    Application::open({.address = "kelbrin://signup"});
    app.waitForScreens();
    shop.hold("/index.php?com=login&t=register");
    signUp();
    // The shop has carried out the sign-up, but the app ends before the answer. After the start
    // the session is his while the stored login is still hers.
    app.restart();
    ASSERT_EQ(user().usermail, "new@shop.example");
    shop.endSessions();
    app.restart();
    // With his session over, the stored login would open her account. The app must stay logged out
    // and say that the session has ended.
    EXPECT_FALSE(user().isLogined);
    EXPECT_TRUE(app.sees(text("SESSION.ENDED")));
}

TEST_F(NextCustomer, SeesNoAdvertThatWasMeantForHer) {
    // Two different calls carry the advert, and both have to be ignored when they are answered for
    // a customer who has gone.
    const QString slow = "/index.php?com=event&t=getFloatEvent", summary = Assumed::path("accountSummary");
    const Json advert{{"imgUrl", shop.address("images", "/images/banner/750x400/en/deals.jpg")}};
    const Json forHer = success().set("float_event", advert).set("pop_action", Json::list({advert}));
    startAsCustomer();
    open("EditProfileViewController");
    // One waits until she is back on the home screen, the others come late.
    for (const QString& path : {slow, summary}) shop.reply(path, forHer);
    KQCloud::get(summary);
    for (const QString& path : {slow, summary}) shop.hold(path);
    // Makes the app ask again as after a login, this time with the answers held back.
    Notifications::post(Notify::userLogined, {});
    KQCloud::get(summary, KQCloud::Finish());
    app.settle();
    for (const QString& path : {slow, summary}) shop.fail(path, 503);
    logOut();
    ASSERT_EQ(app.top()->className(), "HomeViewController");
    // Only now do the held answers arrive, with the logout already complete. Neither the popup nor
    // the floating picture may appear.
    shop.recover();
    app.settle();
    clock.advance(1);
    EXPECT_FALSE(app.find("EventPopup"));
    EXPECT_FALSE(app.find("FloatEvent"));
}

TEST_F(NextCustomer, ComesOnceSheHasGivenUpWhatSheIsWriting) {
    startAsCustomer();
    app.open<AddressModifyViewController>(Json());
    // An unsaved entry is what makes the logout ask. The form lies below the account page, so
    // covered screens count too.
    app.type("AddressCity", "Boston");
    open("MyAccountViewController");
    // The order matters: CANCEL leaves her logged in with the form intact, so the question must
    // come a second time before DISCARD logs her out.
    for (const char* answer : {"CANCEL", "DISCARD"}) {
        app.tap(text("ACCOUNT.LOGOUT"));
        EXPECT_TRUE(app.sees(text("CONFIRM.DISCARD")));
        app.tap(text(answer));
        clock.advance(5);
        // Wrapping one side in a QString compares the texts; two plain char pointers would be
        // compared by address.
        EXPECT_EQ(user().isLogined, answer == QString("CANCEL"));
    }
}

TEST_F(NextCustomer, HearsNothingOfHerPaymentAtTheNextStart) {
    startAsCustomer();
    // First she restarts while logged in and must be told of the payment. Then she logs out before
    // the restart, and the same kind of entry must stay silent.
    for (const bool isSheHere : {true, false}) {
        make<UnseenPayment>()->begin();
        // As the former version has kept it.
        if (isSheHere) UserDefaults::set(UserKey::unseenPayment, UserDefaults::get(UserKey::unseenPayment).at(0));
        if (!isSheHere) logOut();
        app.restart();
        clock.advance(2);
        EXPECT_EQ(bool(app.sees(text("PAY.IN.DOUBT"))), isSheHere);
        // Closes the message, so it cannot be in the way of the second round.
        if (isSheHere) app.tap(text("OK"));
    }
}

// Runs the same steps twice. If she logs in again, the review that was waiting opens; if a new
// customer signs up instead, it is dropped and he gets the home screen.
TEST_F(NextCustomer, IsNotLedToTheReviewOfHerOrder) {
    for (const bool isShe : {true, false}) {
        SCOPED_TRACE(isShe);
        isShe ? startAsCustomer() : app.restart();
        endSession();
        // Declines the login offered for the ended session, so that the one opened next is the one
        // that leads to the review.
        app.tap(text("CANCEL"));
        RouteHandler::loginThenGoToVC(make<WriteReviewViewController>("1001", "52010001"));
        app.waitForScreens();
        // Makes her real password valid again, so that typing it can succeed.
        setPassword(DemoCustomer::demoPassword);
        if (isShe) {
            app.type("LoginPass", DemoCustomer::demoPassword);
            app.tap("LoginSubmit");
            clock.advance(3);
        } else {
            app.tap("Sign up");
            signUp();
        }
        EXPECT_EQ(app.top()->className(), isShe ? "WriteReviewViewController" : "HomeViewController");
    }
}

// The page has closed by then: it has shown nothing.
TEST_F(NextCustomer, FindsAfterTheLoginTheOrderToWhichALinkInAMailHasLed) {
    app.start();
    // The mailed address is an ordinary web page that leads on to an app link. The order behind it
    // needs an account, so the app has to remember it until she has logged in.
    shop.redirect("/mailed", "kelbrin://order-52010001");
    RouteHandler::openWebViewUrl(Link::ofShop("http://www.shop.example/mailed"));
    app.waitForScreens();
    logInOnScreen();
    app.waitForScreens();
    EXPECT_EQ(app.top()->className(), "OrderDetailViewController");
}

TEST_F(NextCustomer, IsNotSheWhoLogsInAgain) {
    startAsCustomer();
    open("EditProfileViewController");
    // Not every answer names her.
    for (const Json& id : {Json("7001"), Json(7001), Json(""), Json()}) {
        user().becomeGuest();
        Notifications::post(Notify::userLogout);
        user().fetchProperties({{"userid", id}});
        EXPECT_EQ(app.top()->className(), "EditProfileViewController");
    }
}

// What was opened after the session had ended is the guest's own and survives the sign-up, while
// her profile page below it is removed. That leaves the home screen and the cart, hence 2.
TEST_F(NextCustomer, KeepsWhatSheHasOpenedAsAGuest) {
    startAsCustomer();
    open("EditProfileViewController");
    endSession();
    app.tap(text("CANCEL"));
    open("CartViewController");
    ctx().rootNavController->push(LoginViewController::withAutoBackDefaultSignup());
    app.waitForScreens();
    signUp();
    EXPECT_EQ(app.top()->className(), "CartViewController");
    EXPECT_EQ(ctx().rootNavController->screens().size(), 2);
}

TEST_F(NextCustomer, FindsHerNextOrderAsItWasWhenSheIsTheSame) {
    startAsCustomer();
    // Reads the seven things in the same order as the list hers. Something new that should be kept
    // needs an entry in both, at the same position.
    const auto remains = [] {
        return QStringList{ctx().session->payPhone,
                           ctx().session->payComments,
                           user().shippingToCountryCode,
                           ShopcartHandler::tempJsonData().toText(),
                           ctx().cacheHandler->get(AddressModifyViewController::localAddressKey).toText(),
                           measures(),
                           ProductPriceWatcher::isProdSub("1004") ? "alert" : ""};
    };
    const QStringList hers{"555", "Ring twice", "276", "order", "address", "61616161", "alert"};
    keepMeasures();
    ctx().session->payPhone = hers[0];
    ctx().session->payComments = hers[1];
    user().shippingToCountryCode = hers[2];
    ShopcartHandler::setTempJsonData(hers[3]);
    ctx().cacheHandler->save(AddressModifyViewController::localAddressKey, hers[4]);
    ProductPriceWatcher::subProdId("1004");
    // Her session ends without a logout, so everything is kept until it is known who comes next.
    // As it is she, nothing may be lost.
    endSession();
    ASSERT_FALSE(user().isLogined);
    setPassword(DemoCustomer::demoPassword);
    logIn();
    EXPECT_EQ(remains(), hers);

    logOut();
    // A list of seven empty strings: after a deliberate logout each of the things must be gone,
    // even for her.
    EXPECT_EQ(remains(), QStringList(hers.size()));
}

// The next starts try the stored login again, in case the shop has only been out of order.
TEST_F(NextCustomer, IsToldOnceThatAStartHasLoggedHerOutAndKeepsHerHeartsAsAGuest) {
    startAsCustomer();
    clock.advance(11);
    ASSERT_TRUE(WishHandler::isProdInWish("1002"));
    setPassword("elsewhere");
    shop.endSessions();
    // The start tries the stored login, the shop refuses it, and she is told. Her hearts are
    // hidden while she is a guest.
    app.restart();
    EXPECT_TRUE(app.sees(text("SESSION.ENDED")));
    EXPECT_FALSE(WishHandler::isProdInWish("1002"));
    app.tap(text("CANCEL"));
    clock.advance(11);
    // Marks a product as a guest, which must survive the next start although the stored login is
    // tried and refused again.
    WishHandler::announceChange({{"products_id", "1004"}}, true);

    app.restart();
    EXPECT_FALSE(app.sees(text("SESSION.ENDED")));
    EXPECT_TRUE(WishHandler::isProdInWish("1004"));
    // With the password valid again the stored login works, so it must have been kept through both
    // refusals.
    setPassword(DemoCustomer::demoPassword);
    app.restart();
    EXPECT_TRUE(user().isLogined);
    clock.advance(11);
    // Her own hearts are back and the guest's one is not mixed in with them.
    EXPECT_TRUE(WishHandler::isProdInWish("1002"));
    EXPECT_FALSE(WishHandler::isProdInWish("1004"));
}

TEST_F(NextCustomer, KeepsWhatHeHasBegunAsAGuestHoweverHeLogsIn) {
    const QString phone = "555", comments = "Ring twice";
    // Each entry goes from the open login screen to a finished login. Whatever the way, the cart,
    // the phone number and the address draft must come through.
    const std::pair<const char*, std::function<void()>> logins[] = {
        {"mail", [this] { logInOnScreen(); }},
        {"sign-up",
         [this] {
             app.tap("Sign up");
             signUp();
         }},
        {"facebook", [this] { app.tap(text("LOGIN.WITH.FACEBOOK")); }},
        {"google", [this] { app.tap(text("LOGIN.WITH.GOOGLE")); }},
        {"vk", [this] { app.tap(text("LOGIN.WITH.VK")); }},
    };
    for (const auto& [name, login] : logins) {
        SCOPED_TRACE(name);
        // The answers of the social kits are laid down as part of the restart. Each names a
        // different person, so the logins do not lead to one shared account.
        app.restart({.prepare = [] {
            TestKits::always("facebook.logIn", Json{{"permissions", Json::list({"email"})}, {"token", "fb-token"}});
            TestKits::always("facebook.me", Json{{"id", "11"}, {"name", "Mara"}, {"email", "mara@mail.example"}});
            TestKits::always("googleSignIn.signIn",
                             Json{{"userId", "22"}, {"name", "Tomas"}, {"email", "tomas@mail.example"}});
            TestKits::always("vk.authorize", Json{{"userId", "33"}, {"email", "i@mail.example"}, {"token", "vk"}});
        }});
        // Each round has to begin as a guest. That is why the loop ends with a logout.
        ASSERT_FALSE(user().isLogined);
        ctx().state->isAutoLastStatusLoginCancel = true;
        addToCart("1004");
        ctx().session->payPhone = phone;
        ctx().cacheHandler->save(AddressModifyViewController::localAddressKey, comments);
        // The order page is filled with the shop's real answer for this cart and lies below the
        // login screen, so the login must return to it.
        ctx().rootNavController->push(
            make<PlaceOrderViewController>(KQCloud::get(CartRequests::checkoutPath).result()));
        app.waitForScreens();
        ctx().rootNavController->push(LoginViewController::withAutoBack());
        app.waitForScreens();
        login();
        clock.advance(3);
        app.waitForScreens();
        EXPECT_TRUE(user().isLogined);
        EXPECT_EQ(app.top()->className(), "PlaceOrderViewController");
        // Asks the shop for the cart, which shows that the guest's product has moved to the
        // account there as well.
        EXPECT_TRUE(CartJson{KQCloud::get(CartRequests::loadPath).result()}.hasProduct("1004"));
        EXPECT_EQ(ctx().session->payPhone, phone);
        EXPECT_EQ(ctx().cacheHandler->get(AddressModifyViewController::localAddressKey).toText(), comments);
        logOut();
    }
}

TEST_F(NextCustomer, SeesThatHeHasPaidThoughTheShopMakesAnAccountForIt) {
    startAsCustomer();
    ctx().rootNavController->push(make<PlaceOrderViewController>(KQCloud::get(CartRequests::checkoutPath).result()));
    app.waitForScreens();
    endSession();
    app.tap(text("CANCEL"));
    addToCart("1004");
    app.tap("TopBackBtn");
    // The shop names a user, 7100, who is not the 7001 of the customer before. The change of
    // customer this causes must not sweep away the page that confirms the payment.
    Notifications::post(Notify::placeOrderSuccess, Json{{"userid", "7100"}, {"result", "52020001"}});
    app.waitForScreens();
    EXPECT_TRUE(user().isLogined);
    EXPECT_TRUE(app.sees(text("LABEL.SHOPCART.PAYSUCCESS")));
}

TEST_F(NextCustomer, AnAnswerThatComesAfterTheLogoutTellsAndChangesNothing) {
    // Returns a function to be called later. It copies screen and button, because the outer call
    // has long returned when ask() runs.
    const auto tap = [this](const char* screen, const char* button) {
        return [=, this] {
            open(screen);
            app.tap(button);
        };
    };
    const QString add = "/index.php?com=ajax&t=addToCart", wish = "/index.php?com=customer&t=addWishlist";
    // Each case pairs the call whose answer will be late with the action that makes the app send
    // it.
    const struct {
        QString slow;
        std::function<void()> ask;
    } cases[] = {
        {SavedProductList::loadPath, [this] { open("CartViewController"); }},
        {wish, tap("CartViewController", "CartWish")},
        {"/index.php?com=shopcart&t=moveTempToCart", tap("MySaveForLaterViewController", "QuickBuy")},
        {CartRequests::loadPath,
         [&] {
             // The answer to adding the product is lost, so the app loads the cart to see what
             // happened. That load is the call this case holds back.
             shop.cutShort(add);
             Notifications::post(Notify::quickAddCart, Json{{"pid", "1077"}, {"qty", 1}});
         }},
        {add,
         [] {
             Notifications::post(Notify::quickAddCart, Json{{"pid", "1077"}, {"qty", 1}});
         }},
    };
    app.start();
    for (const auto& [slow, ask] : cases) {
        SCOPED_TRACE(qPrintable(slow));
        // Each round ends logged out, so the next one has to log in and fill the cart again.
        logIn();
        addToCart("1004");
        addToCart("1005");
        shop.withState<DemoCustomers>([](DemoCustomers& all) {
            // Moves the first of the two products to the saved ones, so that both the cart and the
            // saved list have a row whose button can be tapped.
            DemoCart& cart = all.find(DemoCustomer::demoEmail)->cart;
            cart.saveForLater(cart.rows().first().id);
        });
        shop.hold(slow);
        ask();
        app.settle();
        // Without this a case whose action sends nothing would pass without testing anything.
        ASSERT_FALSE(shop.requests(slow).isEmpty());
        Notifications::post(Notify::forceLogout);
        // Long enough for the logout and its messages to be over, so that the texts noted below do
        // not change by themselves.
        clock.advance(9);
        ASSERT_FALSE(user().isLogined);
        // Noted before the late answer arrives. Any message it caused would make the second list
        // of texts differ from this one.
        const QStringList seen = app.texts();
        shop.recover();
        app.settle();
        EXPECT_EQ(app.texts(), seen);
        EXPECT_EQ(user().shopcartNum, 0);
        EXPECT_TRUE(WishHandler::wishlistIds().isEmpty());
    }
}

}  // namespace
