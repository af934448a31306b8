// A customer buys a dearer colour, a product at its VIP price and one at a tier price. Every screen on the way agrees
// with the shop, also when the shop fails or is slow.

#include <gmock/gmock.h>

#include "cart/page/cart_view_controller.h"
#include "catalog/list/category_prods_view_controller.h"
#include "checkout/page/place_order_view_controller.h"
#include "demo/records/money.h"
#include "tests/product/page/page_test.h"
#include "tests/support/sight.h"
#include "user/currency/currency_change.h"
#include "user/kq_user.h"

namespace {

// Failing spoils one reply in three, Late holds one in three back for a while, and None leaves the
// shop alone. The order matters to caseName, which uses the values as indices.
enum class Trouble { None, Failing, Late };

// The amounts are kept as the exact text on the screen, so symbol and rounding are checked too.
struct Amounts {
    const char* currency;
    const char *firstColour, *dearColour, *vipPlain, *vip, *single, *tier, *shipping;
    // Of one, one and three pieces; of one, two and two; of those with shipping.
    const char *total, *changedTotal, *grandTotal;
};

// The dear colour is 51.99 + 4.25 = 56.24. The totals are 56.24 + 38.73 + 3 × 17.10 = 146.27, then
// 56.24 + 2 × 38.73 + 2 × 18.00 = 169.70, and with 3.65 for shipping 173.35.
constexpr Amounts dollars{"USD",      "US$51.99", "US$56.24",  "US$45.56",  "US$38.73", "US$18.00",
                          "US$17.10", "US$3.65",  "US$146.27", "US$169.70", "US$173.35"};
// Sums are made from prices already rounded: 51.74 + 35.63 + 3 × 15.73 = 134.56. Converting the
// dollar total at the same ratio would give 134.57.
constexpr Amounts euros{"EUR",    "€47.83", "€51.74",  "€41.92",  "€35.63", "€16.56",
                        "€15.73", "€3.36",  "€134.56", "€156.12", "€159.48"};

// Must stay longer than the 0.7 that a tap waits, or late replies would be in before the next tap.
constexpr double lateness = 2;

class ListToCheckout : public PageTest, public testing::WithParamInterface<std::tuple<Amounts, Trouble>> {
protected:
    using Act = std::function<void()>;

    void SetUp() override {
        // The shop's records are changed before the app starts, so the first replies already carry
        // them. 20 less 10 percent gives the 18.00 of a single piece.
        shop.withState<DemoCatalog>([this](DemoCatalog& catalog) {
            catalog.find("1027")->listPrice = 20;
            catalog.find("1027")->discount = 10;
            DemoFeature::Value& colour = catalog.find("1001")->options[0].values[1];
            colour.surcharge = 4.25;
            dearColour = "OptionValue" + colour.id;
        });
        // The totals and the count of pieces expected later hold only if the cart starts empty.
        shop.withState<DemoCustomers>([](DemoCustomers& all) { all.find(DemoCustomer::demoEmail)->cart.clear(); });
        startAsCustomer();
        context().remoteConfig->remoteConfigIsShowShipMethod = true;
        changeCurrency(*app.top<KelbViewController>(), expected.currency, [] {});
        clock.advance(5);
    }

    // The customer tries until it has worked. Of every three replies the first is the troubled one, at the next try the
    // second, and so on.
    void insist(const char* step, const Act& act, const std::function<bool()>& hasWorked) {
        SCOPED_TRACE(step);
        for (int attempt = 0; attempt < 9 && !HasFailure(); ++attempt) {
            if (trouble == Trouble::Failing) shop.failEvery(3);
            if (trouble == Trouble::Late) shop.delayEvery(3, lateness);
            // Uses up replies so that the trouble moves on: two at the first attempt, so the act's
            // first reply is the third; one at the next; none at the one after.
            for (int turn = attempt % 3; turn < 2; ++turn) KQCloud::get("/index.php?com=detail&t=getCurrencyRate");
            act();
            // Long enough for three late replies one after another.
            clock.advance(3 * lateness);
            if (app.find(text("OK"))) tap(text("OK"));
            // Checked after failed attempts as well, since an error must not leave the app and the
            // shop disagreeing.
            expectAgreement();
            if (hasWorked()) return;
            // Without failures the act has to work at the first attempt; slowness alone is no
            // excuse for trying again.
            ASSERT_EQ(trouble, Trouble::Failing) << Sight().describe();
        }
        if (!HasFailure()) FAIL() << Sight().describe();
    }

    void expectAgreement() {
        const DemoCart cart = shopsCart();
        EXPECT_FALSE(app.find("ProgressOverlay"));
        // The shop's cart is the measure here; the app's own count has to follow it.
        EXPECT_EQ(context().user->shopcartNum, cart.pieces());
        if (app.find("DetailGoCart")) EXPECT_EQ(shown("DetailCartNumber").toInt(), cart.pieces());
        if (!app.find("CartTotal")) return;

        const DemoCurrency& currency = *DemoCurrency::find(expected.currency);
        QStringList lines;
        for (const DemoCartRow& row : cart.rows()) lines.append(line(row.quantity, currency.format(row.price)));
        EXPECT_EQ(shownLines(), lines);
        // Adds up the prices as shown, in the currency shown, and so follows the rounding on the
        // screen.
        expectEnding("CartTotal", currency.format(shownSumOf(cart.rows(), currency)));
    }

    // Takes a copy, so the cart can be read after withState has returned; later changes in the
    // shop do not reach it.
    DemoCart shopsCart() {
        DemoCart cart;
        shop.withState<DemoCustomers>([&](DemoCustomers& all) { cart = all.find(DemoCustomer::demoEmail)->cart; });
        return cart;
    }

    static QString line(int quantity, const QString& price) { return QString("%1 × %2").arg(quantity).arg(price); }

    static QList<Ref<View>> all(const QString& identifier) {
        QList<Ref<View>> views;
        for (const Sight::Item& item : Sight().items)
            if (item.view->identifier() == identifier) views.append(item.view);
        return views;
    }

    QStringList shownLines() {
        QStringList lines;
        const QList<Ref<View>> prices = all("CartPrice");
        // Counts and prices are paired by their order on the screen. The number of lines so far is
        // the index of the price, so there must be a price for each count.
        for (const Ref<View>& count : all("CartCount"))
            lines.append(line(count->shownText().toInt(), prices.at(lines.size())->shownText()));
        return lines;
    }

    void expectEnding(const QString& identifier, const QString& amount) {
        // Compares just the end, so words before the amount do not matter.
        EXPECT_THAT(shown(identifier).toStdString(), testing::EndsWith(amount.toStdString()));
    }

    // Sooner done than a late reply comes.
    void tap(const Target& what) {
        app.tap(what);
        clock.advance(0.7);
    }

    template <class Screen>
    void leaveIf() {
        if (app.top<Screen>()) leave();
    }

    void openFromItsList(const QString& productId) {
        DemoProduct product;
        shop.withState<DemoCatalog>([&](DemoCatalog& catalog) { product = *catalog.find(productId); });
        const QString name = product.name["en"].toText();
        // The page of the product bought before may still be open over its list.
        leaveIf<ProdDetailNewViewController>();
        const auto openList = [&] {
            leaveIf<CategoryProdsViewController>();
            app.open<CategoryProdsViewController>(product.categoryId);
        };
        insist("list", openList, [&] { return bool(app.find(name)); });
        const auto openPage = [&] {
            leaveIf<ProdDetailNewViewController>();
            tap(name);
        };
        insist("page", openPage, [&] { return bool(app.find("DetailAddToCart")); });
    }

    // Anything else, such as the empty text after a failed check, counts as unknown.
    bool isStockKnown() { return shown("SelectorStock") == u"In stock"; }

    // The selector closes also when the shop fails to add, so the choice has to be made again.
    void putInCart(const Act& choose, const QString& price) {
        // Success is measured by the shop's count having grown, because a closed selector does not
        // prove that anything was added.
        const int pieces = shopsCart().pieces();
        // A selector left open by a failed attempt is cancelled first, so the new one asks for
        // stock again.
        const auto openSelector = [&] {
            if (app.find("SelectorButton")) tap(text("CANCEL"));
            tap("DetailAddToCart");
        };
        const auto prepare = [&] {
            insist("selector", openSelector, [&] { return isStockKnown(); });
            choose();
            EXPECT_EQ(shown("SelectorPrice"), price);
        };
        // Does more than ask: if nothing was added, it opens the selector and chooses again, so
        // that the next attempt has a button to tap.
        const auto isAdded = [&] {
            if (shopsCart().pieces() > pieces) return true;
            return prepare(), false;
        };
        prepare();
        insist(
            "adding", [&] { tap("SelectorButton"); }, isAdded);
    }

    // While the price of the colour before is shown, the button must buy nothing.
    void chooseDearColour() {
        // With the stock known the colour is tapped, otherwise the button, which repeats a failed
        // check. A second tap follows while the price is not yet the dear one.
        const auto choose = [&] {
            tap(isStockKnown() ? dearColour : "SelectorButton");
            if (shown("SelectorPrice") != expected.dearColour) tap("SelectorButton");
        };
        insist("colour", choose, [&] { return isStockKnown(); });
        // Holds because this is the first product bought, so a single piece here would come from
        // one of those taps.
        EXPECT_EQ(shopsCart().pieces(), 0);
    }

    // The second change is sent while the first may still be unanswered.
    void changeTwoLines() {
        // Reads the shop and not the screen, so a retry repeats just the change that was lost.
        // Repeating both blindly would take the second line to 3.
        const auto quantity = [&](int row) { return shopsCart().rows().at(row).quantity; };
        const auto change = [&] {
            if (quantity(1) == 1) tap(all("CartPlus").value(1));
            if (quantity(2) == 3) tap(all("CartMinus").value(2));
        };
        insist("quantities", change, [&] { return quantity(1) == 2 && quantity(2) == 2; });
    }

    // Set while the fixture is built, so both are ready when SetUp reads them.
    const Amounts expected = std::get<Amounts>(GetParam());
    const Trouble trouble = std::get<Trouble>(GetParam());
    QString dearColour;
};

TEST_P(ListToCheckout, EveryAmountAgrees) {
    openFromItsList("1001");
    ASSERT_FALSE(HasFailure());
    EXPECT_EQ(shown("ProdPrice"), expected.firstColour);
    EXPECT_THAT(app.find("Shipping-cnems_cnems")->subviews().first()->shownText().toStdString(),
                testing::HasSubstr(expected.shipping));
    putInCart([&] { chooseDearColour(); }, expected.dearColour);

    openFromItsList("1015");
    EXPECT_EQ(shown("ProdPrice"), expected.vip);
    EXPECT_EQ(shown("ProdSourcePrice"), expected.vipPlain);
    putInCart([] {}, expected.vip);

    openFromItsList("1027");
    EXPECT_EQ(shown("ProdPrice"), expected.single);
    // Two steps make 3 pieces, which brings the price down from the single to the tier price.
    putInCart([&] { tap("StepperPlus"), tap("StepperPlus"); }, expected.tier);
    // One of the first, one of the second and three of the third.
    EXPECT_EQ(shown("DetailCartNumber"), "5");

    const auto openCart = [&] {
        leaveIf<CartViewController>();
        tap("DetailGoCart");
    };
    insist("cart", openCart, [&] { return bool(app.find("CartTotal")); });
    ASSERT_EQ(shownLines(), (QStringList{line(1, expected.dearColour), line(1, expected.vip), line(3, expected.tier)}));
    expectEnding("CartTotal", expected.total);
    changeTwoLines();
    // With 2 pieces left the third line falls below its tier and returns to the single price.
    EXPECT_EQ(shownLines(),
              (QStringList{line(1, expected.dearColour), line(2, expected.vip), line(2, expected.single)}));
    expectEnding("CartTotal", expected.changedTotal);

    insist(
        "checkout", [&] { tap("CartCheckout"); }, [&] { return bool(app.top<PlaceOrderViewController>()); });
    expectEnding("PlaceOrderTotal", expected.changedTotal);
    const auto choosePriorityLine = [&] {
        tap("Shipment-CN");
        tap("Shipment-CN-cnems_cnems");
    };
    // The amount has to appear on the closed row of the warehouse, which shows that the choice has
    // taken effect.
    insist("shipping", choosePriorityLine, [&] { return shown("Shipment-CN").contains(expected.shipping); });
    expectEnding("PlaceOrderTotal", expected.grandTotal);
}

std::string caseName(const testing::TestParamInfo<ListToCheckout::ParamType>& info) {
    constexpr const char* troubles[] = {"", "Failing", "Late"};
    // Gives names such as USD or EURLate. They must differ from case to case and contain no signs
    // that the test framework rejects.
    return std::string(std::get<Amounts>(info.param).currency) + troubles[int(std::get<Trouble>(info.param))];
}

// Runs both currencies with each kind of trouble, six cases in all.
INSTANTIATE_TEST_SUITE_P(In, ListToCheckout,
                         testing::Combine(testing::Values(dollars, euros),
                                          testing::Values(Trouble::None, Trouble::Failing, Trouble::Late)),
                         caseName);

}  // namespace
