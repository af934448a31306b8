#pragma once

#include "ui/base/paged_products.h"

// A deal across a list: its picture beside name and price, with room below them for what kind of deal it is.
class DealRow : public View {
public:
    using Maker = Callback<Ref<DealRow>(QRectF frame, const Json& deal)>;

    // Has the list show such rows. The seconds that a reply gives each deal are turned into a moment as it arrives, so
    // that a row which is drawn later, or again, counts on.
    static void showIn(PagedProducts& list, const Maker& makeRow);

protected:
    // Nothing is mirrored yet.
    DealRow(QRectF frame, const Json& deal);

    int secondsLeft() const;
    // Below the price.
    QRectF detailsFrame() const;

private:
    double deadline_;
};
