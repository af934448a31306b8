#pragma once

#include "ui/popups/popup_row_selector.h"

class KelbViewController;

// Makes a menu of the order list's title: "All", then each status with its number of orders.
class OrderStatusHandler : public Counted, public PopupRowSelectorDelegate {
public:
    explicit OrderStatusHandler(KelbViewController& page);
    ~OrderStatusHandler() override;

    // In place of the menu before. Without counts the title is plain. A status that is not among them marks no row.
    void drawIt(const Json& countInfo, const QString& chosenStatusId = {});
    // Marks "All", and tells nobody.
    void setDefaultNavTitle();
    void deleteOrderStatusCount(const Json& order);

    // 0 for "All".
    Callback<void(int statusId)> onSelect;

private:
    void removeMenu();
    void setInitVcOrdersID(const QString& statusId);
    void reloadNavTitle(const QString& statusName);

    void popupRowSelector(PopupRowSelector& selector, const Json& item, int index) override;
    QString getMenuName(PopupRowSelector& selector, const Json& item) override;
    Json getMenuId(PopupRowSelector& selector, const Json& item) override { return item["status_id"]; }

    const Weak<KelbViewController> page_;
    const Ref<Label> navTitle_;
    Json statusArray_;
    // Both exist while there is a menu.
    Ref<PopupRowSelector> selector_;
    Ref<Label> downIcon_;
};
