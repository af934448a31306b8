#pragma once

#include <QString>

class CollectionView;
class Json;
class StarView;

// Registers product cards and rows and both kinds of related links, as the base screen's list operations need them.
void registerProductCells(CollectionView& list);

// The range of prices where the product has one, else its final price.
QString productPriceText(const Json& product);
void showProductScore(StarView& stars, const Json& product);
