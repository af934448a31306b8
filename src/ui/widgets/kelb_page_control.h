/*
 * Replaces how PageDots draws a dot with a choice between two stored pictures; paging stays with
 * the base.
 */
#pragma once

#include "toolkit/controls/page_dots.h"

// Page dots that are pictures.
class KelbPageControl : public PageDots {
public:
    explicit KelbPageControl(QRectF frame);

    void setCurrentPage(int page) { setCurrent(page); }

protected:
    void updateDot(View& dot, bool isCurrent) override;

private:
    Image activeImage_;
    Image inactiveImage_;
};
