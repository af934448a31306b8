#pragma once

#include "platform/json/json.h"

class Recognizer;

// Rules about products that many screens share.
class ProductHandler {
public:
    // Offers the words of the gesture's label for a search.
    static void tapProdName(Recognizer& tap);
    static void longPressProdName(Recognizer& press);
    static void showAlertMeDialog(const Json& product);

    // The new rows whose product is neither listed already nor earlier among the new ones.
    static Json filterSameProds(const Json& rows, const Json& newRows);
    // Appends those, and answers their places.
    static QList<int> getUpdateTablePaths(Json& rows, const Json& newRows);
    // Without the products whose id or picture came before.
    static Json excludeSameImageProd(const Json& rows);

    // "Color:Navy Size:L"
    static QString getAttributesDesc(const Json& cartLine);

    // Each puts a row with up to that many categories in front of a page, unless it finds none.
    static void appendUserLikeMockCateItems(Json& page, int pickCount);
    static void appendRandomMockCateItems(Json& page, int pickCount);
    static void appendByViewHistoryCateItems(Json& page, int pickCount);

    static QString generateShareURL(const Json& product);
    static QString appendPSaleParamsToURL(const QString& url, const QString& productId);
    // The id after "-p-", "-pnew-" and "-reviews-p", or "".
    static QString scanProdIdFromUrl(const QString& url);
    static QString scanProdNewIdFromUrl(const QString& url);
    static QString scanProdReviewsProdIdFromUrl(const QString& url);

    // Says that a price alert was set, and notes the product as wished.
    static void priceAlertSaveWishList(const QString& productId);
};
