/*
 * Shows the category selector as a whole screen, opened as soon as the view loads, and opens the
 * list for whatever the customer picks.
 */
#include "catalog/tree/category_view_controller.h"

#include "catalog/header/cate_header_view.h"
#include "catalog/tree/cate_handler.h"
#include "catalog/tree/smart_cate_handler.h"
#include "toolkit/screens/screen_registry.h"

SCREEN(CategoryViewController);

void CategoryViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    addLogo();
    drawCates();
}

void CategoryViewController::drawCates() {
    cateHeader_ = make<CateHeaderView>(this, true, initListStyle);
    cateHeader_->activeCateSelector();
    cateHeader_->disableCloseButton();
    cateHeader_->onGoCate = {this, &CategoryViewController::goCate};
}

void CategoryViewController::goCate(const QString& cateId) {
    // An id with commas lists the children of a smart category: "12,34" finds the top entry whose
    // children are 12 and 34, in that order. A single id is looked up in the category tree.
    if (cateId.contains(u','))
        CateHandler::openCate(SmartCateHandler::getSmartCateByFullCateQueryId(cateId));
    else
        CateHandler::openCate(CateHandler::getCate(cateId));
}
