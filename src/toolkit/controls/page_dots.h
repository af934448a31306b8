#pragma once

#include "toolkit/view/view.h"

// One dot for each page, in the middle of the view. The dots are its children.
class PageDots : public View {
public:
    explicit PageDots(QRectF frame = {});

    int count() const { return int(subviews().size()); }
    void setCount(int count);
    int current() const { return current_; }
    // Kept inside the count.
    void setCurrent(int page);
    void setCurrentColor(QColor color);
    QColor color() const { return color_; }
    void setColor(QColor color);
    QSizeF sizeThatFits(QSizeF size) const override;

protected:
    void layoutSubviews() override;
    virtual void updateDot(View& dot, bool isCurrent);

private:
    void colorDots();

    int current_ = 0;
    QColor currentColor_{0x3a, 0x3a, 0x40};
    QColor color_{0x90, 0x90, 0x98, 0x66};
};
