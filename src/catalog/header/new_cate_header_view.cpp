/*
 * Turns taps on a row of buttons above a product list into changes of one filter state that it
 * shares with the list's owner. The reply to a first page brings that state in through followList,
 * which each rebuild runs before drawing, because the buttons read their titles from it. A tap
 * opens a drop-down or the filter window. A row chosen in a drop-down is written into the state,
 * the buttons are drawn anew, and the state goes to the owner through onFilterModels.
 */
#include "catalog/header/new_cate_header_view.h"

#include "app/core/app_session.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/util/text_util.h"
#include "catalog/filter/cate_filter_handler.h"
#include "catalog/filter/cate_newest_model.h"
#include "catalog/filter/choice_list.h"
#include "catalog/filter/drop_down_menu.h"
#include "catalog/filter/list_bar.h"
#include "catalog/list/list_codes.h"
#include "catalog/list/list_jump.h"
#include "search/search_handler.h"
#include "toolkit/text/keyboard.h"
#include "toolkit/touch/recognizer.h"
#include "ui/base/kelb_navi_bar.h"
#include "ui/base/kelb_view_controller.h"
#include "ui/style/decoration.h"
#include "ui/widgets/ui_util.h"

namespace {

// The shop writes these three in either case.
QStringList warehouseCodes(const Json& reply) {
    QStringList codes = reply["warehouse"].toList().toTexts();
    // Other codes keep the case they came in: "hk" becomes "HK", while "cn" would stay "cn".
    for (QString& code : codes)
        if (QStringList{"HK", "FR", "AU"}.contains(code, Qt::CaseInsensitive)) code = code.toUpper();
    return codes;
}

// Index 0 shows the general translated word instead of the table's label, so the button has a
// title before a particular warehouse is picked.
QString getWarehouseDescSimple(int warehouse) {
    return warehouse == 0 ? KQLanguage::get("WAREHOUSE") : ListWarehouse::at(warehouse).label;
}

}  // namespace

NewCateHeaderView::NewCateHeaderView(KelbViewController* controller, bool isHiddenMode)
    : View(QRectF(0, KelbNaviBar::barHeight, Decoration::screenWidth(), isHiddenMode ? 0 : ListBar::height)),
      menu_(make<DropDownMenu>(controller)),
      isHiddenHeaderMode_(isHiddenMode) {
    setBackground(QColor::fromRgbF(1, 1, 1, 0.95));
    // The buttons wait for the first rebuild, as newestModel_ is still null here.
    if (!isHiddenMode) addLineUp();
}

NewCateHeaderView::~NewCateHeaderView() {
    IContext::debugLog(">>> CateHeader dealloc");
}

// The model is held by reference, so what the taps write later lands in the caller's own object.
void NewCateHeaderView::followList(const Json& reply, const Json& params, const Ref<CateNewestModel>& model) {
    newestModel_ = model;
    // The order comes from the parameters of the request, so the button names the order of the
    // rows that were loaded, whatever the model held before.
    model->lastSelectOrder = params.intValueForKey("sort");
    model->takeReply(reply, params.has("keyword"));
    model->defaultCateID = params.safeString("cate_id");
    setAlpha(1);
}

void NewCateHeaderView::rebuildHeader(const Json& reply, const Json& params, const Ref<CateNewestModel>& model) {
    followList(reply, params, model);
    allowWarehouse_ = warehouseCodes(reply);
    // defaultCateID was filled by followList above, so the report names the category of this
    // request.
    const ListJump jump{.cateId = model->defaultCateID,
                        .filterJson = params.safeString("filter"),
                        .resultCount = reply.intValueForKey("count")};
    jump.report();
    updateOrderFilterWarehouses();
}

// Leaves allowWarehouse_ alone: a warehouse button appears only if an earlier rebuildHeader found
// codes.
void NewCateHeaderView::rebuildSearchHeader(const Json& reply, const Json& params, const Ref<CateNewestModel>& model) {
    reloadFilterSource(reply, params, model);
    updateOrderFilterWarehouses();
}

void NewCateHeaderView::reloadFilterSource(const Json& reply, const Json& params, const Ref<CateNewestModel>& model) {
    followList(reply, params, model);
    // Kept as it stood in the request; tapSearchView decodes it before showing it.
    lastKeyword_ = params.safeString("keyword");
    // A search stays at the category that was listed last.
    const ListJump jump{.cateId = IContext::getCtx()->session->lastListCateId,
                        .keyword = lastKeyword_,
                        .resultCount = reply.intValueForKey("count")};
    jump.report();
}

// Draws all buttons from the current state, so it must run after followList and again after each
// choice that changes a title.
void NewCateHeaderView::updateOrderFilterWarehouses() {
    if (isHiddenHeaderMode_) return;
    removeAllSubviews();
    // The width is a whole number: a screen of 375 gives two buttons 187 each and leaves 1 over,
    // while three get exactly 125.
    const int buttonWidth = Decoration::screenWidth() / (allowWarehouse_.isEmpty() ? 2 : 3);
    int place = 0;
    // The place counts the buttons really added, so the sort button moves to the first place when
    // no warehouse is offered.
    const auto addButton = [&](const QString& identifier, const QString& title) {
        return ListBar::addButton(*this, place++, buttonWidth, identifier, ListBar::menuTitle(title, buttonWidth));
    };
    if (!allowWarehouse_.isEmpty())
        addButton("WarehouseButton", getWarehouseDescSimple(newestModel_->lastSelectWarehouse))
            ->onTap(this, &NewCateHeaderView::tapWarehouse);
    addButton("SortButton", ListBar::sortTitle(newestModel_->lastSelectOrder, isInitSort_))
        ->onTap(this, &NewCateHeaderView::tapSortHeader);
    addButton("FilterButton", KQLanguage::get("FILTER"))->onTap(this, &NewCateHeaderView::tapFilterHeaderNew);
    rtlChilds();
    addLineUpDown();
}

// A tap first puts away the keyboard or an open menu.
bool NewCateHeaderView::mayOpenFrom(const View& button) {
    if (Keyboard::isShowing()) {
        endEditing();
        return false;
    }
    UIUtil::aniVDown(ListBar::markOf(button));
    // The answer is read after the removal, so a menu that still counts as open at that moment
    // keeps a new one from opening over it.
    menu_->removeSortView();
    return !menu_->isOpen();
}

void NewCateHeaderView::tapWarehouse(Recognizer& tap) {
    if (!mayOpenFrom(*tap.view())) return;
    const auto rows =
        ChoiceList::warehouses(allowWarehouse_, newestModel_->lastSelectWarehouse, DropDownMenu::rowSize());
    rows->onChoose = {this, &NewCateHeaderView::tapWarehouseRow};
    menu_->openBelow(*this, rows);
    ListBar::logTap("Warehouse");
}

void NewCateHeaderView::tapSortHeader(Recognizer& tap) {
    if (!mayOpenFrom(*tap.view())) return;
    const auto rows =
        ChoiceList::sortOrders(ListBar::sortCount, newestModel_->lastSelectOrder, DropDownMenu::rowSize());
    rows->onChoose = {this, &NewCateHeaderView::tapSortRow};
    menu_->openBelow(*this, rows);
    ListBar::logTap("Sort");
}

void NewCateHeaderView::tapFilterHeaderNew(Recognizer& tap) {
    if (!mayOpenFrom(*tap.view())) return;
    CateFilterHandler::showFilter(newestModel_);
    ListBar::logTap("Filter");
}

void NewCateHeaderView::tapSortRow(int order) {
    newestModel_->lastSelectOrder = order;
    // Set before the redraw, because the title of the sort button depends on it as well as on the
    // order.
    isInitSort_ = true;
    ListBar::logSort(order);
    updateOrderFilterWarehouses();
    tapApplyFilter();
}

void NewCateHeaderView::tapWarehouseRow(int warehouse) {
    newestModel_->lastSelectWarehouse = warehouse;
    // The new title shows at once and does not wait for the list's reply.
    updateOrderFilterWarehouses();
    tapApplyFilter();
}

void NewCateHeaderView::tapApplyFilter() {
    onFilterModels(newestModel_);
    menu_->removeSortView();
}

void NewCateHeaderView::tapSearchView() {
    const auto overlay = IContext::getCtx()->searchHandler;
    // Without a word from this list the search keeps the one it already has.
    if (!lastKeyword_.isEmpty()) overlay->setLastKeyWord(TextUtil::urlDecode(lastKeyword_));
    overlay->showButSearchNotJump();
}

void NewCateHeaderView::filtrateSourceModel(const Ref<CateNewestModel>& model) {
    // Null means that the model already followed is to be applied again.
    if (model) newestModel_ = model;
    tapApplyFilter();
}

// Clears filters, prices and flags but keeps category, order and warehouse. The owner hears
// nothing until the choices are applied.
void NewCateHeaderView::filtrateReset() {
    if (!newestModel_) return;
    CateNewestModel& model = *newestModel_;
    model.filterJson = model.lastMinPrice = model.lastMaxPrice = "";
    model.isShipInHour = model.isPresale = model.isClearance = model.isDiscount = "0";
}
