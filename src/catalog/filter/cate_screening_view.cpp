/*
 * Draws the three buttons above a product list and turns taps on them into changes of the shared
 * model. A picked order or category is announced with cateFilterReload. Once the first page has
 * arrived, rebuildHeader takes over its reply and parameters and draws the bar anew. It has to run
 * before any tap, since the buttons and menus work on newestModel_, which it sets.
 */
#include "catalog/filter/cate_screening_view.h"

#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "catalog/filter/cate_filter_handler.h"
#include "catalog/filter/cate_newest_model.h"
#include "catalog/filter/choice_list.h"
#include "catalog/filter/drop_down_menu.h"
#include "catalog/filter/list_bar.h"
#include "catalog/list/list_codes.h"
#include "catalog/list/list_jump.h"
#include "catalog/tree/category_page_view.h"
#include "platform/core/notifications.h"
#include "toolkit/pictures/image_view.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/text/keyboard.h"
#include "ui/base/kelb_view_controller.h"

namespace {

int buttonWidth() {
    return IContext::getCtx()->envs->screenWidth / 3;
}

Ref<View> filterTitle(const QString& title) {
    // Leaves 44 of the button's width free of text, so a long list of filter names does not fill
    // the whole button.
    const Ref<View> content = ListBar::title(title, "14,#FA4641", buttonWidth() - 44);
    content->addSubview(make<ImageView>(QRectF(-10, 14, 20, 17), Image::named("ic_filter")));
    return content;
}

}  // namespace

CateScreeningView::CateScreeningView(KelbViewController* controller, bool isHiddenMode)
    : View(QRectF(0, 64, IContext::getCtx()->envs->screenWidth, isHiddenMode ? 0 : barHeight)),
      controller_(controller),
      sortMenu_(make<DropDownMenu>(controller_)),
      isHiddenHeaderMode_(isHiddenMode) {
    setIdentifier("SortAndFilterBar");
    setBackground(QColor::fromRgbF(1, 1, 1, 0.95));
}

void CateScreeningView::rebuildHeader(const Json& reply, const Json& params, const Ref<CateNewestModel>& model) {
    newestModel_ = model;
    if (pageView_) pageView_->newestModel = model;
    // The order is taken from the parameters really sent, so the bar shows what the list was asked
    // for. takeReply then merges the reply; a "keyword" among the parameters marks a search, which
    // gets no attribute groups.
    model->lastSelectOrder = params.intValueForKey("sort");
    model->takeReply(reply, params.has("keyword"));
    model->defaultCateID = params.safeString("cate_id");

    ListJump{.cateId = model->defaultCateID,
             .keyword = params.safeString("keyword"),
             .filterJson = params.safeString("filter"),
             .filterNames = AttributeFilter::valueNames(selectedFilters_),
             .resultCount = reply.intValueForKey("count")}
        .report();
    setAlpha(1);
    drawIt();
}

// True if another screen lies on top of the list's own. Without a controller or a navigation
// stack, nothing counts as covering it.
bool CateScreeningView::isCovered() const {
    const auto stack = controller_ ? controller_->navigationController() : nullptr;
    return stack && stack->top() != controller_.ref();
}

void CateScreeningView::drawIt() {
    if (isHiddenHeaderMode_) return;
    removeAllSubviews();
    addLineUp();
    drawFiltrate();
    rtlChilds();
    // Hands the new state to a filter window that is open. A list that lies under another screen
    // must not do so, or it would put its own state into the window of the list on top.
    if (CateFilterHandler::isShowFilter() && !isCovered()) CateFilterHandler::showFilter(newestModel_);
}

void CateScreeningView::drawFiltrate() {
    const QStringList names = AttributeFilter::valueNames(selectedFilters_);
    const QString sortTitle = ListBar::sortTitle(newestModel_->lastSelectOrder, isInitSort_);
    const int width = buttonWidth();
    ListBar::addButton(*this, 0, width, "CategoryButton",
                       ListBar::menuTitle(KQLanguage::get("LABEL.BESTSELLING.CATE"), width))
        ->onTap(this, &CateScreeningView::tapCategory);
    ListBar::addButton(*this, 1, width, "SortButton", ListBar::menuTitle(sortTitle, width))
        ->onTap(this, &CateScreeningView::tapSortHeader);
    ListBar::addButton(*this, 2, width, "FilterButton",
                       filterTitle(names.isEmpty() ? KQLanguage::get("FILTER") : names.join(u',')))
        ->onTap(this, &CateScreeningView::tapFilterHeaderNew);
}

// Made at first use with the model of that moment; rebuildHeader and the category view itself deal
// with later models.
Ref<CategoryPageView> CateScreeningView::pageView() {
    if (!pageView_) {
        pageView_ = make<CategoryPageView>(controller_.ref().get(), newestModel_);
        pageView_->delegate = this;
    }
    return pageView_;
}

bool CateScreeningView::getCateSelectorShowing() {
    // Asks the member and not pageView(), which would create the view just to find it hidden.
    return pageView_ && pageView_->getShowOrHidden();
}

void CateScreeningView::closeMenus() {
    sortMenu_->removeSortView();
    if (pageView_) pageView_->hideCateSelector();
}

void CateScreeningView::tapCategory() {
    // While the sort menu is open, a tap on any of the three buttons only closes it. A second tap
    // is needed to open something else.
    if (sortMenu_->isOpen()) return sortMenu_->removeSortView();
    pageView()->showCateListView();
}

void CateScreeningView::tapSortHeader() {
    if (sortMenu_->isOpen()) return sortMenu_->removeSortView();
    const auto rows =
        ChoiceList::sortOrders(ListBar::sortCount, newestModel_->lastSelectOrder, DropDownMenu::rowSize());
    rows->onChoose = {this, &CateScreeningView::tapSortRow};
    sortMenu_->open(rows, barHeight);
    ListBar::logTap("Sort");
}

// The order and isInitSort_ are set before drawIt, because the button's title is made from both.
// The bar thus shows the new order at once, without waiting for the reply.
void CateScreeningView::tapSortRow(int index) {
    newestModel_->lastSelectOrder = index;
    isInitSort_ = true;
    ListBar::logSort(index);
    sortMenu_->removeSortView();
    drawIt();
    cateFilterReload();
}

void CateScreeningView::tapFilterHeaderNew() {
    // The first tap only puts the keypad away, so the filter window does not open over it.
    if (Keyboard::isShowing()) return endEditing();
    if (sortMenu_->isOpen()) return sortMenu_->removeSortView();
    CateFilterHandler::showFilter(newestModel_);
    ListBar::logTap("Filter");
}

// Does not redraw the bar: its titles follow in rebuildHeader, when the list has loaded.
void CateScreeningView::filtrateSourceModel(const Ref<CateNewestModel>& model) {
    newestModel_ = model;
    cateFilterReload();
}

void CateScreeningView::cateFilterReload() {
    Notifications::post(Notify::cateFilterReload, newestModel_);
}
