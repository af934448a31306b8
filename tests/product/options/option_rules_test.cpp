/*
 * Checks the option and purchase rules as plain functions from JSON and strings to values, with no
 * screen involved. The first tests cover how ids are put in order, read from a cart id and matched
 * with display flags. Then a table of available combinations and choices shows which values are
 * marked as in stock. The last two turn a stock reply into a button, limits and a quantity, and
 * then into an objection to a quantity at the VIP price.
 */
#include "product/options/option_combinations.h"
#include "product/options/purchase_terms.h"
#include "tests/support/printers.h"

namespace {

TEST(OptionIds, RiseAsNumbersAndAreReadFromCartIds) {
    // Sorted as text, the key would be 100.12.9.
    EXPECT_EQ(OptionCombinations::key({"12", "100", "9"}), "9.12.100");
    // The leading 1002 is not an option id, 0 and x are dropped, and @UK does not spoil the 203
    // before it.
    EXPECT_EQ(OptionCombinations::idsInCartId("1002{1}107{2}0{3}x{4}203@UK"), QStringList({"107", "203"}));
    EXPECT_EQ(OptionCombinations::idsInCartId("1077"), QStringList());
}

TEST(OptionIds, AFlagIsATruthValueButInQuickBuyANumberAboveZero) {
    const Json product = Json::parse(R"({"options_poa": {"1": "A", "2": "B", "3": "C", "4": "D"},
                                         "options_poa_isdisplay": {"A": "2", "B": 0, "C": -1}})");
    // "2" and -1 count as true, 0 and the missing flag of D do not. Asking for a number above zero
    // leaves just A.
    EXPECT_EQ(OptionCombinations::available(product, false), QList<QStringList>({{"1"}, {"3"}}));
    EXPECT_EQ(OptionCombinations::available(product, true), QList<QStringList>({{"1"}}));
}

// Colours r and b, sizes S and M, plugs 1 and 2; each letter is an id, and "-" no choice.
TEST(StockMarks, FollowTheChoiceFromRowToRow) {
    const auto ids = [](const QString& letters) { return letters.split("", Qt::SkipEmptyParts); };
    // With rM chosen from rS rM bS, b stays unmarked because bM is not available, while S and M
    // both go with r. With three rows a mark does not promise the whole combination: for rS1 the 2
    // is marked though rS2 is not in the list.
    const struct {
        QString available, chosen, inStock;
    } cases[] = {{"r", "b", "r"},
                 {"rS rM bS", "rS", "MSbr"},
                 {"rS rM bS", "rM", "MSr"},
                 {"rS rM bS", "bS", "Sbr"},
                 {"rS rM bS", "bM", "Sr"},
                 {"rS bS", "rM", ""},
                 {"rS rM bS", "b-", "Sbr"},
                 {"", "rS", ""},
                 {"rS1 rM2 bS2", "rS1", "12Sr"},
                 {"rS1 rM2 bS2", "rM2", "2MSbr"},
                 {"rS1 rM2 bS2", "bS2", "2Sbr"},
                 {"rS1 rM2 bS2", "rM1", "2Sr"}};
    for (const auto& each : cases) {
        QList<QStringList> available;
        for (const QString& combination : each.available.split(' ', Qt::SkipEmptyParts))
            available.append(ids(combination));
        QList<OptionCombinations::Row> rows;
        // The number of rows built so far picks the letters of the next one, so the first chosen
        // letter belongs to rb.
        for (const QString& chosen : ids(each.chosen))
            rows.append({ids(QStringList{"rb", "SM", "12"}[rows.size()]), chosen == "-" ? "" : chosen});

        QStringList inStock = OptionCombinations::idsInStock(rows, available).values();
        // Digits sort before capitals and capitals before small letters, which is how the expected
        // strings are written.
        inStock.sort();
        EXPECT_EQ(inStock.join(""), each.inStock) << qPrintable(each.available + " / " + each.chosen);
    }
}

TEST(PurchaseTermsOfAStockReply, GiveTheButtonAndTheLimits) {
    using enum PurchaseTerms::Button;
    const struct {
        const char* stock;
        bool isClearStock;
        int wanted;
        PurchaseTerms::Button button;
        // Without clear stock, 3 in stock still allow up to 9999; with it the 5 wanted become 3. A
        // wanted 0 is raised to the minimum of 1.
        QList<int> leastMostAndQuantity;
    } cases[] = {
        {R"({"stocks": 3})", false, 5, Buyable, {1, 9999, 5}},
        {R"({"stocks": "3"})", true, 5, Buyable, {1, 3, 3}},
        {R"({"stocks": 4, "poa_clear_stock": 1})", false, 0, Buyable, {1, 4, 1}},
        {R"({"stocks": -2})", false, 5, Buyable, {0, 0, 0}},
        {R"({"stocks": 0, "ispreOrder": 1, "ispreSell": 1})", true, 5, SoldOut, {0, 0, 0}},
        {R"({"stocks": 0, "isOversea": 1})", false, 5, SoldOut, {0, 0, 0}},
        {R"({"stocks": 0, "isOversea": 1, "hideBuy": 8})", false, 5, Buyable, {0, 0, 0}},
        {R"({"stocks": 0, "isOversea": 1, "ispreOrder": 1})", false, 5, PreOrder, {0, 10, 0}},
        {R"({"stocks": 9, "ispreOrder": 1, "qtyLimit": 6})", false, 2, PreOrder, {1, 6, 2}},
        {R"({"stocks": 9, "ispreOrder": 1, "qtyLimit": 6})", false, 8, PreOrder, {1, 6, 6}},
        {R"({"stocks": 9, "ispreOrder": 1, "ispreSell": 1})", false, 4, PreSell, {1, 1, 1}},
        {R"({"stocks": 9, "ispreOrder": 1, "hideBuy": 1})", false, 2, SoldOut, {1, 10, 2}},
    };
    for (const auto& each : cases) {
        const auto terms = PurchaseTerms::of(Json::parse(each.stock), each.isClearStock, false, each.wanted);
        EXPECT_EQ(terms.button, each.button) << each.stock;
        EXPECT_EQ(QList({terms.minimum, terms.maximum, terms.quantity}), each.leastMostAndQuantity) << each.stock;
    }
}

TEST(PurchaseTermsOfAStockReply, LimitOnlyThoseWhoGetTheVipPrice) {
    Json stock = Json::parse(R"({"stocks": 9, "vip_info": {"is_show_growth_price": 1, "vip_limit_num": 3,
        "product_cart_num": 1, "limit_qty_tips": "too many", "limit_cart_tips": "with the cart"}})");
    // Holds the reply by reference, so the changes made to it further down count in later calls.
    const auto objection = [&](int quantity, bool isEdit, bool isLoggedIn = true) {
        return PurchaseTerms::of(stock, false, isLoggedIn, 1).vipObjection(quantity, isEdit).value_or("none");
    };
    EXPECT_EQ(objection(2, false), "none");
    // 3 wanted and 1 in the cart make 4, over the limit of 3. An edit leaves the cart out of the
    // sum, so there 3 still pass.
    EXPECT_EQ(objection(3, false), "with the cart");
    EXPECT_EQ(objection(3, true), "none");
    EXPECT_EQ(objection(4, true), "too many");
    EXPECT_EQ(objection(4, false, false), "none");
    // Adding 2 to this in an int would overflow, so the comparison with the limit has to hold
    // without such a sum.
    stock.setPath("vip_info.product_cart_num", INT_MAX);
    EXPECT_EQ(objection(2, false), "with the cart");
    stock.setPath("vip_info.vip_is_sold_out", 1);
    EXPECT_EQ(objection(4, false), "none");
}

}  // namespace
