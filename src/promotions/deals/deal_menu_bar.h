#pragma once

#include "toolkit/view/view.h"

class BrandMenuBox;
class Json;

// The white bar of menus above a list of deals. They drop over `page`, one at a time.
class DealMenuBar : public View {
public:
    static constexpr double barHeight = 40;

    DealMenuBar(View& page, double y);
    ~DealMenuBar() override;

    // Each stands after the one before; the caller mirrors the bar when all are there.
    // The categories are those of a first page, after "All", whose id is "".
    void addCategoryMenu(double width, const Json& reply, const QString& chosenId,
                         Callback<void(const QString& id)> onChoose);
    // By the indexes of ListSort.
    void addSortMenu(double width, int chosen, Callback<void(int sort)> onChoose);

private:
    Ref<BrandMenuBox> addMenu(double width, const QString& title, const QStringList& names, int chosen);

    const Weak<View> page_;
    QList<Ref<BrandMenuBox>> boxes_;
};
