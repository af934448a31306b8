#pragma once

#include "toolkit/view/view.h"

class ChoiceList;
class DropDownMenu;
class HeaderChoices;
class KelbViewController;
class TextField;

// The controls on the strip of a CateHeaderView: filter, order, warehouse and price range, each as wide as it needs.
class HeaderControls : public View {
public:
    // The menus unroll below the header.
    HeaderControls(const Ref<HeaderChoices>& choices, const Weak<KelbViewController>& screen, const Weak<View>& header);

    // An order, a warehouse or a price range has been written into the choices.
    Callback<> onChange;
    Callback<> onFilter;
    Callback<> onResize;
    Callback<> onBeginPrice;

    // Draws them anew from the choices.
    void updateOrderFilterWarehouses();
    void removeSortView();
    void aniNavFilterTriangle(bool up);
    // Where the price fields begin.
    double lbPriceRight() const { return lbPriceRight_; }

    // Empty for an unknown index. The English names are not translated.
    static QString getSortDescSimple(int order);
    static QString getSortDescSimpleEnglish(int order);
    static QString getWarehouseDescSimple(int warehouse);
    static QString getWarehouseDescSimpleEnglish(int warehouse);
    // The mark behind a title that opens something.
    static Ref<Label> createDownLabel(View& parent, double x);
    // In a right-to-left language the strip is flipped as a whole. This flips a finished part of it back, and mirrors
    // it.
    static void arrangeInStrip(View& part);

private:
    Ref<View> addControl(const QString& identifier);
    Ref<View> addMenuControl(const QString& identifier, const QString& title, int maxWidth);
    void addPriceControl();

    void tapSortHeader(Recognizer& tap);
    void tapWarehouse(Recognizer& tap);
    void toggleMenu(View& control, const Ref<ChoiceList>& rows, int HeaderChoices::*chosen);
    void finishPrice();

    const Ref<HeaderChoices> choices_;
    const Weak<View> header_;
    const Ref<DropDownMenu> menu_;
    Ref<TextField> txtMinPrice_;
    Ref<TextField> txtMaxPrice_;
    double lbPriceRight_ = 0;
};
