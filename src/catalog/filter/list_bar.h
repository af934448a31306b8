#pragma once

#include "toolkit/view/view.h"

// What the bars above a product list have in common: equally wide buttons, and the words for the order.
struct ListBar {
    static constexpr double height = 45;
    // The first so many of ListSort are offered.
    static constexpr int sortCount = 5;

    // What stands in the middle of a button. A long text shrinks.
    static Ref<View> title(const QString& text, const Style& style, int maxWidth);
    // With the mark of a menu behind it.
    static Ref<View> menuTitle(const QString& text, int buttonWidth);
    static Ref<View> markOf(const View& button);
    static Ref<View> addButton(View& bar, int place, int width, const QString& identifier, const Ref<View>& title);

    // The usual order has no name until the customer has picked one.
    static QString sortTitle(int order, bool wasPicked);
    static void logTap(const char* label);
    static void logSort(int order);
};
