/*
 * Checks the cart that LocalCartHandler keeps on the device: how added products join into lines,
 * how a reply refills it and when it goes to the shop. The tests write with add and read with
 * pushedLines, which starts a push and parses the shopcart_info of the last request. What is
 * stored is thus judged by what the shop is sent.
 */
#include "app/core/notify.h"
#include "cart/local/local_cart_handler.h"
#include "tests/cart/cart_test.h"
#include "tests/support/heard.h"

namespace {

class LocalCart : public CartTest {
protected:
    void SetUp() override { app.start(); }

    static void add(const QString& productId, const QString& choices, int quantity) {
        LocalCartHandler::addProdToLocalCart({{"pid", productId},
                                              {"sku", "SKU" + productId},
                                              {"warehouse", "CN"},
                                              {"opt_value", choices},
                                              {"qty", quantity}});
    }
    Json pushedLines() {
        LocalCartHandler::syncLocalCartsToRemoate();
        app.settle();
        return Json::parse(pushes().last().param("shopcart_info"));
    }
    AskedRequests pushes() { return shop.requests("shopcart", "pushShopcart"); }
};

TEST_F(LocalCart, EqualChoicesShareALineAndAllOutliveTheRun) {
    add("123", "12-34|56-78", 2);
    add("123", "12-35|broken", 4);
    add("123", "12-34|56-78", 3);
    add("1077", "", 6);
    app.restart();
    // The two equal choices join to 2 + 3 = 5. "12-34|56-78" becomes "{12}34{56}78" behind the
    // product's id, while "broken", which has no dash, is dropped and leaves "123{12}35".
    const Json lines = pushedLines();
    EXPECT_EQ(lines.path("cart_id"), Json::list({"123{12}34{56}78", "123{12}35", "1077"}));
    EXPECT_EQ(lines.path("qty"), Json::list({5, 4, 6}));
    // The product of the fourth add has the _id 3, since the third add raised a quantity and made
    // no line.
    EXPECT_EQ(lines.at(2),
              (Json{{"cart_id", "1077"}, {"opt_value", "SKU1077"}, {"qty", 6}, {"warehouse", "CN"}, {"_id", 3}}));
    EXPECT_EQ(badge(), 6) << "the shop knows only the last product";
}

TEST_F(LocalCart, TheLargestQuantityDoesNotTurnNegative) {
    add("123", "", INT_MAX);
    add("123", "", 2);
    // INT_MAX + 2 has to stop at INT_MAX; a wrapped sum would be negative.
    EXPECT_EQ(pushedLines().path("qty"), Json::list({INT_MAX}));
}

TEST_F(LocalCart, ARefillTakesTheProductsOfEveryGroup) {
    const auto group = [](const char* id, const char* quantity, const char* warehouse) {
        const Json product{{"cart_id", id}, {"products_model", "M"}, {"quantity", quantity}, {"warehouse", warehouse}};
        return Json{{"products", Json::list({product})}};
    };
    add("1077", "", 6);
    LocalCartHandler::clearLocalShopcartIfNeeded();
    LocalCartHandler::fullyUpdateLocalCart(Json::list({group("7{1}2", "3", "CN"), group("8", "9", "UK")}));
    const Json lines = pushedLines();
    EXPECT_EQ(lines.path("cart_id"), Json::list({"7{1}2", "8"}));
    EXPECT_EQ(lines.path("qty"), Json::list({3, 9}));
    EXPECT_EQ(lines.path("warehouse"), Json::list({"CN", "UK"}));
}

TEST_F(LocalCart, ItIsPushedOnlyWhenTheShopKnowsOfNoItems) {
    const auto heard = make<Heard>(QStringList{Notify::cartNumChanged.name});
    const auto sync = [&](int count) {
        LocalCartHandler::syncUnloginUserCartNumFromIndexData({{"shopcart_num", count}});
        app.settle();
    };
    sync(0);
    add("1077", "", 2);
    // A count of 3 from the shop becomes the badge and keeps the local line from being pushed.
    sync(3);
    EXPECT_EQ(pushes().count(), 0);
    EXPECT_EQ(badge(), 3);

    shop.fail(path("pushShopcart"), 503);
    // The failed push leaves the badge at 3 and must not lose the line, because the next count of
    // 0 pushes it again and brings the badge to 2.
    sync(0);
    EXPECT_EQ(badge(), 3);
    shop.recover();
    sync(0);
    EXPECT_EQ(badge(), 2);
    EXPECT_EQ(heard->names.size(), 2);
}

}  // namespace
