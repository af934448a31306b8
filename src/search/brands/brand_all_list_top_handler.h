#pragma once

#include "ui/popups/popup_row_selector.h"

class KelbViewController;

// Makes the title of the list of all brands a menu of categories.
class BrandAllListTopHandler : public Counted, public PopupRowSelectorDelegate {
public:
    // The screen has its title already.
    explicit BrandAllListTopHandler(KelbViewController& screen);

    // In place of the former menu. The title names the category with that id, if it is among them. Without
    // categories there is no arrow, and nothing opens.
    void drawIt(const Json& categories, const QString& cateId);
    // Empties the title and marks the first row.
    void setDefaultNavTitle();

    Callback<void(qint64 cateId)> selectOrderStatusID;

    QString getMenuName(PopupRowSelector& selector, const Json& item) override;
    void popupRowSelector(PopupRowSelector& selector, const Json& item, int index) override;

private:
    void showOrderStatus();
    void reloadNavTitle(const QString& title);

    const Weak<View> page_;
    const Ref<Label> navTitle_;
    Ref<Label> downIcon_;
    Ref<PopupRowSelector> menu_;
};
