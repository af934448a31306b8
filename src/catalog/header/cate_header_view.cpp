/*
 * Shows the controls of a product list and turns taps into callbacks to its owner. The constructor
 * wires up both selectors. A loaded page then comes in through rebuildHeader() or
 * rebuildSearchHeader(), which store the result in choices_ and redraw the strip. choices_ is one
 * object shared with the filter selector and the controls, and filterProds() reads the request's
 * values from it. Opening one panel first asks the other to close.
 */
#include "catalog/header/cate_header_view.h"

#include "app/core/app_envs.h"
#include "app/core/app_session.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/util/text_util.h"
#include "catalog/header/header_choices.h"
#include "catalog/header/header_controls.h"
#include "catalog/header/header_filter_selector.h"
#include "catalog/list/list_codes.h"
#include "catalog/list/list_jump.h"
#include "catalog/list/list_mode_switcher.h"
#include "catalog/tree/cate_handler.h"
#include "catalog/tree/cate_selector.h"
#include "catalog/tree/smart_cate_handler.h"
#include "catalog/tree/x_smart_cate.h"
#include "platform/queues/main_queue.h"
#include "search/search_handler.h"
#include "toolkit/lists/scroll_view.h"
#include "toolkit/text/keyboard.h"
#include "toolkit/text/text_field.h"
#include "ui/style/decoration.h"
#include "ui/widgets/ui_util.h"

CateHeaderView::CateHeaderView(KelbViewController* controller, bool isHiddenMode, int listStyle)
    : View(QRectF(0, 0, IContext::getCtx()->envs->screenWidth, isHiddenMode ? 0 : navHeight)),
      controller_(controller),
      choices_(make<HeaderChoices>()),
      listStyle_(listStyle) {
    setBackground(QColor::fromRgbF(1, 1, 1, 0.95));
    cateSelector_ = make<CateSelector>(
        controller,
        CateSelector::Look{.zPosition = 99, .checkMark = CateRootTable::CheckMark::Accessory, .mirrorsSlide = true});
    cateSelector_->onChoose = {this, &CateHeaderView::doControllerGoCate};
    filterSelector_ = make<HeaderFilterSelector>(choices_);
    filterSelector_->onTicksChange = {this, &CateHeaderView::updateOrderFilterWarehouses};
    filterSelector_->onApply = {this, &CateHeaderView::tapApplyFilter};
    filterSelector_->onCategory = {this, &CateHeaderView::doControllerGoCate};
    // In hidden mode this is skipped and the strip's pointers stay null, which is why the rebuild
    // methods test horiScroller_ before they draw.
    if (!isHiddenMode) drawIt();
}

CateHeaderView::~CateHeaderView() {
    IContext::debugLog(">>> CateHeader dealloc");
}

// The result and the category id have to be stored before drawNavTokens() runs, since it reads
// both.
void CateHeaderView::rebuildHeader(const Json& result, const Json& params) {
    choices_->cateListJson = result;
    currentQueryCateId_ = params.safeString("cate_id");
    choices_->lastSelectOrder = params["sort"].toInt();
    const bool hasWarehouses = result["warehouse"].toList().count() > 0;
    // The result only decides whether warehouses are offered at all. A "warehouse" list with a
    // single entry still gives all four codes.
    choices_->allowWarehouse = hasWarehouses ? QStringList{"CN", "UK", "USA", "HK"} : QStringList();
    const ListJump jump{.cateId = currentQueryCateId_,
                        .filterJson = params.safeString("filter"),
                        .filterNames = AttributeFilter::valueNames(choices_->selectedFilters),
                        .resultCount = int(result["count"].toInt())};
    jump.report();
    setAlpha(1);
    if (horiScroller_) drawNavTokens();
}

void CateHeaderView::rebuildSearchHeader(const Json& result, const Json& params) {
    choices_->cateListJson = result;
    // A search is not narrowed by attributes, so none are offered.
    choices_->cateListJson.remove("attribute_list");
    currentQueryCateId_ = params.safeString("cate_id");
    choices_->lastSelectOrder = params["sort"].toInt();
    lastKeyword_ = params.safeString("keyword");
    // A search stays at the category that was listed last.
    const ListJump jump{.cateId = IContext::getCtx()->session->lastListCateId,
                        .keyword = lastKeyword_,
                        .resultCount = int(result["count"].toInt())};
    jump.report();
    setAlpha(1);
    if (horiScroller_) drawSearchBar();
}

int CateHeaderView::lastSelectOrder() const {
    return choices_->lastSelectOrder;
}

int CateHeaderView::lastSelectWarehouse() const {
    return choices_->lastSelectWarehouse;
}

void CateHeaderView::updateLastSelectWarehouse(int warehouse) {
    choices_->lastSelectWarehouse = warehouse;
}

QStringList CateHeaderView::allowWarehouse() const {
    return choices_->allowWarehouse;
}

void CateHeaderView::clearSelf() {
    cateSelector_->removeFromSuperview();
    filterSelector_->removeFromSuperview();
}

// Toggles the category panel. With the keyboard up, a tap only ends the editing, and while either
// selector reports isPoping() it is ignored.
void CateHeaderView::activeCateSelector() {
    if (Keyboard::isShowing()) return endEditing();
    if (cateSelector_->isPoping() || filterSelector_->isPoping()) return;
    // Called before anything is shown or hidden, so the argument is the old state: an open
    // selector passes true and the mark runs aniVUp as the panel closes.
    aniNavCateTriangle(isCateSelectorShowing());
    if (isCateSelectorShowing()) return hideCateSelector();
    filterSelector_->hideFilterSelector();
    removeSortView();
    cateSelector_->showCateSelector(currentQueryCateId_);
    stayAbovePanels();
}

void CateHeaderView::stayAbovePanels() {
    // The order is changed only where the header lies directly in the controller's view. Under
    // another parent, or once the weak controller is gone, nothing moves.
    if (controller_ && superview() == controller_->view()) superview()->bringToFront(this);
}

void CateHeaderView::activeCateSelectorFromLeft() {
    cateSelector_->isShowFromLeft = true;
    activeCateSelector();
}

void CateHeaderView::hideCateSelector() {
    cateSelector_->hideCateSelector();
}

bool CateHeaderView::isCateSelectorShowing() const {
    return cateSelector_->isShowingCateSelector();
}

void CateHeaderView::disableCloseButton() {
    cateSelector_->isCloseBtnHideMode = true;
}

void CateHeaderView::doControllerGoCate(const XSmartCate& entry) {
    // Both filter sets are emptied before the owner is told, so choices_ holds none of the old
    // category's filters when onGoCate runs.
    choices_->selectedFilters = choices_->lastSelectedFilters = Json::dict();
    onGoCate(entry.cateId);
}

bool CateHeaderView::isFilterSelectorShowing() const {
    return filterSelector_->isShowing();
}

void CateHeaderView::tapFilterHeader() {
    if (Keyboard::isShowing()) return endEditing();
    // The controller is needed further down, because its view is where the panel is shown.
    if (!controller_ || filterSelector_->isPoping() || cateSelector_->isPoping()) return;
    navFilterView_->aniNavFilterTriangle(isFilterSelectorShowing());
    if (isFilterSelectorShowing()) return filterSelector_->hideFilterSelector();
    hideCateSelector();
    // The node is set only for a category id without a comma. For a smart category or after a
    // search it is null, and the panel lists categories instead of attribute values.
    if (currentCateNode_)
        filterSelector_->addFilterValuesToSelector();
    else
        filterSelector_->showCategoriesOf(SmartCateHandler::getSmartCateByFullCateQueryId(currentQueryCateId_));
    // The panel starts at the header's lower edge, expressed in the controller's view. A header
    // placed there at y = 64 with a height of 45 gives 109.
    filterSelector_->showFilterSelector(*controller_->view(), convert(QPointF(0, height()), controller_->view()).y());
    stayAbovePanels();
}

void CateHeaderView::tapApplyFilter() {
    removeSortView();
    filterProds();
}

// Everything but the null node comes from choices_, so a change has to be stored there before this
// is called.
void CateHeaderView::filterProds() {
    onFilterProds(choices_->generateFilterJson(), nullptr, choices_->lastSelectOrder, choices_->lastSelectWarehouse,
                  choices_->lastMinPrice, choices_->lastMaxPrice);
}

void CateHeaderView::drawSortAndFilter() {
    const Ref<View> token = horiContainer_->lastSubviewOnX();
    // The controls go 5 behind the last token, whose edge is cut to a whole number: 120.7 gives x
    // = 125, and an empty row gives 5. The token must have its final width by now.
    horiContainer_->addSubview(navFilterView_)->setX((token ? int(token->right()) : 0) + 5);
    updateOrderFilterWarehouses();
}

void CateHeaderView::updateOrderFilterWarehouses() {
    if (navFilterView_) navFilterView_->updateOrderFilterWarehouses();
}

void CateHeaderView::removeSortView() {
    if (navFilterView_) navFilterView_->removeSortView();
}

void CateHeaderView::showPriceFields() {
    const double end = horiScroller_->contentSize().width() - horiScroller_->width();
    // Scrolls to the far end: content 500 wide in a scroller of 330 moves to 170. Content that
    // fits gives no positive end and stays where it is.
    if (end > 0) horiScroller_->setContentOffset({end, 0});
}

// Builds the parts that stay as long as the header does. The row itself is filled later, by
// drawNavTokens() or drawSearchBar().
void CateHeaderView::drawIt() {
    // The strip leaves a square for the style button: a header 375 wide gives 330 to the strip and
    // 45 to the button.
    horiScroller_ = addSubview(make<ScrollView>(QRectF(0, 0, width() - navHeight, navHeight)));
    horiScroller_->setIndicators(false);
    UIUtil::addLine(this, 0);
    horiContainer_ = horiScroller_->addSubview(make<View>(QRectF(0, 0, 0, navHeight)));
    navFilterView_ = make<HeaderControls>(choices_, controller_, this);
    navFilterView_->onChange = {this, &CateHeaderView::filterProds};
    navFilterView_->onFilter = {this, &CateHeaderView::tapFilterHeader};
    navFilterView_->onResize = {this, &CateHeaderView::fitRow};
    navFilterView_->onBeginPrice = {this, &CateHeaderView::showPriceFields};

    const auto button = addSubview(make<View>(QRectF(horiScroller_->right(), 0, navHeight, navHeight)));
    button->setIdentifier("CateHeaderListStyle");
    button->onTap(this, &CateHeaderView::tapListStyle);
    listStyleLabel_ = Decoration::addGlyph(*button, button->bounds(), ListModeSwitcher::glyphOf(listStyle_), 16,
                                           QColor(0x66, 0x66, 0x66));
    listStyleLabel_->setAlignment(Alignment::Center);
    UIUtil::addLine(this, height());

    button->rtlToParent();
    // If the button still has a positive x, the strip begins at 0. If mirroring has put the button
    // at x = 0, the strip begins at the button's right edge, 45.
    horiScroller_->setX(button->x() > 0 ? 0 : button->right());
    horiScroller_->rtlViewShot();
}

void CateHeaderView::drawNavTokens() {
    clearRow();
    // An id with a comma is looked up as a smart category, any other as a single category.
    if (!currentQueryCateId_.contains(u',')) {
        currentCateNode_ = CateHandler::getCate(currentQueryCateId_);
        if (!currentCateNode_) {
            // A category that the lookup does not know gets a fresh node with the name from the
            // result. With the node set, the filter panel still offers attribute values.
            currentCateNode_ = make<CateNode>();
            currentCateNode_->name = choices_->cateListJson.safeString("cate_name");
        }
        drawCateNodeToken(currentCateNode_->name);
    } else if (const auto smartCate = SmartCateHandler::getSmartCateByFullCateQueryId(currentQueryCateId_)) {
        const auto node = CateHandler::getCate(smartCate->cateId);
        drawCateNodeToken(node ? node->name : QString());
    }
    fitRow();
}

void CateHeaderView::drawCateNodeToken(const QString& name) {
    const auto token = horiContainer_->addSubview(make<View>(QRectF(0, 0, 0, navHeight)));
    token->onTap(this, &CateHeaderView::activeCateSelector);
    // Without a name the token has neither text nor mark, but the controls are still placed after
    // it.
    if (!name.isEmpty()) {
        const auto label = token->addSubview(make<Label>(QRectF(10, 0, 0, navHeight)));
        label->setCss("14,#000000");
        label->setText(name);
        label->autoFontSize(200, 0);
        // The mark comes after autoFontSize(), because the label starts with width 0 and its right
        // edge is not known earlier.
        cateDownMark_ = HeaderControls::createDownLabel(*token, label->right() + 5);
    }
    token->resizeWidthToFitSubviews();
    HeaderControls::arrangeInStrip(*token);
    drawSortAndFilter();
}

void CateHeaderView::drawSearchBar() {
    // The position is read before the row is emptied and restored after fitRow(), when the
    // scroller knows its new content size.
    const QPointF keptPosition = horiScroller_->contentOffset();
    clearRow();
    drawSortAndFilter();
    // Long titles of the controls leave the search field some room.
    const double controlsX = std::max(horiScroller_->width() - navFilterView_->lbPriceRight(), 100.0);
    // Replaces the x that drawSortAndFilter() chose. In a strip 330 wide, an lbPriceRight() of 210
    // gives 120, while 260 would give 70 and is raised to 100, so the row becomes wider than the
    // strip.
    navFilterView_->setX(controlsX);

    const auto search = horiContainer_->addSubview(make<View>(QRectF(0, 0, controlsX, navHeight)));
    search->setIdentifier("CateHeaderSearch");
    search->onTap(this, &CateHeaderView::tapSearchView);
    const auto box = search->addSubview(make<View>(search->bounds().adjusted(5, 5, -5, -5)));
    box->setCss("#ffffff,4");
    box->addSubview(make<View>(QRectF(4, 9, 22, 22)))->setContents(Image::named("search"));
    const auto field = box->addSubview(make<TextField>(QRectF(30, 0, box->width() - 30, 40)));
    field->setFont(Font(14));
    field->setPlaceholder(KQLanguage::get("SEARCH"));
    field->setText(TextUtil::urlDecode(lastKeyword_));
    field->setAlignment(Alignment::Left);
    // The field only displays the keyword. Taps belong to tapSearchView() on the surrounding view.
    field->setUserInteraction(false);
    box->rtlChilds();
    HeaderControls::arrangeInStrip(*search);

    fitRow();
    if (keptPosition.x() > 0) horiScroller_->setContentOffset(keptPosition);
}

void CateHeaderView::clearRow() {
    // The controls leave the row here too, but navFilterView_ still holds them, and
    // drawSortAndFilter() adds the same object again.
    horiContainer_->removeAllSubviews();
    currentCateNode_ = nullptr;
    cateDownMark_ = nullptr;
}

void CateHeaderView::fitRow() {
    // The container is fitted first, because the scroller takes its content size from it. The
    // controls also call this through onResize when their width changes.
    horiContainer_->resizeWidthToFitSubviews();
    horiScroller_->setContentSize(horiContainer_->size());
}

void CateHeaderView::aniNavCateTriangle(bool up) {
    // There is no mark in hidden mode, after a search or beside an empty name.
    if (cateDownMark_) up ? UIUtil::aniVUp(cateDownMark_) : UIUtil::aniVDown(cateDownMark_);
}

void CateHeaderView::tapListStyle() {
    // Read before the panels are told to hide, since their state may differ afterwards.
    const bool wasCovered = isCateSelectorShowing() || isFilterSelectorShowing();
    hideCateSelector();
    filterSelector_->hideFilterSelector();

    listStyle_ = listStyle_ == 1 ? 0 : 1;
    ListModeSwitcher::storeListStyle(listStyle_);
    listStyleLabel_->setText(ListModeSwitcher::glyphOf(listStyle_));

    if (!wasCovered) return onChangeListStyle(listStyle_);
    // The strong reference keeps the header alive through the delay. The style is read when the
    // timer fires, so after two quick taps the latest one is reported.
    MainQueue::after(0.5, [self = Ref<CateHeaderView>(this)] { self->onChangeListStyle(self->listStyle_); });
}

void CateHeaderView::tapSearchView() {
    const auto overlay = IContext::getCtx()->searchHandler;
    // The keyword is kept as the request carried it, so it is decoded here just as in
    // drawSearchBar().
    if (!lastKeyword_.isEmpty()) overlay->setLastKeyWord(TextUtil::urlDecode(lastKeyword_));
    overlay->showButSearchNotJump();
}
