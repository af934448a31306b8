#pragma once

#include "ui/widgets/kelb_linear_scroller.h"

class XSmartCate;

// The narrow column of the category selector: the warehouses, the smart categories by interest, the brands.
class CateRootColumn : public KelbLinearScroller {
public:
    static constexpr double columnWidth = 100;
    // In place of a category's id, in the first entry and in the last.
    static constexpr auto directId = u"direct";
    static constexpr auto brandId = u"brand";

    CateRootColumn();

    Callback<void(const Ref<XSmartCate>&)> onRoot;

    // Marks that entry alone and scrolls it to the middle.
    void activate(const QString& cateId);

private:
    class Item;

    void addItem(const Ref<XSmartCate>& entry, const QString& textKey = {});
};
