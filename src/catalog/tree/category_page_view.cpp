#include "catalog/tree/category_page_view.h"

#include "analytics/kq_analytics.h"
#include "catalog/filter/cate_newest_model.h"
#include "catalog/tree/cate_selector.h"
#include "catalog/tree/x_smart_cate.h"
#include "toolkit/view/keyboard.h"

CategoryPageView::CategoryPageView(KelbViewController* controller, const Ref<CateNewestModel>& model)
    : newestModel(model) {
    selector_ = make<CateSelector>(controller, CateSelector::Look{.zPosition = std::numeric_limits<float>::max()});
    selector_->onChoose = {this, &CategoryPageView::doControllerGoCate};
}

void CategoryPageView::showCateListView() {
    KQAnalytics::logEvent("Product_List", "Filter Category");
    if (Keyboard::isShowing()) return selector_->endEditing();
    if (selector_->isPoping()) return;
    selector_->isShowing() ? selector_->hide() : selector_->show(newestModel->defaultCateID);
}

void CategoryPageView::activeCateSelectorFromLeft() {
    selector_->isShowFromLeft = true;
    showCateListView();
}

void CategoryPageView::hideCateSelector() {
    selector_->hide();
}

bool CategoryPageView::getShowOrHidden() const {
    return selector_->isShowing();
}

void CategoryPageView::doControllerGoCate(const XSmartCate& entry) {
    newestModel->chooseCategory(entry.cateId, entry.name);
    newestModel->defaultCateID = entry.cateId;
    selector_->setCurrentCateId(entry.cateId);
    if (delegate) delegate->filtrateSourceModel(newestModel);
}
