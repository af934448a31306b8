#pragma once

#include "platform/json/json.h"

class CateNewestModel;

// What a product list asks the shop for.
struct ProdListQuery {
    enum class Mode { Category, Search, NewArrivals, TopSellers };

    // Only these lists have the sort and filter bar.
    bool isFilterable() const { return mode == Mode::Category || mode == Mode::Search; }
    void takeChoices(const CateNewestModel& model);

    QString path() const;
    // Of the first page, with the index of the sort order.
    Json params() const;
    // Adds one for each chosen activity.
    void activityParams(Json& params) const;
    // What is sent for a page of the list that began with `firstParams`.
    static Json pageParams(Json firstParams, int page);

    // The parameters of a link that leads to this list, with its first product as the preview. Empty for a list
    // that cannot be shared: prod_list_query_sharing.cpp
    Json shareRecord(const Json& firstProduct) const;

    Mode mode = Mode::Category;
    // One id, or several joined by ",".
    QString cateId;
    QString keyword;
    // Indexes of ListSort and ListWarehouse.
    int sort = 0;
    int warehouse = 0;

    // As in CateNewestModel; all but the first are empty until the customer has chosen something.
    QString filterJson;
    QString minPrice;
    QString maxPrice;
    QString isClearance;
    QString isDiscount;
    QString isShipInHour;
    QString isPresale;
    Json checkActivity;
    // In which the prices were typed.
    QString priceCurrency;
};
