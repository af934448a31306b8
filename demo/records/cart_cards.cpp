/*
 * Turns the rows of a cart into the records that the visitor is shown. cartRecord() asks the cart
 * for each row's limit, unticks what can no longer be had and passes row and limit to cartItem(),
 * which puts the product's card inside the row's own data. The totals are read after that loop, so
 * they leave out what it has unticked.
 */
#include "demo/records/cart_cards.h"

#include "demo/pictures/addresses.h"
#include "demo/records/cards.h"
#include "demo/records/customers.h"
#include "demo/records/language.h"
#include "demo/records/money.h"

namespace {

constexpr int fewPieces = 10;

Json tagsOf(const DemoCall& request, const DemoProduct& product) {
    Json tags = Json::list();
    if (product.isFlashDeal) tags.append(translated("Flash deal", request));
    if (product.isPreorder) tags.append(translated("Pre-order", request));
    return tags;
}

Json cartItem(DemoCall& request, const DemoCartRow& row, int limit) {
    const char* reason = "Only %1 left in stock.";
    const std::optional<int> vipLimit = cartOf(request).vipLimitOf(row, request.state<DemoCatalog>());
    // The stricter limit gives both number and text: with 8 in stock and a VIP limit of 3 the tip
    // speaks of 3, with a VIP limit of 12 it stays at the stock of 8.
    if (vipLimit && *vipLimit < limit) {
        reason = "The VIP price holds for %1 pieces at most.";
        limit = *vipLimit;
    }
    const QString limitTip = translated(reason, request).arg(limit);
    Json item{{"cart_id", row.id},
              {"selected", int(row.selected)},
              {"qty", row.quantity},
              {"limitQty", limit},
              {"limitTip", limitTip},
              {"warehouse", row.warehouse},
              {"product", cartProductCard(request, row)}};
    if (limit > 0 && limit < fewPieces) item.set("addition_tips", limitTip);
    return item;
}

}  // namespace

Json cartProductCard(DemoCall& request, const DemoCartRow& row) {
    const DemoProduct* product = request.state<DemoCatalog>().find(row.productId);
    if (!product) return {};
    // Options that the product no longer knows give an empty choice, and so a card without
    // attributes.
    const DemoProduct::Choice choice = product->choice(row.options).value_or(DemoProduct::Choice());
    Json attributes = Json::list();
    for (qsizetype i = 0; i < choice.size(); ++i) {
        attributes.append(
            {{"name", inLanguage(product->options[i].name, request)}, {"value", inLanguage(choice[i].name, request)}});
    }
    // The original price is never shown below the row's price: a list price of 8 beside a row
    // price of 9.5 gives 9.5 for both.
    return productCard(request, *product)
        .merge({{"cart_id", row.id},
                {"cart_warehouse", row.warehouse},
                {"quantity", row.quantity},
                {"attributes", attributes},
                {"image_url", pictureAddress(request, product->picturePath(choice))},
                {"final_price", row.price},
                {"final_price_usd", row.price},
                {"format_final_price", priceText(request, row.price)},
                {"format_original_price", priceText(request, std::max(product->listPriceOf(choice), row.price))},
                {"product_tag", tagsOf(request, *product)},
                {"valid", 1}});
}

Json cartRecord(DemoCall& request) {
    DemoCart& cart = cartOf(request);
    Json items = Json::list();
    bool isAllSelected = true;
    // The loop runs over a copy because select() changes the cart's rows meanwhile. As `row` is a
    // copy too, the tick is cleared in both places.
    for (DemoCartRow row : QList(cart.rows())) {
        const int limit = cart.limitOf(row, request.state<DemoCatalog>());
        if (limit == 0) cart.select(row.id, row.selected = false);
        // Sold-out rows do not count against "all": two ticked rows and a sold-out one still give
        // true. If everything is sold out, the test for `selected` below gives false.
        isAllSelected &= row.selected || limit == 0;
        items.append(cartItem(request, row, limit));
    }
    const int selected = int(cart.selectedRows().size());
    return {{"cart_items", items},
            {"all_show_process", isAllSelected && selected > 0},
            {"selected_total", selected},
            {"total_price", cart.selectedTotal()},
            {"format_total_price", priceText(request, shownSumOf(cart.selectedRows(), DemoCurrency::of(request)))},
            {"shopcart_num", cart.pieces()}};
}
