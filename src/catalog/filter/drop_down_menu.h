#pragma once

#include "toolkit/view/view.h"

class KelbViewController;

// Rows that unroll below the bar of a product list. Meanwhile the list is dimmed and does not scroll.
class DropDownMenu : public Counted {
public:
    explicit DropDownMenu(const Weak<KelbViewController>& screen) : screen_(screen) {}

    // As wide as the screen, and lower on a short one.
    static QSizeF rowSize();

    // Until it has rolled up again.
    bool isOpen() const { return bool(sheet_); }
    // `y` counts in the screen's container. A tap on the dimmed list closes it.
    void open(const Ref<View>& rows, double y);
    void openBelow(const View& header, const Ref<View>& rows);
    void removeSortView();

private:
    void setUnrolled(double part);
    void remove();

    Weak<KelbViewController> screen_;
    Ref<View> mask_;
    Ref<View> sheet_;
    double fullHeight_ = 0;
    bool isClosing_ = false;
};
