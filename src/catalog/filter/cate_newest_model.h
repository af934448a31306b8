#pragma once

#include "platform/core/ref.h"
#include "platform/json/json.h"

// What the customer has chosen for one product list, shared by the list, its bar and its filter views. Main thread.
class CateNewestModel : public Counted {
public:
    // The list's next target. What narrowed another category does not go along.
    void chooseCategory(const QString& cateId, const QString& name);
    void clearAttributes();
    // Attributes, activities, switches and prices.
    void clearNarrowing();
    // All that the filter window can choose; the category and the order stay.
    void clearFilters();
    // After every change of `lastAttributeDic`.
    void generateFilterJson();
    // Of a first page. What is chosen stays on offer also when the reply lacks it, or it could not be given up. A
    // search is not narrowed by attributes, so it offers none.
    void takeReply(const Json& reply, bool isSearch);
    // The shop marks the values that a reply was asked for. They no longer hold once another choice is made.
    void dropMarks();
    // A link brings `filterJson` alone. Its values become chosen ones, as far as the last reply names them.
    void adoptFilterJson();

    // What the last first page asked for and brought.
    QString defaultCateID;
    Json cateListJson = Json::dict();
    Json activityInfo = Json::list();

    // Unless they are empty, the list takes these at its next reload.
    QString currentQueryCateId;
    QString cateName;

    // The chosen values, each with its "vi" and the "filterId" of its group: by value id, and in order of choosing.
    Json lastAttributeDic = Json::dict();
    Json attributeNames = Json::list();
    // As AttributeFilter writes it.
    QString filterJson;
    // {"filter_keyword", "activityID"} by keyword.
    Json checkActivity = Json::dict();

    // "1" or "0", as they are sent.
    QString isDiscount = "0";
    QString isClearance = "0";
    QString isShipInHour = "0";
    QString isPresale = "0";

    // As typed; empty for no bound.
    QString lastMinPrice;
    QString lastMaxPrice;
    // Indexes of ListWarehouse and ListSort.
    int lastSelectWarehouse = 0;
    int lastSelectOrder = 0;
    // The filter screen shows all attribute groups, not just three.
    bool expansion = false;

    // Free for the views that share this state; the list does not look at them.
    Json category = Json::dict();
    int order = 0;
    int warehouse = 0;
};
