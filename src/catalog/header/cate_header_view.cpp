#include "catalog/header/cate_header_view.h"

#include "app/core/app_envs.h"
#include "app/core/app_session.h"
#include "app/core/i_context.h"
#include "catalog/list/list_codes.h"
#include "catalog/list/list_jump.h"
#include "catalog/tree/cate_selector.h"
#include "catalog/tree/x_smart_cate.h"
#include "toolkit/view/keyboard.h"

CateHeaderView::CateHeaderView(KelbViewController* controller, bool isHiddenMode, int listStyle)
    : View(QRectF(0, 0, IContext::getCtx()->envs->screenWidth, isHiddenMode ? 0 : navHeight)),
      controller_(controller),
      listStyle_(listStyle) {
    setBackground(QColor::fromRgbF(1, 1, 1, 0.95));
    cateSelector_ = make<CateSelector>(
        controller,
        CateSelector::Look{.zPosition = 99, .checkMark = CateRootTable::CheckMark::Accessory, .mirrorsSlide = true});
    cateSelector_->onChoose = {this, &CateHeaderView::doControllerGoCate};
    if (!isHiddenMode) drawIt();
}

CateHeaderView::~CateHeaderView() {
    IContext::debugLog(">>> CateHeader dealloc");
}

void CateHeaderView::rebuildHeader(const Json& result, const Json& params) {
    cateListJson_ = result;
    currentQueryCateId_ = params.safeString("cate_id");
    lastSelectOrder_ = params["sort"].toInt();
    const bool hasWarehouses = result["warehouse"].toList().count() > 0;
    allowWarehouse_ = hasWarehouses ? QStringList{"CN", "UK", "USA", "HK"} : QStringList();
    const ListJump jump{.cateId = currentQueryCateId_,
                        .filterJson = params.safeString("filter"),
                        .filterNames = AttributeFilter::valueNames(selectedFilters_),
                        .resultCount = int(result["count"].toInt())};
    jump.report();
    setAlpha(1);
    if (horiScroller_) drawCateToken();
}

void CateHeaderView::rebuildSearchHeader(const Json& result, const Json& params) {
    cateListJson_ = result;
    currentQueryCateId_ = params.safeString("cate_id");
    lastSelectOrder_ = params["sort"].toInt();
    lastKeyword_ = params.safeString("keyword");
    // A search stays at the category that was listed last.
    const ListJump jump{.cateId = IContext::getCtx()->session->lastListCateId,
                        .keyword = lastKeyword_,
                        .resultCount = int(result["count"].toInt())};
    jump.report();
    setAlpha(1);
    if (horiScroller_) drawSearchBar();
}

void CateHeaderView::clearSelf() {
    cateSelector_->removeFromSuperview();
    if (filterBigContainer_) filterBigContainer_->removeFromSuperview();
}

void CateHeaderView::activeCateSelector() {
    if (Keyboard::isShowing()) return endEditing();
    if (cateSelector_->isPoping()) return;
    aniNavCateTriangle(isCateSelectorShowing());
    if (isCateSelectorShowing()) return hideCateSelector();
    if (isFilterSelectorShowing()) hideFilterSelector();
    if (navFilterView_) removeSortView();
    cateSelector_->show(currentQueryCateId_);
    if (controller_ && superview() == controller_->view()) superview()->bringToFront(this);
}

void CateHeaderView::activeCateSelectorFromLeft() {
    cateSelector_->isShowFromLeft = true;
    activeCateSelector();
}

void CateHeaderView::hideCateSelector() {
    cateSelector_->hide();
}

bool CateHeaderView::isCateSelectorShowing() const {
    return cateSelector_->isShowing();
}

void CateHeaderView::disableCloseButton() {
    cateSelector_->isCloseBtnHideMode = true;
}

void CateHeaderView::doControllerGoCate(const XSmartCate& entry) {
    selectedFilters_ = lastSelectedFilters_ = Json::dict();
    onGoCate(entry.cateId);
}
