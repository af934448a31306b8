// One customer from her first start to her review, by real taps.

#include <QDirIterator>

#include "app/core/app_session.h"
#include "app/core/i_context.h"
#include "app/net/kq_cloud.h"
#include "cart/local/shopcart_handler.h"
#include "demo/records/catalog.h"
#include "demo/records/forum.h"
#include "demo/records/ledger.h"
#include "home/menu/menu_key.h"
#include "platform/core/per_app.h"
#include "platform/device/device.h"
#include "platform/store/memory_cache.h"
#include "platform/store/secret_store.h"
#include "tests/walk/visit_test.h"
#include "ui/cells/prod_cell.h"
#include "user/kq_user.h"

using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

namespace {

constexpr auto lamp = "1004";
constexpr auto piecePrice = "US$27.99";
constexpr auto twoPieces = "US$55.98";
constexpr auto couponDiscount = "US$5.60";
// Two pieces cost 2 x 27.99 = 55.98. The coupon takes a tenth, 5.598, which is shown as 5.60, and
// 55.98 - 5.60 leaves 50.38. Whoever changes the price of a piece must change all four texts, and
// the bare number that is compared with the stored order at the end.
constexpr auto total = "US$50.38";

constexpr auto mail = "lena@shop.example";
constexpr auto password = "secret-1";
constexpr auto familyName = "Okonkwo";
constexpr auto street = "12 Quince Lane";
constexpr auto phone = "0755501234";
constexpr auto review = "Bright enough to read by.";
constexpr auto topic = "Which bulb fits the lamp?";

// The steps depend on their order: each starts on the screen where the one before has ended, with
// the cart, address or order made so far. They are public because the test's body lives in a
// derived class, where C++ does not let `&Purchase::step` name a protected member.
class Purchase : public VisitTest {
public:
    using Act = std::function<void()>;

    void openTheApp() {
        patience = 0.7;
        // Once she has typed, every frame is painted: this makes it a quarter of the work.
        Device::current().scale = 1;
        // Before the start, so that the very first replies can already be troubled.
        beginTrouble();
        startIn(GetParam().language);
        waitForReplies();
        const auto reload = [&] {
            if (app.find(text("RELOAD"))) tap(text("RELOAD"));
        };
        insist("home", reload, [&] { return bool(app.find("HomeCateGrid")); });
        // Taken from the shop's own records in the language of this visit, because later steps
        // find and tap the product by this name.
        shop.withState<DemoCatalog>(
            [&](DemoCatalog& catalog) { lampName_ = catalog.find(lamp)->name[isMirrored() ? "ar" : "en"].toText(); });
    }

    void search() {
        // Begins from the home screen at every try, whatever the last one has left open. The
        // twenty backspaces remove an earlier search text from the field, and the line break at
        // the end sends the new one.
        const auto ask = [&] {
            goHome();
            tap("StickBarSearch");
            app.type("Search.field", QString(20, u'\b') + (isMirrored() ? "مصباح" : "desk lamp") + u'\n');
        };
        insist("found", ask, [&] { return bool(app.find(lampName_)); });
    }

    void putTwoInTheCart() {
        // At the first try she is still on the list and `leave` does nothing. Later it takes her
        // back from a page that has not loaded, so that the tap opens a new one.
        const auto openPage = [&] {
            leave("ProdDetailNewViewController");
            tap(lampName_);
        };
        insist("product", openPage, [&] { return bool(app.find("DetailAddToCart")); });
        EXPECT_EQ(shown("ProdPrice"), piecePrice);

        // A selector that is still open belongs to a failed try and may already stand at two. It
        // is closed first, so that one tap on the plus leads from one piece to two again.
        const auto add = [&] {
            if (app.find("SelectorButton")) tap(text("CANCEL"));
            tapAndWait("DetailAddToCart");
            // Until the stock has come there is nothing to choose from. The try ends here, and the
            // next one opens the selector again.
            if (shown("SelectorStock") != (isMirrored() ? u"متوفر" : u"In stock")) return;
            tapAndWait("StepperPlus");
            tap("SelectorButton");
        };
        // Exactly two: a piece too many would fail the step as surely as a piece too few.
        insist("added", add, [&] { return shown("DetailCartNumber") == u"2"; });
    }

    void checkOutAsGuest() {
        const auto openCart = [&] {
            leave("CartViewController");
            tap("DetailGoCart");
        };
        insist("cart", openCart, [&] { return bool(app.find("CartTotal")); });
        EXPECT_EQ(shown("CartPrice"), piecePrice);
        EXPECT_TRUE(shown("CartTotal").contains(twoPieces));

        // Works once the card is offered. If it is not, `comesBackFrom` returns to the cart and
        // answers no, so the next try starts from the button there.
        insist(
            "checkout", [&] { checkOutAnew(); },
            [&] { return offersCard() || comesBackFrom("PlaceOrderViewController"); });
        EXPECT_EQ(shown("PlaceOrderTotal"), twoPieces);
    }

    // A card is only for customers, so the page sends the guest to the login.
    void signUp() {
        tap("Pay-braintree");
        tap("PlaceOrder");
        ASSERT_EQ(screenName(), "LoginViewController");
        tap(text("LABEL.WELCOME.SIGNUP"));
        app.type("SignupMail", mail);
        app.type("SignupPass", password);
        app.type("SignupRepass", password);
        look("sign-up");
        // Sends the filled form again until the checkout page is back on top. The total below
        // shows that the guest's two pieces have come along into the new account.
        insistOnScreen("SignupSubmit", "PlaceOrderViewController");
        EXPECT_EQ(shown("PlaceOrderTotal"), twoPieces);
    }

    void giveAddress() {
        tap("OrderAddress");
        ASSERT_EQ(screenName(), "AddressModifyViewController");
        app.type("AddressFirstName", "Lena");
        app.type("AddressLastName", familyName);
        tap("CountryLine");
        tap("Australia");
        tap("ZoneLine");
        tap("Queensland");
        app.type("AddressCity", "Cairns");
        app.type("AddressLine1", street);
        app.type("AddressPostcode", "4870");
        app.type("AddressTelephone", phone);
        look("address");
        // Repeats only the tap on the button: what she has typed has to survive a failed try.
        insistOnScreen("AddressSave", "PlaceOrderViewController");
        EXPECT_TRUE(app.seesPart(street));
    }

    void useCoupon() {
        // Leaves the coupon page if an earlier try got stuck there, then opens it from the
        // checkout page and enters the code anew.
        const auto enterCode = [&] {
            leave("PlaceOrderUseCouponViewController");
            tapAndWait("CouponRow");
            app.type("CouponField", "WELCOME10");
            tap("CouponUse");
        };
        // Judged by the lowered total on the checkout page, not by the coupon page having closed.
        insist("coupon", enterCode, [&] { return shown("PlaceOrderTotal") == total; });
        EXPECT_TRUE(app.find(QString("-") + couponDiscount));
    }

    void payByCard() {
        const auto pay = [&] {
            // Stands at the start of every try: one is made only as long as the shop has charged
            // nothing, so a second payment for the same order would be noticed here.
            EXPECT_THAT(charges(), IsEmpty());
            // Without the card on offer this try just opens the checkout again, and paying is left
            // to the next.
            if (!offersCard()) return checkOutAnew();
            EXPECT_EQ(shown("PlaceOrderTotal"), total);
            tapAndWait("PlaceOrder");
            // The card form has not come. Nothing has been paid, and the next try may start over.
            if (!app.find("Pay")) return;
            EXPECT_TRUE(app.seesPart(total));
            look("card");
            tap("Pay");
        };
        // After a lost answer she is led to her orders, to see whether this one has arrived.
        insist("paid", pay,
               [&] { return app.find(text("VIEW.ORDER.LIST")) || comesBackFrom("MyOrdersViewController"); });
    }

    void followTheParcel() {
        const auto openList = [&] {
            leave("MyOrdersViewController");
            tap(text("VIEW.ORDER.LIST"));
        };
        insist("orders", openList, [&] { return bool(app.find("OrderRowTotal")); });
        EXPECT_EQ(shown("OrderRowTotal"), total);
        // No parcel yet: the clock still stands near the time of the order. It is moved on below,
        // and only then may the button appear.
        EXPECT_FALSE(app.find(text("TRACK")));

        // Long enough for the warehouse and for every station.
        clock.set(startDate().addDays(1));
        // The list on screen is older than the new time, so it is opened again from the menu.
        insist(
            "shipped", [&] { openOrdersAnew(); }, [&] { return bool(app.find(text("TRACK"))); });
        const auto track = [&] {
            leave("TrackInfoViewController");
            tap(text("TRACK"));
        };
        insist("tracking", track,
               [&] { return bool(app.seesPart(isMirrored() ? "خرج للتسليم" : "Out for delivery")); });
        tap("TopBackBtn");
    }

    void confirmDelivery() {
        const auto openForm = [&] {
            tap(text("CONFIRM.DELIVERY"));
            giveStars("ServiceStars", 5);
        };
        openForm();
        look("delivery");
        // After a lost answer the form has closed, and her orders show whether to confirm again.
        const auto confirm = [&] {
            // Three cases. With the orders loaded, the form is opened again, and the next line
            // sends it within the same try. With an empty or failed list, the orders are fetched
            // first. If the form is still open, neither is needed.
            if (screenName() == u"MyOrdersViewController") app.find("OrderRowTotal") ? openForm() : openOrdersAnew();
            if (screenName() == u"ConfirmOrderViewController") tap("ConfirmDelivery");
        };
        // A row must be in sight as well: a list that has failed to load has no button to confirm
        // either, and would pass for success.
        insist("received", confirm, [&] { return app.find("OrderRowTotal") && !app.find(text("CONFIRM.DELIVERY")); });
    }

    void writeReview() {
        const auto openOrder = [&] {
            leave("OrderDetailViewController");
            tap(lampName_);
        };
        insist("order", openOrder, [&] { return bool(app.find("OrderSections")); });
        EXPECT_EQ(shown("Value-ORDER.GRAND.TOTAL"), total);
        EXPECT_TRUE(app.seesPart(street));

        tap(text("LABEL.DETAIL.WRITE"));
        tap(text("WRITE.A.REVIEW"));
        // Four stars in each of the three grades, so that the stored review must have four as
        // well.
        for (const char* grade : {"GradePrice", "GradeQuality", "GradeAppearance"}) giveStars(grade, 4);
        app.type("ReviewTitle", "Good light");
        app.type("ReviewText", review);
        look("review");
        insistOnSending("OrderDetailViewController");
    }

    void askInTheForum() {
        goHome();
        tap("TopMenuBtn");
        tapAndWait(isMirrored() ? "المجتمع" : "Community");
        tap(text("ADD"));
        tap(text("LABEL.COMMUNITY.ADDTOPIC"));
        app.type("PostTitle", topic);
        app.type("PostText", "Mine came without one.");
        insistOnSending("CommunityViewController");
        // The forum's list was loaded before the topic existed. Pulling it down fetches it again.
        const auto refresh = [&] {
            tap(text("LABEL.COMMUNITY.TABTOPICS"));
            app.pull("ForumTopics");
        };
        insist("topic", refresh, [&] { return bool(app.seesPart(topic)); });
    }

    void logOut() {
        goHome();
        tap("TopMenuBtn");
        tapAndWait("MenuHeader");
        look("account");
        insistOnScreen(text("ACCOUNT.LOGOUT"), "HomeViewController");
        expectGuest();
    }

    // Asks for the orders as proof: a guest is sent to the login instead. The login screen stays
    // open afterwards, so this has to come last in a step.
    void expectGuest() {
        tap("TopMenuBtn");
        EXPECT_TRUE(app.sees(text("SIGN.OR.JOIN")));
        tap(MenuKey::orders);
        EXPECT_EQ(screenName(), "LoginViewController");
    }

    // Looks into the shop's records rather than at the screen. Since the steps send things again
    // after a lost answer, a charge, an order, a review or a topic that arrived twice would show
    // up here.
    void expectShopToHoldEachThingOnce() {
        EXPECT_THAT(charges(), ElementsAre(QString("braintree ") + total));
        const DemoCustomer lena = customer();
        // Must end the function if it fails, as the next line takes the first order of the list.
        ASSERT_EQ(lena.orders.all().size(), 1);
        const DemoOrder order = lena.orders.all().first();
        EXPECT_DOUBLE_EQ(order.total, 50.38);
        EXPECT_EQ(order.address["entry_street_address"], street);
        // The day after the start, because the clock was set there to let the parcel arrive, and
        // delivery was confirmed on that same day.
        EXPECT_EQ(order.received, startDate().addDays(1).date());
        EXPECT_EQ(lena.cart.pieces(), 0);

        shop.withState<DemoCatalog>([](DemoCatalog& catalog) {
            const QList<DemoReview>& reviews = catalog.find(lamp)->reviews;
            EXPECT_EQ(std::ranges::count(reviews, QString(review), &DemoReview::text), 1);
            EXPECT_EQ(reviews.first().stars, 4);
        });
        shop.withState<DemoForum>([](DemoForum& forum) {
            EXPECT_EQ(std::ranges::count(forum.posts(), QString(topic), &DemoPost::title), 1);
        });
    }

    // "place: what" for everything of hers that the device holds. A place is a file, a setting or the keychain.
    QStringList tracesOnTheDevice() {
        // Files of the same name in different folders are joined under that one name, so none
        // hides another.
        QMap<QString, QByteArray> places;
        for (QDirIterator files(rootFolder(), QDir::Files | QDir::Hidden, QDirIterator::Subdirectories);
             files.hasNext();) {
            QFile file(files.next());
            if (file.open(QIODevice::ReadOnly)) places[files.fileName()] += file.readAll();
        }
        // Taken out of the map, so that a setting is reported under its own key and not under the
        // name of the file that holds them all.
        const Json defaults = Json::parse(places.take("defaults.json"));
        // Wrapped in a list, because the search for the id and the nickname expects quotation
        // marks: the text 12 becomes ["12"], in which "12" is found.
        for (const auto& [key, value] : defaults.entries()) places[key] = Json::list({value}).serialize();
        for (const QString& secret : std::as_const(secretStore->entries)) places["keychain"] += secret.toUtf8();
        return tracesIn(places);
    }

    // The same for what the running app keeps, and would hand to whoever comes next.
    QStringList tracesInMemory() {
        const KQUser& user = *IContext::getCtx()->user;
        const AppSession& session = *IContext::getCtx()->session;
        QMap<QString, QByteArray> places{
            {"user",
             Json::list({user.userId.get(), user.usermail, user.userPwd, user.nickname, user.userPhone}).serialize()},
            {"session", Json::list({session.payPhone, session.payComments}).serialize()},
            {"kept cart", Json::list({ShopcartHandler::tempJsonData()}).serialize()}};
        for (const QString& key : MemoryCache::shared().keys())
            places[key] = MemoryCache::shared().get(key).serialize();
        QStringList traces = tracesIn(places);
        // Numbers offer no text to search for, so they are checked by their sum. After the logout
        // all three should be zero.
        if (user.userPoints + user.userCoupons + user.orders > 0) traces.append("user: counts");
        if (!user.brainTreeClientToken.isEmpty()) traces.append("user: card token");
        return traces;
    }

private:
    QStringList tracesIn(const QMap<QString, QByteArray>& places) {
        const DemoCustomer lena = customer();
        // The id and the nickname are searched for with their quotation marks, since such short
        // values could also occur inside others: 12 is part of 5123, but "12" is not. No value may
        // be empty, because an empty text is found in every place.
        const std::pair<QString, QString> hers[] = {{"mail", mail},
                                                    {"password", password},
                                                    {"id", u'"' + lena.id + u'"'},
                                                    {"nickname", u'"' + lena.nickname + u'"'},
                                                    {"name", familyName},
                                                    {"street", street},
                                                    {"phone", phone},
                                                    {"order", lena.orders.all().value(0).id},
                                                    {"total", total}};
        QStringList traces;
        for (const auto& [place, bytes] : places.asKeyValueRange())
            for (const auto& [what, value] : hers)
                if (bytes.contains(value.toUtf8())) traces.append(place + ": " + what);
        return traces;
    }

    void beginTrouble() {
        if (GetParam().trouble == Trouble::Failing) shop.failEvery(3);
        if (GetParam().trouble == Trouble::Late) shop.delayEvery(3, lateness);
    }

    // The customer tries until it has worked, and only a failing shop gets further tries. Of every three replies the
    // first is the troubled one, at the next try the second, and so on: what a step meets does not depend on how many
    // pictures the steps before it have loaded.
    void insist(const QString& place, const Act& act, const std::function<bool()>& hasWorked) {
        SCOPED_TRACE(qPrintable(place));
        // Twelve tries go four times through the three positions of the trouble. A failure that is
        // already recorded ends them, as it would remain even if a later try worked.
        for (int attempt = 0; attempt < 12 && !HasFailure(); ++attempt) {
            // Starts the count of replies anew, so it has to come before the requests below.
            beginTrouble();
            // Requests that only use up turns. The first try sends two, so the third reply, the
            // troubled one, is the first that `act` causes. The second try sends one and the
            // trouble falls on the second reply, the third try sends none and it falls on the
            // third.
            for (int turn = attempt % 3; turn < 2; ++turn) KQCloud::get("/index.php?com=detail&t=getCurrencyRate");
            act();
            waitForReplies();
            // Before the question whether it has worked, as an alert may lie over the page or
            // bring up another.
            closeAlerts();
            if (hasWorked()) return look(place);
            // With a shop that is well or merely late, one try must do.
            if (GetParam().trouble != Trouble::Failing) break;
        }
        if (!HasFailure()) FAIL() << "The customer gives up.\n" << Sight().describe();
    }
    // After a lost answer the app opens the list where the text would be. She misses it there, and sends it again.
    void insistOnSending(const QString& screen) {
        // Goes back to the form from whichever list has opened over it. On the form itself both
        // calls do nothing.
        const auto send = [&] {
            for (const char* list : {"ProdReviewsViewController", "MyReviewsViewController"}) leave(list);
            tap(text("SUBMIT"));
        };
        insist(screen, send, [&] { return screenName() == screen; });
    }
    void insistOnScreen(const QString& button, const QString& screen) {
        insist(
            screen, [&] { tap(button); }, [&] { return screenName() == screen; });
    }

    // The running number keeps the pictures in the order of the walk: the first is
    // "purchase-01-home", to which the inherited method adds the name of the visit.
    void look(const QString& place) {
        VisitTest::look(QString("purchase-%1-%2").arg(++looks_, 2, 10, QChar('0')).arg(place));
    }

    // The card is listed only once its token has come.
    bool offersCard() { return bool(app.find("Pay-braintree")); }
    void checkOutAnew() {
        leave("PlaceOrderViewController");
        tap("CartCheckout");
    }

    // She declines to rate the app, and agrees to everything else.
    void closeAlerts() {
        // A loop, since one alert may follow another. "Cancel" counts as the way to decline only
        // beside the text APP.100. Elsewhere the refusal to rate is looked for, and without it the
        // alert is accepted.
        while (app.find("Alert") && !HasFailure()) {
            const QString decline = text(app.sees(text("APP.100")) ? "CANCEL" : "RATING.NEVER");
            tapAndWait(app.sees(decline) ? decline : text("OK"));
        }
    }
    void openOrdersAnew() {
        goHome();
        tap("TopMenuBtn");
        tap(MenuKey::orders);
    }

    // Six seconds, enough for three late replies one after the other.
    void waitForReplies() { clock.advance(3 * lateness); }
    void tapAndWait(const Target& what) {
        tap(what);
        waitForReplies();
    }
    // Does nothing on any other screen, which lets the steps call it at the start of each try
    // without asking where she is.
    void leave(const QString& screen) {
        if (screenName() == screen) tap(app.find("TopBackBtn") ? "TopBackBtn" : "DetailBackPrevBtn");
    }
    // No. What the page below loads as she comes back would otherwise make each further try meet the same trouble.
    bool comesBackFrom(const QString& screen) {
        shop.recover();
        leave(screen);
        waitForReplies();
        return false;
    }
    void goHome() {
        while (screenName() != u"HomeViewController" && !HasFailure()) leave(screenName());
    }
    // The stars follow each other at steps of 25, and the tap lands 10 into the last one wanted: 4
    // stars give 4 * 25 - 15 = 85, 5 stars give 110.
    void giveStars(const QString& row, int stars) {
        const std::optional<Aim> aim = aimAt(row);
        if (aim) app.tapAt(aim->view->convert(QPointF(stars * 25 - 15, 10)));
        clock.advance(patience);
    }
    // Empty if there is no such view, so a comparison fails with a readable difference instead of
    // reaching into nothing.
    QString shown(const QString& identifier) {
        const Ref<View> view = app.find(identifier);
        return view ? view->shownText() : QString();
    }

    // Handed out as a copy, to be read after the access to the shop's state has ended. Before she
    // has signed up it is a blank customer without orders.
    DemoCustomer customer() {
        DemoCustomer found;
        shop.withState<DemoCustomers>([&](DemoCustomers& all) { found = all.find(mail) ? *all.find(mail) : found; });
        return found;
    }

    QString lampName_;
    int looks_ = 0;
};

TEST_P(Purchase, FromTheFirstStartToTheReview) {
    // After a step that has gone wrong the next ones would only tap into the void.
    for (const auto step : std::initializer_list<void (Purchase::*)()>{
             &Purchase::openTheApp, &Purchase::search, &Purchase::putTwoInTheCart, &Purchase::checkOutAsGuest,
             &Purchase::signUp, &Purchase::giveAddress, &Purchase::useCoupon, &Purchase::payByCard,
             &Purchase::followTheParcel, &Purchase::confirmDelivery, &Purchase::writeReview, &Purchase::askInTheForum,
             &Purchase::logOut}) {
        (this->*step)();
        // A failed assertion inside a step leaves that step alone, so the test itself has to stop
        // here.
        if (HasFailure()) return;
    }
    expectShopToHoldEachThingOnce();

    // Kept on purpose: who was here last, for the login form, and who has seen the menu's link, for its red dot.
    EXPECT_THAT(tracesInMemory(), ElementsAre("user: mail"));
    // The memory had to be looked at while the app was running; the files are read once it has
    // closed.
    closeApp();
    EXPECT_THAT(tracesOnTheDevice(), UnorderedElementsAre("keychain: mail", "userid: id", "leftSidebar: mail"));

    // The last start is no longer about trouble. It shows that the logout outlasts a restart, and
    // that nothing left on the device logs her in again.
    shop.recover();
    app.restart();
    clock.advance(5);
    expectGuest();
}

INSTANTIATE_TEST_SUITE_P(, Purchase, testing::ValuesIn(visits), [](const auto& info) { return info.param.name; });

}  // namespace
