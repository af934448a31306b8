/*
 * Reports each of the two calls as pending and answers null, so neither a layout nor a cell comes
 * back.
 */
#include "platform/core/pending.h"
#include "ui/base/kelb_view_controller.h"

Ref<Waterfall> KelbViewController::createWaterFlowLayout() {
    return PENDING("KelbViewController::createWaterFlowLayout"), nullptr;
}

Ref<Cell> KelbViewController::collectionViewRowCellForItem(CollectionView&, int, const Ref<Record>&) {
    return PENDING("KelbViewController::collectionViewRowCellForItem"), nullptr;
}
