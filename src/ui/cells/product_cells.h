#pragma once

#include <QString>

class CollectionView;
class Json;
class StarView;

// Registers product cards and rows and both kinds of related links, as the base screen's list operations need them.
void registerProductCells(CollectionView& list);

// Writes "format_range_price", "format_products_price" and "format_final_price" in the customer's currency, for a
// record that may have been cached under another. Without a rate for it, what the shop has written stays.
void setExchangeRate(Json& product);
// For a card that any list may have shown: one that lacks an amount keeps its texts.
Json inCurrentCurrency(Json card);
// The range of prices where the product has one, else its final price.
QString productPriceText(const Json& product);
void showProductScore(StarView& stars, const Json& product);
