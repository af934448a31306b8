/*
 * Gives cart tests a shop with known products, a guest's cart and short ways to read and press the
 * page. openCart starts the app, fills the cart and only then opens the page, so the lines exist
 * before the controller does; openWith instead plants a reply for getCartProduct before the start.
 * What reads or taps a line goes through part, which scrolls the table, so even a plain check of a
 * line can move it.
 */
#pragma once

#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "cart/line/cart_item_cell.h"
#include "cart/line/cart_line.h"
#include "cart/line/checkbox_view.h"
#include "cart/page/cart_table.h"
#include "cart/page/cart_view_controller.h"
#include "demo/records/customers.h"
#include "platform/store/keychain.h"
#include "tests/support/shopper_test.h"
#include "tests/support/view_search.h"
#include "user/kq_user.h"
#include "user/user_keys.h"

// A guest's cart of three lines, which comes to US$82.50:
//
//     2 × US$15.00 (struck US$20.00)    3 × US$3.80, of which there are 12    1 × US$41.10
class CartTest : public ShopperTest {
protected:
    static QString text(const QString& key) { return KQLanguage::get(key); }
    static QString path(const QString& t) { return "/index.php?com=shopcart&t=" + t; }
    static int badge() { return IContext::getCtx()->user->shopcartNum; }

    void openCart(const StartOptions& options = {}) {
        app.start(options);
        fillCart();
        app.open<CartViewController>();
    }
    void fillCart() {
        // A discount of 25 on the list price of 20 leaves 15.00 while 20.00 is struck. The total
        // is then 2 × 15.00 + 3 × 3.80 + 41.10 = 82.50, and a change here breaks that sum.
        offer("1004", 20, 25, 50);
        offer("1005", 3.8, 0, 12);
        offer("1077", 41.1, 0, 70);
        addToCart("1004", 2);
        addToCart("1005", 3);
        addToCart("1077", 1);
    }
    void offer(const QString& productId, double listPrice, int discount, int stock) {
        shop.withState<DemoCatalog>([&](DemoCatalog& catalog) {
            // The reference changes the shop's own product in place. The id must exist in the demo
            // catalog, because the result of find is used at once, and only the stock under "CN"
            // is replaced.
            DemoProduct& product = *catalog.find(productId);
            product.listPrice = listPrice;
            product.discount = discount;
            product.stock["CN"] = stock;
        });
    }
    // Opens a cart that the shop describes so.
    void openWith(const Json& cart, const StartOptions& options = {}) {
        shop.reply(path("getCartProduct"), success(cart));
        app.start(options);
        app.open<CartViewController>();
    }
    static Json row(const QString& id, const Json& ofRow = {}, const Json& ofProduct = {}) {
        Json product{{"products_id", id},
                     {"products_name", "Thing " + id},
                     {"format_final_price", "US$2.00"},
                     {"format_original_price", "US$2.00"}};
        // ofProduct is laid over the product first and ofRow over the finished row last, so a test
        // names just the fields that differ from one ticked piece at US$2.00.
        return Json{
            {"cart_id", id}, {"selected", 1}, {"qty", 1}, {"limitQty", 9}, {"product", product.merge(ofProduct)}}
            .merge(ofRow);
    }

    Ref<CartTable> table() { return app.find<CartTable>("CartList"); }
    QStringList cartIds() {
        QStringList ids;
        for (const Ref<CartLine>& line : table()->lines()) ids.append(line->row().kq_cart_id());
        return ids;
    }
    // The view with that identifier in a line, which is scrolled into sight.
    Ref<View> part(int line, const QString& identifier) {
        table()->scrollToRow(line, ScrollPosition::Nearest, false);
        app.settle();
        return findIn(table()->cellAt(line), identifier);
    }
    void tap(int line, const QString& identifier) { app.tap(part(line, identifier)); }
    QString shown(int line, const QString& identifier) { return part(line, identifier)->shownText(); }
    bool isTicked(int line) { return part(line, "CartSelect").as<CheckboxView>()->isOn(); }
    bool isAllTicked() { return app.find<CheckboxView>("CartSelectAll")->isOn(); }
    // "" while none shows.
    QString total() { return app.find("CartTotal") ? app.find("CartTotal")->shownText() : ""; }
    // Taps a button of an alert or a sheet, and waits until that has gone.
    void answer(const QString& key) {
        app.tap(text(key));
        clock.advance(1);
    }

private:
};
