#pragma once

#include "toolkit/view/view.h"

class KelbViewController;

// The small dark bar of quick buttons that floats over the bottom left of a list. Its screen keeps it.
class ListStickBar : public Counted {
public:
    // Item codes. Any other leaves its slot empty.
    static constexpr auto searchItem = "2";
    static constexpr auto topItem = "3";
    static constexpr auto cartItem = "4";

    // Shows itself at once. Taps are reported under the page's name, unless that is null.
    ListStickBar(const Ref<KelbViewController>& controller, const QStringList& items, const QString& analyPage);

    Ref<View> quickBar() const { return quickBar_; }
    QString getAnalyPage() const { return analyPage_; }
    bool isQuickFilterOpen() const { return isQuickFilterOpen_; }
    void clearSelf();

    void tapQuickTop(Recognizer& tap);
    void tapQuickSearch(Recognizer& tap);
    void tapQuickFilter(Recognizer& tap);
    void showFilter();

private:
    void drawIt(const QStringList& items);
    void addItem(const QString& code, QRectF slot);
    Ref<View> addIconSlot(const QString& identifier, QRectF slot, const QString& image, QRectF iconFrame);

    Weak<KelbViewController> controller_;
    QString analyPage_;
    Ref<View> quickBar_;
    bool isQuickFilterOpen_ = false;
};
