// A first visit from beginning to end, by real taps.

#include "app/core/notify.h"
#include "demo/records/catalog.h"
#include "demo/records/customers.h"
#include "home/menu/menu_key.h"
#include "home/wishes/wish_button.h"
#include "platform/core/notifications.h"
#include "tests/walk/visit_test.h"
#include "toolkit/lists/collection_view.h"
#include "ui/cells/prod_cell.h"

namespace {

constexpr auto electronics = "1729";
constexpr auto mail = "lena@shop.example";
constexpr auto password = "secret-1";
constexpr int leastDollars = 25;
constexpr double greetingSeconds = 3;

// The steps run in the order of the test below and hand on the open screen. `wishes_` goes with
// them: it is filled when the hearts are tapped and compared with the drawer and the shop from
// then on.
class Walk : public VisitTest {
protected:
    using Step = std::function<void()>;

    void openTheApp() {
        // Enough for three pages after filtering.
        shop.withState<DemoCatalog>([](DemoCatalog& catalog) { catalog.resize(200); });
        if (GetParam().trouble == Trouble::Failing) shop.failEvery(3);
        // Two late replies take 2 * 2 = 4 seconds more, and all later waits are lengthened by
        // that.
        if (GetParam().trouble == Trouble::Late) shop.delayEvery(3, lateness);
        // A tap may cause two requests, one after the other.
        if (GetParam().trouble == Trouble::Late) patience += 2 * lateness;
        startIn(GetParam().language);
        clock.advance(patience);
        ASSERT_TRUE(insist([&] { return bool(app.find("HomeCateGrid")); }, [&] { tap(text("RELOAD")); }));
        EXPECT_TRUE(app.sees(text("LABEL.HOME.FLASHDEAL")));
        // The menu button lies to the right of the wish button in Arabic and to the left
        // otherwise; the comparison covers both.
        EXPECT_EQ(app.find("TopMenuBtn")->x() > app.find("TopWishBtn")->x(), isMirrored());
        look("home");
    }

    void browseHome() {
        // No separate action for a further try is needed, as the condition itself scrolls to the
        // end and so asks for more.
        ASSERT_TRUE(insist([&] {
            app.scrollToEnd("MainCollectionView");
            clock.advance(patience);
            return !inSight<ProdCell>().isEmpty();
        }));
        look("recommendations");
        tap("StickBarTop");
        EXPECT_TRUE(app.sees(text("SCATE.-1024")));
    }

    void lookIntoMenuAndDrawer() {
        openMenu();
        EXPECT_TRUE(app.sees(text("SIGN.OR.JOIN")));
        EXPECT_TRUE(app.sees(text("MENU.SETTING")));
        look("menu");
        closeMenu();

        tap("TopWishBtn");
        EXPECT_TRUE(insist([&] { return app.sees(text("NO.DATA.RIGHT.WISHLIST")); }, [&] { tap(text("RELOAD")); }));
        look("no-wishes");
        closeDrawer();
    }

    void goThroughTheCategories() {
        tap("HomeAllCategories");
        tap("CateRoot_1696");
        // Kept to show that the tap on the other category really changes the page.
        const QStringList homeAndGarden = app.texts();
        tap(QString("CateRoot_") + electronics);
        EXPECT_NE(app.texts(), homeAndGarden);
        look("categories");
        tap(text("ALL"));
        ASSERT_EQ(screenName(), "CategoryProdsViewController");
        expectListToBeginWith({.categoryIds = {electronics}});
        look("list");
    }

    void sortAndFilter() {
        tap("SortButton");
        tap(text("LABEL.FILTER.PRICELOW"));
        EXPECT_TRUE(app.sees(text("PRICELOW")));
        expectListToBeginWith({.categoryIds = {electronics}, .sort = DemoQuery::Sort::PriceRising});

        tap("FilterButton");
        app.type("MinPrice", QString("%1\n").arg(leastDollars));
        clock.advance(patience);
        look("filter");
        tapEdge(!isMirrored());
        EXPECT_FALSE(app.find("FilterWindow"));
        expectListToBeginWith(chosenQuery());
    }

    void scrollToTheEnd() {
        const QStringList onSale = idsOf(chosenQuery());
        // More than two full pages, so the list has to fetch at least a third one. With a smaller
        // catalog the step would prove less than it should.
        ASSERT_GT(onSale.size(), 2 * DemoCatalog::pageSize);
        // Sorted by position and not by the time of sight, so a cell that is seen again counts
        // once and the values come out in the order of the list.
        QMap<int, QString> seen;
        const auto noteProducts = [&] {
            for (const auto& cell : inSight<ProdCell>()) seen[cell->indexPath] = cell->prodId;
        };
        // More drags than the list is long: the last ones pull at its end.
        for (int drag = 0; drag < onSale.size(); ++drag) {
            noteProducts();
            if (seen.size() == onSale.size()) break;
            app.drag("ProductList", {0, -300});
            clock.advance(patience);
        }
        app.scrollToEnd("ProductList");
        clock.advance(patience);
        noteProducts();
        // Compares the whole list with the shop's: a product that is missing, doubled or out of
        // place between two pages shows here.
        EXPECT_EQ(seen.values(), onSale);
        look("end-of-list");
    }

    void putHeartsOnProducts() {
        const QList<Ref<ProdCell>> cells = inSight<ProdCell>();
        ASSERT_GE(cells.size(), 2);
        for (const auto& cell : cells.last(2)) {
            // A further try taps the heart again, but only while the button does not count as
            // added, so a heart once set is not taken back.
            ASSERT_TRUE(insist([&] {
                tap(cell->wishBtn);
                return cell->wishBtn->isAddedWishList();
            }));
            // In front, because the drawer and the shop are expected to hold the newest wish
            // first.
            wishes_.prepend(cell->prodId);
        }
        look("hearts");
        tap("TopBackBtn");
        tap("CateSelectorClose");
        expectWishesInDrawer();
    }

    void signUp() {
        openLogin();
        tap(text("LABEL.WELCOME.SIGNUP"));
        app.type("SignupMail", mail);
        app.type("SignupPass", password);
        app.type("SignupRepass", password);
        look("sign-up");
        submit("SignupSubmit");
    }

    void logOut() {
        // Sent as the message itself instead of a tap on a menu entry. The menu opened below then
        // has to greet a guest.
        Notifications::post(Notify::centerNavTo, MenuKeyOrWishGroup(MenuKey::login));
        clock.advance(patience);
        openMenu();
        EXPECT_TRUE(app.sees(text("SIGN.OR.JOIN")));
        closeMenu();
    }

    void logIn() {
        openLogin();
        // The form may already hold the mail of the last customer. Thirty backspaces are more than
        // its 17 letters and signs, so the new text does not join the old.
        app.type("LoginMail", QString(30, u'\b') + mail);
        app.type("LoginPass", password);
        look("login");
        submit("LoginSubmit");
    }

    // Runs after the sign-up and again after the second login. The hearts were set by a guest, so
    // the first run shows that they have moved into the account, and the second that they have
    // stayed there.
    void expectToBeKnown() {
        openMenu();
        EXPECT_TRUE(app.seesPart("lena"));
        EXPECT_FALSE(app.sees(text("SIGN.OR.JOIN")));
        look("customer-menu");
        closeMenu();
        expectWishesInDrawer();
        shop.withState<DemoCustomers>([&](DemoCustomers& customers) {
            ASSERT_TRUE(customers.find(mail));
            EXPECT_EQ(customers.find(mail)->wishes.productIds(), wishes_);
        });
    }

private:
    // Only a failing shop gets further tries.
    testing::AssertionResult insist(
        const std::function<bool()>& works, const Step& tryAgain = [] {}) {
        // With a failing shop `works` is asked up to nine times, with `tryAgain` after each of the
        // first eight refusals. Otherwise the count starts at zero, and the first refusal is the
        // end.
        for (int triesLeft = GetParam().trouble == Trouble::Failing ? 8 : 0; !works(); --triesLeft) {
            if (triesLeft == 0) return testing::AssertionFailure() << "The customer gives up.\n" << Sight().describe();
            tryAgain();
        }
        return testing::AssertionSuccess();
    }

    void openMenu() { tap("TopMenuBtn"); }
    // Menu and drawer are closed by taps at opposite edges, and the two change places in Arabic.
    void closeMenu() { tapEdge(isMirrored()); }
    void closeDrawer() { tapEdge(!isMirrored()); }

    void openLogin() {
        openMenu();
        tap("MenuHeader");
        ASSERT_EQ(screenName(), "LoginViewController");
    }

    void submit(const char* button) {
        ASSERT_TRUE(insist([&] {
            tap(button);
            return screenName() == "MyAccountViewController";
        }));
        // A new customer's coupon, whose reply may be late or lost; its alert waits until the greeting has gone.
        clock.advance(patience + greetingSeconds);
        // Not required, since the reply that brings the alert may have been lost. Left open, it
        // would cover the button below.
        if (app.find("Alert")) tap(text("OK"));
        tap("TopBackBtn");
        EXPECT_EQ(screenName(), "HomeViewController");
    }

    // Must match what `sortAndFilter` taps and types, as the expected products of the later steps
    // are drawn from it.
    static DemoQuery chosenQuery() {
        return {.categoryIds = {electronics}, .leastDollars = leastDollars, .sort = DemoQuery::Sort::PriceRising};
    }

    // Asks the shop's catalog directly, past the app, so the expected order does not come from the
    // code under test.
    QStringList idsOf(const DemoQuery& query) {
        QStringList ids;
        shop.withState<DemoCatalog>([&](DemoCatalog& catalog) {
            for (const DemoProduct* product : catalog.search(query)) ids.append(product->id);
        });
        return ids;
    }

    void expectListToBeginWith(const DemoQuery& query) {
        ASSERT_TRUE(insist([&] { return !inSight<ProdCell>().isEmpty(); }, [&] { app.scrollToEnd("ProductList"); }));
        QMap<int, QString> shown;
        for (const auto& cell : inSight<ProdCell>()) shown[cell->indexPath] = cell->prodId;
        // Compares just the stretch in sight. If the cells 4 to 9 are visible, these are six
        // products from position 4 on. The check above guarantees at least one cell, without which
        // there would be no first key.
        EXPECT_EQ(shown.values(), idsOf(query).mid(shown.firstKey(), shown.size()));
    }

    void expectWishesInDrawer() {
        tap("TopWishBtn");
        const auto list = app.find<CollectionView>("WishList");
        ASSERT_TRUE(list);
        const auto refresh = [&] {
            app.pull(list);
            clock.advance(patience);
        };
        EXPECT_TRUE(insist([&] { return list->count() == wishes_.size(); }, refresh));
        // After a pull the list must have come back to its top.
        EXPECT_EQ(list->contentOffset(), QPointF());
        EXPECT_FALSE(app.sees(text("NO.DATA.RIGHT.WISHLIST")));
        look("wishes");
        closeDrawer();
    }

    // The newest first.
    QStringList wishes_;
};

// The macro around each step stops the walk at a failed ASSERT, also one inside a helper. After a
// failed EXPECT the walk goes on.
TEST_P(Walk, FromTheFirstScreenToTheSecondLogin) {
    ASSERT_NO_FATAL_FAILURE(openTheApp());
    ASSERT_NO_FATAL_FAILURE(browseHome());
    ASSERT_NO_FATAL_FAILURE(lookIntoMenuAndDrawer());
    ASSERT_NO_FATAL_FAILURE(goThroughTheCategories());
    ASSERT_NO_FATAL_FAILURE(sortAndFilter());
    ASSERT_NO_FATAL_FAILURE(scrollToTheEnd());
    ASSERT_NO_FATAL_FAILURE(putHeartsOnProducts());
    ASSERT_NO_FATAL_FAILURE(signUp());
    ASSERT_NO_FATAL_FAILURE(expectToBeKnown());
    ASSERT_NO_FATAL_FAILURE(logOut());
    ASSERT_NO_FATAL_FAILURE(logIn());
    ASSERT_NO_FATAL_FAILURE(expectToBeKnown());
}

INSTANTIATE_TEST_SUITE_P(, Walk, testing::ValuesIn(visits), [](const auto& info) { return info.param.name; });

}  // namespace
