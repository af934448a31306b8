#pragma once

#include "platform/json/json.h"
#include "toolkit/lists/table_view.h"
#include "toolkit/screens/view_controller.h"

// Hears both after every tick, in this order, in the shapes of the filter state.
class AttributeViewChooseDelegate {
public:
    virtual ~AttributeViewChooseDelegate() = default;

    virtual void attributeViewChooseItemNames(const Json& chosenInOrder) {}
    virtual void attributeViewChooseItems(const Json& chosenById) {}
};

// The values of an attribute (colours, sizes), of which the customer ticks any number.
class AttributeViewController : public ViewController, public TableViewDelegate {
public:
    // Of several groups all values are listed, as values of the last one.
    AttributeViewController(const Json& groups, const Json& chosenById, const Json& chosenInOrder = Json::list());

    void setDelegate(const Weak<AttributeViewChooseDelegate>& delegate) { delegate_ = delegate; }
    void viewDidLoad() override;

    int rowCount(TableView& table, int section) override { return values_.count(); }
    Ref<Cell> rowCell(TableView& table, IndexPath path) override;

private:
    void drawValue(View& row, const Json& value);
    QColor swatchOf(const Json& value) const;
    bool isTicked(const Json& value) const;
    void attributeTap(const Json& value);
    void untick(const QString& valueId);
    void tapDone();

    Weak<AttributeViewChooseDelegate> delegate_;
    Json group_;
    Json values_ = Json::list();
    Json selectedFilters_;
    Json selectedFilterNames_;
    // For these the shop's own mark no longer counts.
    QStringList tappedIds_;
};
