#pragma once

#include "toolkit/screens/view_controller.h"

class TableView;
class TextField;

// What the screens of the filter window have in common.
struct FilterLook {
    // Four fifths of the screen.
    static double width();
    static constexpr double rowHeight = 45;

    static BarButton textButton(const QString& text, const Callback<>& action);
    static BarButton backButton(const Callback<>& action);
    // It fills the screen's view.
    static Ref<TableView> addTable(View& parent, double rowHeight);
    // The grey strip that names the rows below it.
    static Ref<View> addHeading(View& parent, double y, const QString& text);
    // In a box 35 wide, in the middle of the row's height.
    static Ref<View> addFlag(View& row, double x, const QString& imageName);
    // One bound of a price range, typed on a keypad whose Done key ends the entry.
    static Ref<TextField> addPriceField(View& row, QPointF origin, const QString& identifier, const Callback<>& onDone);
    // For an attribute value that names a colour; not valid for any other.
    static QColor swatchColor(const QString& name);
};
