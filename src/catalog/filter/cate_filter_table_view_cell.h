#pragma once

#include "platform/json/json.h"
#include "toolkit/lists/cell.h"

class CateFilterTableViewCellDelegate {
public:
    virtual ~CateFilterTableViewCellDelegate() = default;

    virtual void expansionTableView(bool expansion) {}
    // The chosen values that stay, and the ids of those that go.
    virtual void clearFilterAttribute(const Json& attributeNames, const QStringList& removedIds) {}
};

// A row of the filter screen: an attribute group with its chosen values, or the row that folds the groups.
class CateFilterTableViewCell : public Cell {
public:
    explicit CateFilterTableViewCell(QRectF frame);

    void setDelegate(const Weak<CateFilterTableViewCellDelegate>& delegate) { delegate_ = delegate; }
    // `attributeNames` are the chosen values of all groups.
    void showGroup(const Json& group, const Json& attributeNames);
    void showFoldRow(bool expansion);

private:
    Ref<View> newRow();
    QString chosenText() const;
    void addChosenValues(View& row, double left, const QString& text);
    void addAll(View& row, double left);
    void tapExpansionTableView(bool expansion);
    void closeTap();

    Weak<CateFilterTableViewCellDelegate> delegate_;
    QString groupId_;
    Json attributeNames_;
};
