/*
 * Drives the login and sign-up forms of a running app against a scripted shop and checks what
 * follows: the screens on the stack, the user, the keychain, the notifications, the logged events
 * and the requests. Most tests put the login screen above two blank ones, fill and submit a form,
 * and then read the stack to see how far the login has led. The shop's replies can be held,
 * dropped, cut short or replaced, so such calls stand before the tap that they are to affect, and
 * release or recover comes after it. Time moves with clock.advance, which is why delayed effects
 * are checked after it.
 */
#include "app/core/app_session.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/util/ex_util.h"
#include "demo/records/customers.h"
#include "home/wishes/wish_handler.h"
#include "platform/store/resources.h"
#include "platform/store/secret_store.h"
#include "routing/route_handler.h"
#include "routing/web/web_view_controller.h"
#include "tests/support/app_test.h"
#include "tests/support/blank_screen.h"
#include "tests/support/heard.h"
#include "tests/support/logged_events.h"
#include "toolkit/controls/html_label.h"
#include "toolkit/lists/collection_view.h"
#include "toolkit/pictures/image_view.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/screens/screen_registry.h"
#include "toolkit/text/text_field.h"
#include "ui/drawer/drawer_controller.h"
#include "user/kq_user.h"
#include "user/login/login_handler.h"
#include "user/login/login_view_controller.h"
#include "user/user_handler.h"
#include "user/user_keys.h"

namespace {

using Screen = LoginViewController;

const QString mailWithAvatar = "noah@shop.example";
// Held or dropped where a test must keep the app from hearing who is logged in, and fetched
// directly in SecondLogin to ask the shop whose session it is.
constexpr auto indexData = "/index.php?com=index&t=getIndexData";

class Login : public AppTest {
protected:
    static IContext& ctx() { return *IContext::getCtx(); }
    // An item that is not in the keychain reads as "", so an expectation of "" holds for an absent
    // item and for an empty one.
    static QString stored(const char* item) { return EXUtil::getKeyChainValue(item).value_or(""); }

    // Above the home screen.
    static QString stack() {
        // The names run from bottom to top. mid(1) leaves out the root, so the home screen alone
        // gives "", and a login that went back one step gives "List Product".
        QStringList names;
        for (const auto& screen : ctx().rootNavController->screens().mid(1)) names.append(screen->className());
        return names.join(' ');
    }
    // Waits until the screen has arrived, so that a find or tap right after it meets the new
    // screen and not the one below.
    void push(const Ref<ViewController>& screen) {
        ctx().rootNavController->push(screen);
        app.waitForScreens();
    }
    // The maker is called last, when List and Product are already on the stack. Two blank screens
    // are needed to tell going back one step ("List Product") from going back two ("List").
    void openOverProduct(const Callback<Ref<Screen>()>& maker = &Screen::withAutoBack) {
        app.waitForScreens();
        push(make<BlankScreen>("List"));
        push(make<BlankScreen>("Product"));
        push(maker());
    }
    // Tests that must set something between the start and the making of the login screen, such as
    // the last address, call app.start() and openOverProduct() themselves.
    void begin(const Callback<Ref<Screen>()>& maker = &Screen::withAutoBack) {
        app.start();
        openOverProduct(maker);
    }
    // Typing continues the text that is already in a field. Without emptying it first, a second
    // logIn() on the same form would add its password to the first one.
    void fill(const char* field, const QString& text) {
        app.find<TextField>(field)->setText({});
        app.type(field, text);
    }
    // The password comes first, so logIn("wrong") keeps the demo address. It returns right after
    // the tap: a test that depends on a delayed step has to advance the clock itself.
    void logIn(const QString& password = DemoCustomer::demoPassword, const QString& mail = DemoCustomer::demoEmail) {
        fill("LoginMail", mail);
        fill("LoginPass", password);
        app.tap("LoginSubmit");
    }
    // The first password is fixed, so a different value for repeated is enough to make the two
    // fields disagree.
    void signUp(const QString& mail, const QString& repeated = "secret-1") {
        fill("SignupMail", mail);
        fill("SignupPass", "secret-1");
        fill("SignupRepass", repeated);
        app.tap("SignupSubmit");
    }
    // Has to be called before the form is submitted, as it gathers from then on. The names are
    // kept in order of arrival, and the tests compare that order too.
    static Ref<Heard> listen() {
        return make<Heard>(QStringList{Notify::userLogined.name, Notify::userPhotoImageUpload.name,
                                       Notify::userLoginedByUserClick.name});
    }
};

// One way to make the login screen, with what must be true once the login has succeeded. The texts
// in stackAfterwards have the form that stack() gives.
struct Way {
    const char* name;
    Ref<Screen> (*maker)();
    // Chooses the form that the test fills in, since the fields of the sign-up differ from those
    // of the login.
    bool beginsWithSignup;
    const char* stackAfterwards;
    // True for the ways that simply go back, where the session must name the login screen as the
    // last one popped; false where another screen is opened instead.
    bool tellsTheScreenBelow;
};

// A class of its own, because one of the ways names its target by class name and not by an
// instance. On the stack it appears as "Target".
class TargetScreen : public BlankScreen {
public:
    TargetScreen() : BlankScreen("Target") {}
};
// Registers the class, so that withNavTo("TargetScreen") can make the screen from the text alone.
SCREEN(TargetScreen);

// Makes a new screen for each call, so no two cases share an instance.
Ref<ViewController> target() {
    return make<TargetScreen>();
}

// The push stands inside the block, so the target is made when the login runs the block and not
// when the login screen is made. The block does not pop anything itself, yet the expected stack
// has no login screen.
Ref<Screen> withPushingBlock() {
    return Screen::withBlock([] { IContext::getCtx()->rootNavController->push(target()); });
}

// Each row starts from List, Product and the login screen. BackTwo removes the login screen and
// Product, which leaves "List". ToScreenFromSignup also takes Product away before it opens its
// target, so it gives "List Target" where ToScreen gives "List Product Target".
const Way ways[] = {
    {"Plain", [] { return make<Screen>(); }, false, "List Product MyAccountViewController", false},
    {"Back", Screen::withAutoBack, false, "List Product", true},
    {"BackTwo", Screen::withAutoBackTwo, false, "List", true},
    {"BackFromSignup", Screen::withAutoBackDefaultSignup, true, "List Product", true},
    {"BackTwoFromSignup", Screen::withDefaultSignup, true, "List", true},
    {"ToScreen", [] { return Screen::withNavToVC(target()); }, false, "List Product Target", false},
    {"ToScreenFromSignup", [] { return Screen::withNavToVCDefaultSingUp(target()); }, true, "List Target", false},
    {"ToClass", [] { return Screen::withNavTo("TargetScreen"); }, false, "List Product Target", false},
    {"Block", withPushingBlock, false, "List Product Target", false},
};

// Joins the helpers of Login with GetParam(), so the plain tests of Login are not repeated for
// each way.
class LeavingLogin : public Login, public testing::WithParamInterface<Way> {};

TEST_P(LeavingLogin, LeadsWhereItWasMadeToAndStillTellsOfTheLogin) {
    const Way& way = GetParam();
    begin(way.maker);
    // A weak reference does not keep the screen alive. The last expectation can therefore show
    // that nothing else holds it after it has left.
    const Weak<Screen> screen = app.top<Screen>();
    const auto heard = listen();
    // Neither address brings a portrait with it, so the list of names below has two entries and no
    // userPhotoImageUpload.
    way.beginsWithSignup ? signUp("new@shop.example") : logIn();
    clock.advance(1);

    EXPECT_EQ(stack(), way.stackAfterwards);
    EXPECT_EQ(ctx().session->lastPopViewControllerClass.get() == "LoginViewController", way.tellsTheScreenBelow);
    EXPECT_EQ(heard->names, QStringList({Notify::userLogined.name, Notify::userLoginedByUserClick.name}));
    EXPECT_FALSE(screen);
}

// Each case takes its name from Way::name. GoogleTest wants these names unique and made of
// letters, digits and underscores, which a new row has to respect.
INSTANTIATE_TEST_SUITE_P(, LeavingLogin, testing::ValuesIn(ways), [](const auto& info) { return info.param.name; });

TEST_F(Login, IsAnnouncedBeforeAndAfterTheScreenLeavesAndIsKeptForTheNextStart) {
    begin();
    const auto owner = listen();
    QStringList stacks;
    // Each of the two notifications records the stack at the moment it arrives. The first must
    // still find the login screen on top and the second must find it gone, so an observer can rely
    // on either state.
    for (const char* name : {Notify::userLogined.name, Notify::userLoginedByUserClick.name})
        Notifications::observe(name, owner.get(), [&] { stacks.append(stack()); });
    // The address is wrapped in characters that nobody sees, such as direction marks, a no-break
    // space and a zero-width space, as pasted text may be. The keychain must hold the bare
    // address.
    logIn(DemoCustomer::demoPassword, QString("\u202a\u00a0%1 \u202c\u200b").arg(DemoCustomer::demoEmail));

    EXPECT_EQ(stacks, QStringList({"List Product LoginViewController", "List Product"}));
    EXPECT_EQ(ctx().user->nickname, "Mia");
    EXPECT_EQ(stored(KeychainItem::mail), DemoCustomer::demoEmail);
    EXPECT_EQ(stored(KeychainItem::password), DemoCustomer::demoPassword);
    EXPECT_EQ(EXUtil::getVal(UserKey::userId), "7001");
    EXPECT_EQ(loggedEvents("Login"), QStringList({"Login", "Login KQAccount_Success"}));
    // The password must not stand readable in the body of the request.
    EXPECT_FALSE(shop.requests("login", "loginV2").last().body.contains(DemoCustomer::demoPassword));
    // The wishes are not expected at once after the login, so time passes before they are checked.
    clock.advance(10);
    EXPECT_TRUE(WishHandler::isProdInWish("1012"));
}

TEST_F(Login, WorksAlsoWithAnAddressThatTheShopHasTakenWithAnUnseenMark) {
    // Here the mark stands inside the address, before the @, and belongs to the account. Taking it
    // out for good would make this customer unknown to the shop.
    const QString mail = "noah\u200b@shop.example";
    // Enters the account directly in the shop's records, so the sign-up form has no chance to
    // change the address.
    shop.withState<DemoCustomers>([&](DemoCustomers& all) { all.signUp(mail, "cloudy7"); });
    app.start();
    // Set before the login screen is made, because the form takes the last address from here. That
    // is why only the password is typed.
    ctx().user->usermail = mail;
    openOverProduct();
    app.type("LoginPass", "cloudy7");
    app.tap("LoginSubmit");
    EXPECT_TRUE(ctx().user->isLogined);
}

TEST_F(Login, HoldsWhenTheSecretStoreIsMissingForOneRun) {
    // A store that answers at once, but with a failure for each read and write.
    struct Missing : SecretStore {
        void read(const QString&, Callback<void(Status, const QString&)> done) override { done(Status::Failed, {}); }
        void write(const QString&, const QString&, Callback<void(bool)> done) override { done(false); }
    };
    begin();
    logIn();
    // The first start cannot read the login and stays logged out. The second has the real store
    // again and must log in, which works only if the failed read has not led the app to discard
    // what was stored.
    for (const bool isMissing : {true, false}) {
        // The store is exchanged before the restart, since the start is when the stored login is
        // read. Both branches need a common pointer type for the conditional to compile.
        SecretStore::setCurrent(isMissing ? std::make_shared<Missing>() : std::shared_ptr<SecretStore>(secretStore));
        app.restart();
        clock.advance(1);
        EXPECT_EQ(ctx().user->isLogined, !isMissing);
    }
}

TEST_F(Login, AFailureStoresNothingAndCanBeTriedAgain) {
    begin();
    const auto heard = listen();
    // The first of three different failures: a refusal by the shop, then a request that is
    // dropped, then a reply of "[]" that holds no user. Each must log one KQAccount_Fail, hence
    // the 3 below.
    logIn("wrong");
    EXPECT_TRUE(app.sees("The e-mail address or the password is wrong."));
    shop.drop(UserHandler::loginPath);
    logIn();
    shop.replyText(UserHandler::loginPath, "[]");
    logIn();

    EXPECT_EQ(loggedEvents("Login KQAccount_Fail").size(), 3);
    EXPECT_FALSE(ctx().user->isLogined);
    EXPECT_EQ(stored(KeychainItem::password), "");
    EXPECT_TRUE(heard->names.isEmpty());
    // Takes back the scripted replies. The same form must still work, so the failures may not have
    // left it locked.
    shop.recover();
    logIn();
    EXPECT_EQ(stack(), "List Product");
}

TEST_F(Login, OnlyAnAccountThatCanLogInAgainIsOpened) {
    constexpr auto tooLong =
        "E-mail address and password together are too long. Please choose a shorter address or password.";
    // With the password, the time and the separators it fills the 116 bytes of a block.
    const QString longest = QString(79, 'a') + "@shop.example";
    // Still 92 characters, but "ä" takes two bytes in UTF-8, so it is 93 bytes. A check that
    // counted characters would let it through.
    const QString oneByteMore = "ä" + longest.mid(1);
    begin(&Screen::withAutoBackDefaultSignup);
    signUp(oneByteMore);
    EXPECT_TRUE(app.sees(tooLong));
    // The sign-up has to refuse before it sends anything. Otherwise the shop would open an account
    // whose login does not fit into the block.
    EXPECT_TRUE(shop.requests("login", "register").isEmpty());
    clock.advance(0.5);
    app.keepPicture("signup-too-long");
    clock.advance(5);
    signUp(longest);
    // An assertion that ends the test, as the coupon and the second login below make sense only
    // after this sign-up.
    ASSERT_EQ(stack(), "List Product");
    // It waits until the greeting has gone.
    clock.advance(5);
    EXPECT_TRUE(app.seesPart("The coupon"));
    app.tap("OK");

    push(Screen::withAutoBack());
    logIn("secret-1", oneByteMore);
    // The login form keeps the same limit and also refuses before a request goes out, while the
    // longest allowed pair still gets through.
    EXPECT_TRUE(app.sees(tooLong));
    EXPECT_TRUE(shop.requests("login", "loginV2").isEmpty());
    logIn("secret-1", longest);
    EXPECT_EQ(stack(), "List Product");
}

TEST_F(Login, OneWhoseAnswerIsLostIsFoundOut) {
    begin();
    // The shop carries out the login, but its answer does not arrive whole. The app must find out
    // that it is logged in and store the login as after a normal one.
    shop.cutShort(UserHandler::loginPath);
    logIn();
    clock.advance(1);
    EXPECT_EQ(stack(), "List Product");
    EXPECT_EQ(ctx().user->nickname, "Mia");
    EXPECT_EQ(stored(KeychainItem::password), DemoCustomer::demoPassword);

    // Nobody is logged in to the account that was used before.
    shop.endSessions();
    // Lets all calls under index.php fail, so the restart cannot bring back the session that was
    // just ended.
    shop.fail("/index.php*", 503);
    app.restart();
    push(Screen::withAutoBack());
    shop.recover();
    // Now the login alone fails, while the start data is held. When that data arrives later, it
    // must not be taken as proof that the login with the other address has worked.
    shop.fail(UserHandler::loginPath, 503);
    shop.hold(indexData);
    logIn(DemoCustomer::demoPassword, mailWithAvatar);
    shop.recover();
    app.settle();
    EXPECT_FALSE(ctx().user->isLogined);
}

TEST_F(Login, ASignUpWhoseAnswerIsLostLeadsIntoTheNewAccount) {
    constexpr auto path = "/index.php?com=login&t=register";
    begin(&Screen::withAutoBackDefaultSignup);
    shop.cutShort(path);
    // With these two calls dropped the app cannot find out by itself that the account exists, so
    // it has to show that the connection was lost.
    for (const char* call : {UserHandler::loginPath, indexData}) shop.drop(call);
    // The space at the end must not become part of the address, as the check of usermail below
    // shows.
    signUp("new@shop.example ");
    EXPECT_TRUE(app.sees(KQLanguage::get("MSG.CONNECTION.LOST")));
    shop.recover();
    clock.advance(5);
    // The shop says that there is already an account.
    app.tap("SignupSubmit");
    EXPECT_EQ(stack(), "List Product");
    EXPECT_EQ(ctx().user->usermail, "new@shop.example");
    EXPECT_EQ(stored(KeychainItem::password), "secret-1");

    clock.advance(5);
    app.tap("OK");
    push(Screen::withAutoBackDefaultSignup());
    // The same address and password as before, but this time no answer was lost. The shop's
    // refusal must be shown and not be turned into a login.
    signUp("new@shop.example");
    EXPECT_TRUE(app.seesPart("already an account"));
}

TEST_F(Login, WithoutTheShopsKeyNothingIsSent) {
    begin();
    // Replaced while the app is running and before the form is sent. Without a usable key the
    // login must stop, since the password could not be encrypted.
    Resources::replace("public_key.der", "broken");
    logIn();
    EXPECT_TRUE(app.sees("Logging in is not possible at the moment."));
    EXPECT_TRUE(shop.requests("login", "loginV2").isEmpty());
}

TEST_F(Login, FromTheMenuItLeadsToTheHubAndMenuAndWishesBecomeTheCustomers) {
    const auto tap = [this](const Target& what) {
        app.tap(what);
        clock.advance(1);
    };
    // Opens the drawer, counts and closes it again without animation, so the following tap meets
    // the home screen and not the drawer.
    const auto wishesInDrawer = [this] {
        RouteHandler::openWishListRight();
        clock.advance(1);
        const int count = app.find<CollectionView>("WishList")->count();
        ctx().rootViewController->drawerController()->closeDrawerAnimated(false);
        return count;
    };
    app.start();
    app.waitForScreens();
    // A guest has no wishes here. The 5 further down can therefore only have come with the login.
    EXPECT_EQ(wishesInDrawer(), 0);
    tap("TopMenuBtn");
    tap("Log in or sign up");
    logIn();
    clock.advance(1);
    // Opened from the menu, the login has no screen to return to and is replaced by the account
    // page, directly above the home screen.
    EXPECT_EQ(stack(), "MyAccountViewController");
    tap("TopBackBtn");
    EXPECT_EQ(wishesInDrawer(), 5);
    tap("TopMenuBtn");
    EXPECT_TRUE(app.sees("Mia"));
    tap("My orders");
    EXPECT_EQ(stack(), "MyOrdersViewController");
}

// The shop knows her by then.
TEST_F(Login, AReplyAfterTheScreenWasLeftStillLogsHerIn) {
    begin();
    shop.hold(UserHandler::loginPath);
    logIn();
    EXPECT_TRUE(app.sees("Please wait…"));
    // The screen goes while its request is still on the way. The reply must log her in without it
    // and must not pop a further screen: the stack stays "List Product".
    ctx().rootNavController->pop(false);
    shop.release(UserHandler::loginPath);
    clock.advance(1);
    EXPECT_EQ(stack(), "List Product");
    EXPECT_TRUE(ctx().user->isLogined);
}

// Starts each test with a sign-up that the shop has not answered and a login to another account
// begun after it. The tests differ in whether the second screen is left as well.
class SecondLogin : public Login {
protected:
    static constexpr auto path = "/index.php?com=login&t=register";

    // While the shop has not answered the sign-up that she has left.
    void SetUp() override {
        begin(&Screen::withAutoBackDefaultSignup);
        shop.hold(path);
        signUp("new@shop.example");
        leave();
        // She has been asked.
        app.tap(KQLanguage::get("OK"));
        app.waitForScreens();
        // A fatal failure in SetUp keeps GoogleTest from running the test body, so no test goes on
        // from a wrong stack.
        ASSERT_EQ(stack(), "List Product");
        push(Screen::withAutoBack());
        // This login waits behind the open sign-up. The test that leaves the screen finds no login
        // request even after the sign-up was answered.
        logIn();
    }
    void leave() {
        app.tap("TopBackBtn");
        app.waitForScreens();
    }
};

TEST_F(SecondLogin, CountsAlsoWhenTheFirstIsAnsweredLate) {
    // The sign-up is answered first and the waiting login follows. The login is what she wanted
    // last, so its account must win.
    shop.release(path);
    clock.advance(1);
    EXPECT_EQ(stack(), "List Product");
    EXPECT_EQ(ctx().user->usermail, DemoCustomer::demoEmail);
    // Asks the shop as well, since the app could show one customer while the session belongs to
    // the other.
    EXPECT_EQ(KQCloud::get(indexData).result().safeString("email"), DemoCustomer::demoEmail);
}

TEST_F(SecondLogin, IsNotSentOnceItIsLeftToo) {
    // With both screens left, the waiting login is dropped and the sign-up, which the shop had
    // already received, decides who is logged in.
    leave();
    shop.release(path);
    clock.advance(1);
    EXPECT_EQ(ctx().user->usermail, "new@shop.example");
    EXPECT_TRUE(shop.requests(UserHandler::loginPath).isEmpty());
}

TEST_F(Login, OneWhoseAnswerIsLostIsNotStoredForAnotherThatHasSucceededMeanwhile) {
    constexpr auto indexData = "/index.php?com=index&t=getIndexData";
    begin();
    // Adds the second account to the shop directly, so that no sign-up request takes part in this
    // test.
    shop.withState<DemoCustomers>([](DemoCustomers& customers) { customers.signUp("lena@shop.example", "secret-1"); });
    // Both are set for the first login: its answer is to be lost, and only after the second login
    // has been sent too.
    shop.cutShort(UserHandler::loginPath);
    shop.hold(UserHandler::loginPath);
    logIn("secret-1", "lena@shop.example");
    app.tap("TopBackBtn");
    app.waitForScreens();
    push(Screen::withAutoBack());
    logIn();
    // The start data could tell the app who is logged in. Holding it puts off the search for the
    // outcome of the first login until the second has succeeded; the first must then not write its
    // address over the second's.
    shop.hold(indexData);
    shop.recover(UserHandler::loginPath);
    clock.advance(1);
    shop.recover();
    clock.advance(1);
    EXPECT_EQ(ctx().user->usermail, DemoCustomer::demoEmail);
    EXPECT_EQ(stored(KeychainItem::mail), DemoCustomer::demoEmail);
}

TEST_F(Login, AScreenThatALinkHasOpenedMeanwhileStays) {
    begin();
    shop.hold(UserHandler::loginPath);
    logIn();
    // Covers the login screen while its request waits. The login screen must be taken out from
    // below, so "Linked" stays on top and is not popped in its place.
    push(make<BlankScreen>("Linked"));
    shop.release(UserHandler::loginPath);
    app.settle();
    EXPECT_TRUE(ctx().user->isLogined);
    EXPECT_EQ(stack(), "List Product Linked");
}

TEST_F(Login, TheLastAddressIsFilledInAndTheButtonWaitsForAPassword) {
    app.start();
    // Has to come before the screen is made, because the form reads the last address while it is
    // being built.
    ctx().user->usermail = "mia@shop.example";
    openOverProduct();
    EXPECT_TRUE(app.sees("mia@shop.example"));
    const auto button = app.find("LoginSubmit");
    EXPECT_FALSE(button->userInteraction());
    app.type("LoginPass", "x");
    EXPECT_TRUE(button->userInteraction());
    // The backspace removes the "x" and the line break tries to submit. With an empty password the
    // button is locked again, and no field keeps the focus.
    app.type("LoginPass", "\b\n");
    EXPECT_FALSE(button->userInteraction());
    EXPECT_FALSE(TextInput::current());
}

TEST_F(Login, NeedsNoPointerAfterTheFirstField) {
    begin();
    // The line break moves on from the address to the password. Typed in the password field, it
    // submits the form.
    app.type("LoginMail", DemoCustomer::demoEmail + QString("\n"));
    EXPECT_TRUE(app.find<TextField>("LoginPass")->isEditing());
    app.type("LoginPass", DemoCustomer::demoPassword + QString("\n"));
    app.waitForScreens();
    EXPECT_TRUE(ctx().user->isLogined);
}

TEST_F(Login, TheEyeShowsAndHidesThePassword) {
    begin();
    app.type("LoginPass", "secret");
    // What counts is the text as it is shown, so a masked password is not seen although the field
    // holds it.
    EXPECT_FALSE(app.sees("secret"));
    app.tap("LoginShowPass");
    EXPECT_TRUE(app.sees("secret"));
    app.tap("LoginShowPass");
    EXPECT_FALSE(app.sees("secret"));
    EXPECT_EQ(loggedEvents("Login Password"), QStringList({"Login Password_Hide", "Login Password_Show"}));
}

TEST_F(Login, TheLastSocialAccountIsOfferedUntilItIsRefusedOnce) {
    app.start();
    ctx().user->usermail = "mia@shop.example";
    LoginHandler::saveUserLastLoginWithSocial(LoginType::google);
    // Saving "" and deleting the key must not end the offer, so the last social account has to be
    // remembered in another place as well.
    LoginHandler::saveUserLastLoginWithSocial("");
    // As after a reinstall.
    EXUtil::delKey(UserKey::loginType);
    openOverProduct();
    EXPECT_TRUE(app.sees("Last time you logged in with Google. Use it again?"));
    // While the social account is offered, the address of the last login is not filled in.
    EXPECT_EQ(app.find<TextField>("LoginMail")->text(), "");
    app.keepPicture("login-guide");
    app.tap("OK");
    app.waitForScreens();
    EXPECT_EQ(kits.asked("googleSignIn.signIn").size(), 1);

    push(Screen::withAutoBack());
    // Declining once is enough: the screen opened after this makes no offer.
    app.tap("Cancel");
    push(Screen::withAutoBack());
    clock.advance(1);
    EXPECT_FALSE(app.seesPart("Last time"));
    EXPECT_EQ(loggedEvents("Login Guide").size(), 1);
}

TEST_F(Login, AnEmailLoginEndsTheOfferOfASocialAccount) {
    begin();
    // Saved when the login screen is already open, so no offer covers the form.
    LoginHandler::saveUserLastLoginWithSocial(LoginType::facebook);
    logIn();
    EXPECT_EQ(LoginHandler::getLastLoginType(), "");
}

TEST_F(Login, EachSocialRowStartsItsOwnLogin) {
    begin();
    for (const auto& [tab, words] : {std::pair{"Log in", "Log in with "}, {"Sign up", "Sign up with "}}) {
        app.tap(tab);
        for (const auto& [provider, call] :
             {std::pair{"Facebook", "facebook.logIn"}, {"Google", "googleSignIn.signIn"}, {"VK", "vk.authorize"}}) {
            // Both tabs lead to the same three calls. Without clearing, the sign-up tab would find
            // two entries where one is expected.
            Journal::clear();
            app.tap(QString(words) + provider);
            EXPECT_EQ(kits.asked(call).size(), 1) << provider;
        }
    }
}

TEST_F(Login, ARefusedSignupShowsTheShopsReasonAndStoresNothing) {
    begin(&Screen::withAutoBackDefaultSignup);
    signUp("new@shop.example", "another");
    EXPECT_TRUE(app.sees("The two passwords differ."));
    // The attempt is logged although it fails, while the user and the keychain stay untouched.
    EXPECT_EQ(loggedEvents("Login SignUp").size(), 1);
    EXPECT_FALSE(ctx().user->isLogined);
    EXPECT_EQ(stored(KeychainItem::mail), "");
}

TEST_F(Login, ASignupHandsOnThePortraitOfItsAddress) {
    begin(&Screen::withAutoBackDefaultSignup);
    const auto heard = listen();
    signUp("Noah@shop.example");
    // Stops the test if the list differs, because the portrait is then read from the third
    // payload. The portrait comes after both login notifications.
    ASSERT_EQ(heard->names, QStringList({Notify::userLogined.name, Notify::userLoginedByUserClick.name,
                                         Notify::userPhotoImageUpload.name}));
    EXPECT_GT(heard->payloads[2].image().pixels().width(), 70) << "only as large as its view on the form";
    EXPECT_TRUE(app.sees("Welcome! Your account is ready."));
    EXPECT_EQ(ctx().user->usermail, "Noah@shop.example");
    EXPECT_EQ(stored(KeychainItem::password), "secret-1");
    EXPECT_EQ(loggedEvents("fb_mobile_complete_registration").size(), 1);
    EXPECT_EQ(kits.asked("deepLink.actionDone").size(), 1);
}

// The answer to a sign-up does not name it.
TEST_F(Login, AfterASignupTheMenuShowsThePortraitThatTheShopHasForHer) {
    begin(&Screen::withAutoBackDefaultSignup);
    signUp("lena@shop.example");
    // Back to the home screen, where the coupon is shown and the menu can be opened.
    ctx().rootNavController->popToRoot(false);
    clock.advance(4);
    // Her welcome coupon.
    app.tap("OK");
    clock.advance(1);
    app.tap("TopMenuBtn");
    clock.advance(1);
    EXPECT_TRUE(app.find<ImageView>("MenuAvatar")->currentUrl().endsWith("/L.png"));
}

TEST_F(Login, ThePortraitOfAnAddressThatWasReplacedIsNotHandedOn) {
    begin(&Screen::withAutoBackDefaultSignup);
    const auto avatar = app.find<ImageView>("SignupAvatar");
    // The line break ends the typing, which starts the search for a portrait.
    fill("SignupMail", mailWithAvatar + '\n');
    EXPECT_TRUE(avatar->drawnImage());
    fill("SignupMail", "other@shop.example\n");
    EXPECT_FALSE(avatar->drawnImage());

    const QString profiles = shop.address("avatars", "/*");
    // Both searches are now under way when the address changes. The late portrait of the first
    // address must be ignored, or the new account would be given someone else's picture.
    shop.hold(profiles);
    fill("SignupMail", mailWithAvatar + '\n');
    fill("SignupMail", "new@shop.example\n");
    shop.release(profiles);
    const auto heard = listen();
    signUp("new@shop.example");
    EXPECT_EQ(heard->names, QStringList({Notify::userLogined.name, Notify::userLoginedByUserClick.name}));
}

TEST_F(Login, APasswordInThePlaceOfTheAddressIsNotLookedUpAtTheAvatarService) {
    begin(&Screen::withAutoBackDefaultSignup);
    fill("SignupMail", DemoCustomer::demoPassword + QString("\n"));
    // The field holds no address, so nothing may leave the device, not even in another form.
    EXPECT_TRUE(shop.requests(shop.address("avatars", "/*")).isEmpty());
}

TEST_F(Login, TheAgreementLinksToTheTermsAndThePrivacyPolicy) {
    begin(&Screen::withAutoBackDefaultSignup);
    const auto agreement = app.find<HtmlLabel>("SignupAgreement");
    for (const auto& [link, page] : {std::pair{"term.html", "Company-2"}, {"privacy.html", "Company-3"}}) {
        QPointF place;
        // Where a link lies depends on how the text wraps, so the label is searched in steps of 10
        // across and 5 down, and the last hit is used. If there is none, the tap goes to the
        // corner and the assertion below stops the test.
        for (int y = 0; y < agreement->height(); y += 5)
            for (int x = 0; x < agreement->width(); x += 10)
                if (agreement->linkAt(QPointF(x, y)) == link) place = QPointF(x, y);
        app.tapAt(agreement->convert(place));
        ASSERT_TRUE(app.top<WebViewController>()) << link;
        EXPECT_EQ(app.top<WebViewController>()->localFileName(), page);
        ctx().rootNavController->pop();
        app.waitForScreens();
    }
}

TEST_F(Login, ALostPasswordNeedsAnAddressAndAConfirmation) {
    begin();
    app.tap("LostPass");
    EXPECT_TRUE(app.sees("Please enter your e-mail address first."));
    EXPECT_TRUE(app.find<TextField>("LoginMail")->isEditing());
    // The plus sign must reach the shop as it is: in a form parameter a plain "+" would be read as
    // a space. The space at the end has to be cut off.
    app.type("LoginMail", "mia+1@shop.example ");
    app.tap("LostPass");
    app.tap("Cancel");
    EXPECT_TRUE(shop.requests("customer", "findPassword").isEmpty());

    app.tap("LostPass");
    app.tap("OK");
    EXPECT_EQ(shop.requests("customer", "findPassword").last().param("email"), "mia+1@shop.example");
    EXPECT_TRUE(app.seesPart("the link is on its way"));
    // From here the shop refuses, and its own words must appear in place of the confirmation.
    shop.reply("/index.php?com=customer&t=findPassword", refusal("Try later."));
    app.tap("LostPass");
    app.tap("OK");
    EXPECT_TRUE(app.sees("Try later."));
}

// Goes through the whole tree of views. A view that is not a label is passed over, but its
// children are still visited.
void expectNothingCutOff(const View& view) {
    if (const auto* label = dynamic_cast<const Label*>(&view))
        EXPECT_FALSE(label->isCutOff()) << qPrintable(label->text());
    for (const auto& child : view.subviews()) expectNothingCutOff(*child);
}

TEST_F(Login, BothFormsFitAndAreMirroredForArabic) {
    for (const QString language : {"en-GB", "de-DE", "jp-JP", "ar-AR"}) {
        // Sets the language before the app starts, and each round begins with a fresh app.
        app.restart({.userDefaults = {{UserKey::language, language}}});
        openOverProduct();
        app.keepPicture("login-" + language);
        expectNothingCutOff(*app.top()->view());
        const auto password = app.find("LoginPass"), eye = app.find("LoginShowPass");
        // In Arabic the eye must lie to the left of the password field, in the other languages to
        // the right. Touching edges are allowed.
        EXPECT_TRUE(language == "ar-AR" ? eye->right() <= password->x() : eye->x() >= password->right());

        app.tap(KQLanguage::get("LABEL.WELCOME.SIGNUP"));
        app.type("SignupMail", mailWithAvatar + '\n');
        // Set directly and far longer than the field is wide, so the picture shows how an overlong
        // password fits.
        app.find<TextField>("SignupPass")->setText(QString(60, 'x'));
        clock.advance(1);
        app.keepPicture("signup-" + language);
    }
}

}  // namespace
