/*
 * Checks two sets of rules without opening a page: which VIP sentence a customer gets, and how the
 * ids of watched products are stored. The VIP cases are a table in which each row lays its own
 * fields over one common price record. The storage test works on a single stored text, and its
 * steps depend on one another.
 */
#include "app/core/i_context.h"
#include "platform/store/user_defaults.h"
#include "product/page/product_vip_price_handler.h"
#include "product/product_price_watcher.h"
#include "tests/support/context_test.h"
#include "user/kq_user.h"

namespace {

using PriceRules = ContextTest;

// Builds both lists the handler reads from one, so that number and text agree: {"2", 9} gives 9 in
// the first and "$9" in the second.
Json levelPrices(const Json& prices) {
    Json formatted;
    for (const auto& [level, price] : prices.entries()) formatted.set(level, "$" + price.toText());
    return {{"level_price_list", prices}, {"format_level_price_list", formatted}};
}

TEST_F(PriceRules, TheVipTextSaysWhatThisCustomerCanDo) {
    const QString logIn = "<a href='Login'>Log in</a> to get your VIP price.<br>";
    const QString upgrade = "Reach a higher VIP level to pay less.<br>";
    const QString plain = "Only <b>$9.50</b> for Gold and above.", ofLevel = "<b>$9.50</b> for Gold members.";
    const Json falling = levelPrices({{"3", 8}, {"1", 10}, {"2", 9}});
    // The mark goes on a separate Json. The cases with falling rely on it staying unmarked.
    const Json equal = Json(falling).set("level_price_list_equal", 1);
    // Order matters in the joined texts: the call to log in or upgrade comes first, then the
    // price. Logged out, being sold out is not mentioned. Required level 4 against the customer's
    // 3 is too high, while the common level 1 is not. For the lowest price the first level that
    // has it is named: 7 at levels 2 and 5 gives "VIP2 and above", but 6 at level 5 alone gives
    // "VIP5 only".
    const struct {
        bool isLoggedIn;
        Json prices, more;
        QString text;
    } cases[] = {
        {false, {}, {}, logIn + plain},
        {true, {}, {}, plain},
        {true, {}, {{"level", 4}, {"vip_is_sold_out", 1}}, "Your VIP level is not high enough yet.<br>" + plain},
        {true, {}, {{"vip_is_sold_out", 1}}, "Sold out at the VIP price.<br>" + plain},
        {false, equal, {{"vip_is_sold_out", 1}}, logIn + plain},
        {false, falling, {}, logIn + ofLevel},
        {true, equal, {{"level", 4}, {"vip_is_sold_out", 1}}, "Sold out at the VIP price."},
        {true, equal, {{"level", 4}}, upgrade + plain},
        {true, equal, {{"level", 5}}, upgrade + ofLevel},
        {true, equal, {}, ""},
        {true, falling, {{"level", 4}}, upgrade + ofLevel},
        {true, falling, {}, "As VIP2 you pay only <b>$9</b>."},
        {true, falling, {{"products_growth_price", 8}}, "This is the lowest price, for VIP3 and above."},
        {true,
         levelPrices({{"2", 7}, {"5", 7}}),
         {{"products_growth_price", 7}},
         "This is the lowest price, for VIP2 and above."},
        {true,
         levelPrices({{"4", 7}, {"5", 6}}),
         {{"products_growth_price", 6}},
         "This is the lowest price, for VIP5 only."},
    };
    for (const auto& [isLoggedIn, prices, more, text] : cases) {
        // The user is shared by all rows, so every row sets this again rather than inherit it.
        IContext::getCtx()->user->isLogined = isLoggedIn;
        Json vip{{"level", 1},
                 {"customer_level", "3"},
                 {"levelName", "Gold"},
                 {"products_growth_price", 9.5},
                 {"format_products_growth_price", "$9.50"}};
        // Later fields win: a row's level 4 replaces the common 1 because more is merged last.
        EXPECT_EQ(ProductVipPriceHandler::explanation(vip.merge(prices).merge(more)), text)
            << vip.serialize().constData();
    }
}

TEST_F(PriceRules, WatchedProductsAreStoredOnceEach) {
    constexpr auto key = "prod.sub.prod.ids";
    // Stray commas leave empty entries. They must not make an empty id count as watched, and the
    // next write drops them: adding 12 gives 7,9,12.
    UserDefaults::set(key, ",7,,9,");
    EXPECT_TRUE(ProductPriceWatcher::isProdSub("9"));
    // Subscribing returns whether something was added, so an empty id and the already stored 7
    // both give false.
    EXPECT_FALSE(ProductPriceWatcher::isProdSub("") || ProductPriceWatcher::subProdId("") ||
                 ProductPriceWatcher::subProdId("7"));
    EXPECT_TRUE(ProductPriceWatcher::subProdId("12"));
    EXPECT_EQ(UserDefaults::get(key), Json("7,9,12"));
    for (const char* id : {"7", "9", "12"}) EXPECT_TRUE(ProductPriceWatcher::unsubProdId(id));
    EXPECT_FALSE(ProductPriceWatcher::unsubProdId("12"));
    EXPECT_EQ(UserDefaults::get(key), Json(""));
}

}  // namespace
