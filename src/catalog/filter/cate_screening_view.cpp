#include "catalog/filter/cate_screening_view.h"

#include "analytics/kq_analytics.h"
#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "catalog/filter/cate_filter_handler.h"
#include "catalog/filter/cate_newest_model.h"
#include "catalog/filter/choice_list.h"
#include "catalog/filter/drop_down_menu.h"
#include "catalog/list/list_codes.h"
#include "catalog/list/list_jump.h"
#include "catalog/tree/category_page_view.h"
#include "platform/core/notifications.h"
#include "toolkit/view/image_view.h"
#include "toolkit/view/keyboard.h"
#include "toolkit/view/navigation_controller.h"
#include "ui/base/kelb_view_controller.h"
#include "ui/style/decoration.h"

namespace {

constexpr double barHeight = CateScreeningView::barHeight;
constexpr QChar downTriangle{0xf0dd};
// One for each order that the bar offers.
constexpr const char* sortEvents[] = {"Sort Popular", "Sort Reviews", "Sort Newest", "Sort LowPrice", "Sort HighPrice"};
constexpr int sortCount = std::size(sortEvents);

int buttonWidth() {
    return IContext::getCtx()->envs->screenWidth / 3;
}

void logTap(const char* label) {
    KQAnalytics::logEvent("Product_List", label);
}

// A long title shrinks, so that it stays inside its button together with its sign.
Ref<View> titled(const QString& title, const Style& style, int signRoom) {
    const auto content = make<View>(QRectF(0, 0, 0, barHeight));
    const auto label = content->addSubview(make<Label>(QRectF(15, 0, 0, barHeight)));
    label->setText(title);
    label->setCss(style);
    label->autoFontSize(buttonWidth() - signRoom, 0);
    return content;
}

Ref<View> menuTitle(const QString& title) {
    const Ref<View> content = titled(title, "14,#000000", 28);
    const QRectF frame(content->subviews().first()->right() + 5, -2, 14, barHeight);
    Decoration::addGlyph(*content, frame, downTriangle, 12, Qt::black)->setAlignment(Alignment::Left);
    return content;
}

Ref<View> filterTitle(const QString& title) {
    const Ref<View> content = titled(title, "14,#FA4641", 44);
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
    model->lastSelectOrder = params.intValueForKey("sort");
    cateListJson_ = reply;
    currentQueryCateId_ = params.safeString("cate_id");
    if (!isCovered()) describeList();

    ListJump{.cateId = currentQueryCateId_,
             .keyword = params.safeString("keyword"),
             .filterJson = params.safeString("filter"),
             .filterNames = AttributeFilter::valueNames(selectedFilters_),
             .resultCount = reply.intValueForKey("count")}
        .report();
    setAlpha(1);
    drawIt();
}

bool CateScreeningView::isCovered() const {
    const auto stack = controller_ ? controller_->navigationController() : nullptr;
    return stack && stack->top() != controller_.ref();
}

// Lists that lie on one another share one filter state, which must describe the one that the customer sees.
void CateScreeningView::describeList() {
    newestModel_->cateListJson = cateListJson_;
    newestModel_->defaultCateID = currentQueryCateId_;
    newestModel_->activityInfo = cateListJson_.safeArray("activity_info");
}

void CateScreeningView::drawIt() {
    if (isHiddenHeaderMode_) return;
    removeAllSubviews();
    addLineUp();

    const QStringList names = AttributeFilter::valueNames(selectedFilters_);
    addButton(0, "CategoryButton", menuTitle(KQLanguage::get("LABEL.BESTSELLING.CATE")))
        ->onTap(this, &CateScreeningView::tapCategory);
    addButton(1, "SortButton", menuTitle(sortTitle()))->onTap(this, &CateScreeningView::tapSortHeader);
    addButton(2, "FilterButton", filterTitle(names.isEmpty() ? KQLanguage::get("FILTER") : names.join(u',')))
        ->onTap(this, &CateScreeningView::tapFilterHeaderNew);
    rtlChilds();

    if (CateFilterHandler::isShowFilter() && !isCovered()) CateFilterHandler::showFilter(newestModel_);
}

Ref<View> CateScreeningView::addButton(int place, const QString& identifier, const Ref<View>& content) {
    const auto button = addSubview(make<View>(QRectF(place * buttonWidth(), 0, buttonWidth(), barHeight)));
    button->setIdentifier(identifier);
    if (place > 0) button->addLine(0, 13, 1, 19, "#cccccc");
    content->resizeWidthToFitSubviews();
    content->rtlChilds();
    button->addSubview(content)->setCenterX(button->width() / 2);
    button->rtlChilds();
    return button;
}

QString CateScreeningView::sortTitle() const {
    const int order = newestModel_->lastSelectOrder;
    if (order == 0 && !isInitSort_) return KQLanguage::get("SORT");
    return order < sortCount ? ListSort::at(order).label : QString();
}

Ref<CategoryPageView> CateScreeningView::pageView() {
    if (!pageView_) {
        pageView_ = make<CategoryPageView>(controller_.ref().get(), newestModel_);
        pageView_->delegate = this;
    }
    return pageView_;
}

bool CateScreeningView::getCateSelectorShowing() {
    return pageView_ && pageView_->getShowOrHidden();
}

void CateScreeningView::hideCateSelector() {
    if (pageView_) pageView_->hideCateSelector();
}

void CateScreeningView::tapCategory() {
    if (sortMenu_->isOpen()) return sortMenu_->close();
    describeList();
    pageView()->showCateListView();
}

void CateScreeningView::tapSortHeader() {
    if (sortMenu_->isOpen()) return sortMenu_->close();
    const auto rows = ChoiceList::sortOrders(sortCount, newestModel_->lastSelectOrder, DropDownMenu::rowSize());
    rows->onChoose = {this, &CateScreeningView::tapSortRow};
    sortMenu_->open(rows, barHeight);
    logTap("Sort");
}

void CateScreeningView::tapSortRow(int index) {
    newestModel_->lastSelectOrder = index;
    isInitSort_ = true;
    logTap(sortEvents[index]);
    sortMenu_->close();
    drawIt();
    cateFilterReload();
}

void CateScreeningView::tapFilterHeaderNew() {
    if (Keyboard::isShowing()) return endEditing();
    if (sortMenu_->isOpen()) return sortMenu_->close();
    describeList();
    CateFilterHandler::showFilter(newestModel_);
    logTap("Filter");
}

void CateScreeningView::filtrateSourceModel(const Ref<CateNewestModel>& model) {
    newestModel_ = model;
    cateFilterReload();
}

void CateScreeningView::cateFilterReload() {
    Notifications::post(Notify::cateFilterReload, newestModel_);
}
