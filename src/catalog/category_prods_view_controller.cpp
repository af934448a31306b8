/*
 * Holds what a product list is about: an id and a mode. A node or a smart category only hands over
 * its id, and the default mode makes it a category list.
 */
#include "catalog/category_prods_view_controller.h"

#include "catalog/cate_node.h"
#include "catalog/x_smart_cate.h"
#include "platform/core/pending.h"

CategoryProdsViewController::CategoryProdsViewController(const Ref<CateNode>& node)
    : CategoryProdsViewController(node->nodeId) {}

CategoryProdsViewController::CategoryProdsViewController(const Ref<XSmartCate>& smartCate)
    : CategoryProdsViewController(smartCate->cateId) {}

CategoryProdsViewController::CategoryProdsViewController(const QString& cateId, ListMode mode)
    : currentQueryCateId_(cateId), listMode_(mode) {}

void CategoryProdsViewController::reloadCardListPageWithCateId(const QString& cateId) {
    // The mode stays, so in a search the new id is again a keyword.
    currentQueryCateId_ = cateId;
    PENDING("CategoryProdsViewController::reloadCardListPageWithCateId");
}
