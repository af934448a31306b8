#pragma once

#include "ui/popups/popup_row_selector.h"

// One part of a bar above products, a brand's or a deal's. A tap drops its menu, and it then names the choice.
class BrandMenuBox : public View, public PopupRowSelectorDelegate {
public:
    BrandMenuBox(QRectF frame, const QString& title);

    // Of texts, or of category entries; -1 marks none. Without items the box opens nothing.
    void addMenu(View& page, const Json& items, int marked);
    void hideMenu();

    Callback<> willToggle;
    Callback<void(const Json& item, int index)> onChoose;

    QString getMenuName(PopupRowSelector& selector, const Json& item) override;
    void popupRowSelector(PopupRowSelector& selector, const Json& item, int index) override;
    void popEventShowSelector(PopupRowSelector& selector) override;
    void popEventHideSelector(PopupRowSelector& selector) override;

private:
    Ref<Label> name_, icon_;
    Ref<PopupRowSelector> menu_;
};
