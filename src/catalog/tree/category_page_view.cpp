/*
 * Connects the category panel to a product list's filter state. Opening starts from the model's
 * default category; a choice is written to the model and then announced to the delegate, if there
 * is one.
 */
#include "catalog/tree/category_page_view.h"

#include "analytics/kq_analytics.h"
#include "catalog/filter/cate_newest_model.h"
#include "catalog/tree/cate_selector.h"
#include "catalog/tree/x_smart_cate.h"
#include "toolkit/text/keyboard.h"

CategoryPageView::CategoryPageView(KelbViewController* controller, const Ref<CateNewestModel>& model)
    : newestModel(model) {
    selector_ = make<CateSelector>(controller, CateSelector::Look{.zPosition = std::numeric_limits<float>::max()});
    selector_->onChoose = {this, &CategoryPageView::doControllerGoCate};
}

void CategoryPageView::showCateListView() {
    KQAnalytics::logEvent("Product_List", "Filter Category");
    // With the keyboard up, a call just ends editing; opening the page takes another call.
    if (Keyboard::isShowing()) return selector_->endEditing();
    if (selector_->isPoping()) return;
    selector_->isShowingCateSelector() ? selector_->hideCateSelector()
                                       : selector_->showCateSelector(newestModel->defaultCateID);
}

void CategoryPageView::activeCateSelectorFromLeft() {
    // Set before the toggle, because the panel picks its starting frame from this flag. If the
    // page is already open, the call closes it.
    selector_->isShowFromLeft = true;
    showCateListView();
}

void CategoryPageView::hideCateSelector() {
    selector_->hideCateSelector();
}

bool CategoryPageView::getShowOrHidden() const {
    return selector_->isShowingCateSelector();
}

void CategoryPageView::doControllerGoCate(const XSmartCate& entry) {
    newestModel->chooseCategory(entry.cateId, entry.name);
    // The model's id decides where the page opens next time, while the selector's copy serves a
    // panel that stays open. Both are set before the delegate reads the model.
    newestModel->defaultCateID = entry.cateId;
    selector_->setCurrentCateId(entry.cateId);
    if (delegate) delegate->filtrateSourceModel(newestModel);
}
