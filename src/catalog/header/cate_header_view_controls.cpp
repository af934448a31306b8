/*
 * The sort, filter and panel-hiding steps of the header each run PENDING with their own name, and
 * the filter panel is reported as closed.
 */
#include "catalog/header/cate_header_view.h"
#include "platform/core/pending.h"

void CateHeaderView::drawSortAndFilter() {
    PENDING("CateHeaderView::drawSortAndFilter");
}

void CateHeaderView::removeSortView() {
    PENDING("CateHeaderView::removeSortView");
}

bool CateHeaderView::isFilterSelectorShowing() const {
    return PENDING("CateHeaderView::isFilterSelectorShowing"), false;
}

void CateHeaderView::hideFilterSelector() {
    PENDING("CateHeaderView::hideFilterSelector");
}
