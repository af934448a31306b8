#pragma once

#include <QString>

// How the customer last looked at the products of one category.
struct CateStyle {
    QString cateId;
    // An index of ListSort.
    int sortType = 0;
    // 0 cards, 1 rows.
    int listType = 0;
    // An index of ListWarehouse.
    int warehouse = 0;
    QString filterJson;
    QString priceRange;
};
