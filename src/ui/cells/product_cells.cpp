/*
 * Registers the cells of product lists and settles which price and score they show. Prices are
 * converted inside the product record, and productPriceText later reads the resulting texts, so a
 * record that may hold another currency goes through setExchangeRate before it is shown.
 */
#include "ui/cells/product_cells.h"

#include "app/util/text_util.h"
#include "platform/json/amount.h"
#include "toolkit/lists/collection_view.h"
#include "ui/cells/mock_card_cell.h"
#include "ui/cells/mock_row_cell.h"
#include "ui/cells/prod_card_cell.h"
#include "ui/cells/prod_row_cell.h"
#include "ui/widgets/star_view.h"
#include "user/currency/currency_handler.h"

void registerProductCells(CollectionView& list) {
    list.registerCell<ProdCardCell>(ProdCardCell::reuseId);
    list.registerCell<ProdRowCell>(ProdRowCell::reuseId);
    list.registerCell<MockCardCell>(MockCardCell::reuseId);
    list.registerCell<MockRowCell>(MockRowCell::reuseId);
}

void setExchangeRate(Json& product) {
    // Even without a rate the work goes on when the record has no final price text, so that the
    // price does not stay blank.
    if (!CurrencyHandler::canConvert() && TextUtil::isNotEmpty(product["format_final_price"])) return;
    if (const Json range = product["attrRange"]; range.isDict() && range.count() > 0)
        product.set("format_range_price", CurrencyHandler::getAttrRangeString(range));
    for (const auto& [amount, text] :
         {std::pair("products_price", "format_products_price"), std::pair("final_price", "format_final_price")}) {
        // What the shop has written itself stays where its amount cannot be read.
        const std::optional<double> dollars = amountOf(product[amount]);
        // An amount that cannot be read and has no text beside it is written as a price of 0.
        if (dollars || !product.has(text)) product.set(text, CurrencyHandler::getCurrencyPrice(dollars.value_or(0)));
    }
}

Json inCurrentCurrency(Json card) {
    if (card["final_price"].toFloat() > 0 && card["products_price"].toFloat() > 0) setExchangeRate(card);
    return card;
}

QString productPriceText(const Json& product) {
    const QString range = product.safeString("format_range_price");
    return TextUtil::isNotEmpty(range) ? range : product.safeString("format_final_price");
}

void showProductScore(StarView& stars, const Json& product) {
    const Json reviews = product["reviewAmount"];
    // The score comes either as a "reviewAmount" record or as two flat fields; the record wins
    // where both exist.
    if (reviews.isNothing())
        stars.setPoints(product.floatValueForKey("avg_score"), product.intValueForKey("review_amount"));
    else
        stars.setPoints(reviews["average"].toFloat(), reviews["amount"].toInt());
}
