#pragma once

#include "catalog/list/list_codes.h"
#include "platform/core/ref.h"

// What a CateHeaderView offers and what the customer has chosen there, shared by its controls and its filter panel.
class HeaderChoices : public Counted {
public:
    QString generateFilterJson() const { return AttributeFilter::text(selectedFilters); }

    // The result of the last first page.
    Json cateListJson;
    QStringList allowWarehouse;

    // Indexes of ListSort and ListWarehouse.
    int lastSelectOrder = 0;
    int lastSelectWarehouse = 0;
    // Only bounds that have passed the check.
    QString lastMinPrice;
    QString lastMaxPrice;
    // Attribute values by id: those ticked, and those applied.
    Json selectedFilters = Json::dict();
    Json lastSelectedFilters = Json::dict();
};
