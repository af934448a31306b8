/*
 * Runs the filter screen on top of a shared CateNewestModel. A choice comes in through a delegate
 * callback, a button or the footer, is written into the model, and ends in reloadCategoryProds,
 * which shows the loading title and posts cateFilterReload with the model. When the list has its
 * reply, reloadSourceModel takes the model again, ends the loading state and redraws. The rows are
 * drawn from groups_, so refreshDataSource has to run whenever the model's "attr" changes.
 */
#include "catalog/filter/cate_filter_view_controller.h"

#include "analytics/statbox_tracker.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "catalog/filter/cate_filter_footer.h"
#include "catalog/filter/cate_filter_handler.h"
#include "catalog/filter/cate_newest_model.h"
#include "catalog/filter/filter_look.h"
#include "catalog/list/list_codes.h"
#include "platform/core/notifications.h"
#include "platform/queues/main_queue.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/text/rich_text.h"
#include "toolkit/text/text_input.h"

namespace {

// So many groups show while the list is folded. With fewer there is no row to fold it.
constexpr int foldedCount = 3;
constexpr double groupRowHeight = 50;
const QString cellIdentifier = QStringLiteral("Cell");

Ref<Label> twoLineTitle(const QString& title, const QString& detail) {
    RichText text(title + u'\n', {.font = Font(16)});
    text.append(detail, {.font = Font(10)});
    const auto label = make<Label>(QRectF(0, 0, 200, 44));
    label->setIdentifier("FilterTitle");
    label->setLines(0);
    label->setAlignment(Alignment::Center);
    label->setRichText(text);
    return label;
}

void drawWarehouseRow(View& row, const ListWarehouse& warehouse) {
    const auto name = row.addSubview(make<Label>(QRectF(10, 0, 120, row.height())));
    name->setText(KQLanguage::get("WAREHOUSE"));
    name->setCss("14,#3D464A,fitWidth");

    // The value ends 10 before the arrow, or at the left edge of the flag if the warehouse has
    // one.
    double valueRight = row.addArrow10()->x() - 10;
    if (!warehouse.flagImage.isEmpty())
        valueRight = FilterLook::addFlag(row, row.width() - 60, warehouse.flagImage)->x();
    const auto value =
        row.addSubview(make<Label>(QRectF(QPointF(name->right() + 10, 0), QPointF(valueRight, row.height()))));
    value->setIdentifier("ChosenWarehouse");
    value->setText(warehouse.label);
    value->setCss("14,#CACACA");
    value->setAlignment(Alignment::Right);
    row.rtlChilds();
}

}  // namespace

CateFilterViewController::CateFilterViewController(const Ref<CateNewestModel>& model) : sourceModel_(model) {}

void CateFilterViewController::viewDidLoad() {
    StatboxTracker::sharedIntance()->trackCall("", className());
    setLeftButton(FilterLook::textButton(KQLanguage::get("DONE"), [] { CateFilterHandler::closeFilter(); }));
    setRightButton(
        FilterLook::textButton(KQLanguage::get("CATE.NEWEST.RESET"), {this, &CateFilterViewController::resetTap}));

    // The table and its footer must exist before reloadSourceModel, which redraws into them. As
    // that call gets the model already held, it keeps the footer just made.
    drawIt();
    Keyboard::onChange().add(this, &CateFilterViewController::makeRoomForKeypad);
    reloadSourceModel(sourceModel_);
}

void CateFilterViewController::drawIt() {
    tableView_ = FilterLook::addTable(*view(), groupRowHeight);
    tableView_->setIdentifier("FilterTable");
    tableView_->registerCell<CateFilterTableViewCell>(cellIdentifier);
    tableView_->setDelegate(this);
    drawFooterView();
}

// A footer that exists is only told to show the model's choices again. It stays with the model it
// was made for, so a change of model has to reset footerView_ first.
void CateFilterViewController::drawFooterView() {
    if (footerView_) return footerView_->showChoices();
    footerView_ = make<CateFilterFooter>(sourceModel_);
    footerView_->onChange = {this, &CateFilterViewController::reloadCategoryProds};
    tableView_->setFooterView(footerView_);
}

void CateFilterViewController::reloadSourceModel(const Ref<CateNewestModel>& model) {
    const bool isOfOtherList = model != sourceModel_;
    sourceModel_ = model;
    // Before the view is loaded, storing the model is enough, since viewDidLoad calls this again
    // with it.
    if (!isViewLoaded()) return;
    // Has to come before refreshDataSource, so that values brought by `filterJson` alone already
    // show as chosen in the rows.
    sourceModel_->adoptFilterJson();
    if (isOfOtherList) {
        footerView_ = nullptr;
        drawFooterView();
    }
    isLoadingData_ = false;
    drawTitleView();
    refreshDataSource();
}

void CateFilterViewController::drawTitleView() {
    const QString title = KQLanguage::get("FILTER");
    const int count = sourceModel_->cateListJson.intValueForKey("count");
    setTitle(title);
    // Loading goes first because `count` still belongs to the previous reply. With a count of 0
    // there is no title view, which leaves the plain title set above.
    if (isLoadingData_)
        setTitleView(twoLineTitle(title, format("(%@...)", KQLanguage::get("LABEL.CATE.SEARCH.ING"))));
    else if (count > 0)
        setTitleView(
            twoLineTitle(title, format("(%ld %@)", count, KQLanguage::get(count == 1 ? "ITEMS.ONE" : "ITEMS"))));
    else
        setTitleView(nullptr);
}

// Needs groups_ to be up to date, as the attribute heading is added only if there are groups. The
// header starts with no height and gets it from its last subview.
void CateFilterViewController::drawHeaderView() {
    const auto header = make<View>(QRectF(0, 0, FilterLook::width(), 0));
    const auto row = header->addSubview(make<View>(QRectF(0, 0, header->width(), groupRowHeight)));
    drawWarehouseRow(*row, ListWarehouse::at(sourceModel_->lastSelectWarehouse));
    if (groups_.count() > 0)
        FilterLook::addHeading(*header, row->bottom(), KQLanguage::get("CATE.NEWEST.ATTRIBUTE"))->addLineDown();
    header->setHeight(header->lastSubviewBottom());
    header->onTap(this, &CateFilterViewController::tapWarehouse);
    tableView_->setHeaderView(header);
}

void CateFilterViewController::refreshDataSource() {
    groups_ = sourceModel_->cateListJson.safeArray("attr");
    drawHeaderView();
    tableView_->reload();
}

// Counts the groups only, without the fold row. Of 5 groups, 3 show while folded and 5 when
// expanded; of 2 groups, both show either way.
int CateFilterViewController::shownGroupCount() const {
    return sourceModel_->expansion ? groups_.count() : std::min(groups_.count(), foldedCount);
}

int CateFilterViewController::rowCount(TableView&, int) {
    // The fold row comes on top from 3 groups upwards: 2 groups give 2 rows, while 5 groups give 4
    // rows folded and 6 expanded.
    return shownGroupCount() + (groups_.count() >= foldedCount ? 1 : 0);
}

Ref<Cell> CateFilterViewController::rowCell(TableView& table, IndexPath path) {
    const auto cell = table.dequeue<CateFilterTableViewCell>(cellIdentifier, path);
    cell->setDelegate(this);
    // The fold row is the last one, so its index equals shownGroupCount().
    if (path.row < shownGroupCount())
        cell->showGroup(groups_.at(path.row), sourceModel_->attributeNames);
    else
        cell->showFoldRow(sourceModel_->expansion);
    return cell;
}

void CateFilterViewController::didSelectRow(TableView&, IndexPath path) {
    const Json group = groups_.at(path.row).toDict();
    // Turns away the fold row, which handles its own tap, and groups without content.
    if (path.row >= shownGroupCount() || group.count() == 0) return;
    const auto chooser = make<AttributeViewController>(Json::list({group}), sourceModel_->lastAttributeDic,
                                                       sourceModel_->attributeNames);
    chooser->setDelegate(this);
    navigationController()->push(chooser);
}

// The model is changed first because rowCount reads it while the table inserts or deletes. With 5
// groups the folded table has rows 0 to 3 and the expanded one 0 to 5, so rows 4 and 5 come or go.
// Row 3 exists in both states but changes between the fold row and the fourth group, so it is
// redrawn separately.
void CateFilterViewController::expansionTableView(bool expansion) {
    sourceModel_->expansion = expansion;
    QList<IndexPath> furtherRows;
    for (int row = foldedCount + 1; row <= groups_.count(); ++row) furtherRows.append(row);
    // With exactly 3 groups no row comes or goes, and only the wording of the fold row changes.
    if (furtherRows.isEmpty()) return tableView_->reload();

    const auto redrawFourthRow = [this] {
        // The folding branch runs this after a delay, in which a reload may have left fewer rows.
        // With 2 groups, for example, there is no row 3 to redraw.
        if (tableView_->count() > foldedCount) tableView_->reloadRows({foldedCount});
    };
    if (expansion) {
        tableView_->insertRows(furtherRows, RowAnimation::Automatic);
        redrawFourthRow();
    } else {
        tableView_->deleteRows(furtherRows, RowAnimation::Automatic);
        MainQueue::after(0.3, this, redrawFourthRow);
    }
}

// Keeps as much room free below the table as the keypad takes, which is none once its height is 0.
// A field being edited inside the table is scrolled into view with a margin of 10 above and below;
// a field elsewhere moves nothing.
void CateFilterViewController::makeRoomForKeypad(const Keyboard::Change& change) {
    tableView_->reserve(this, {0, 0, 0, change.after.height()});
    const Ref<TextInput> field = TextInput::current();
    if (!field)
        tableView_->returnToEdges(true);
    else if (field->isInside(tableView_))
        tableView_->scrollRectToVisible(field->convert(field->bounds(), tableView_).adjusted(0, -10, 0, 10), true);
}

// `attributeNames` and `lastAttributeDic` hold the same values in two forms, so a value has to
// leave both. Otherwise it would vanish from the row but stay in the filter text.
void CateFilterViewController::clearFilterAttribute(const Json& attributeNames, const QStringList& removedIds) {
    sourceModel_->attributeNames = attributeNames;
    for (const QString& id : removedIds) sourceModel_->lastAttributeDic.remove(id);
    generateFilterJson();
}

// Brings only the names that the rows show, so a redraw is enough. The filter text is made from
// the values by id, which arrive in attributeViewChooseItems.
void CateFilterViewController::attributeViewChooseItemNames(const Json& chosenInOrder) {
    sourceModel_->attributeNames = chosenInOrder;
    tableView_->reload();
}

void CateFilterViewController::attributeViewChooseItems(const Json& chosenById) {
    sourceModel_->lastAttributeDic = chosenById;
    generateFilterJson();
}

void CateFilterViewController::tapWarehouse() {
    const auto chooser =
        make<WarehouseController>(sourceModel_->cateListJson["warehouse"].toTexts(), sourceModel_->lastSelectWarehouse);
    chooser->setDelegate(this);
    navigationController()->push(chooser);
}

void CateFilterViewController::selectedWarehouse(int index) {
    sourceModel_->lastSelectWarehouse = index;
    reloadCategoryProds();
}

// The footer is refreshed here because reloadCategoryProds redraws only the title, the header and
// the rows.
void CateFilterViewController::resetTap() {
    sourceModel_->clearFilters();
    drawFooterView();
    reloadCategoryProds();
}

void CateFilterViewController::generateFilterJson() {
    sourceModel_->generateFilterJson();
    reloadCategoryProds();
}

// The order matters. The loading flag has to be set before the title is drawn, and the marks
// dropped before refreshDataSource takes the groups from the model. The post comes last, so that a
// listener who answers at once through reloadSourceModel does not have its result overwritten by
// the loading state.
void CateFilterViewController::reloadCategoryProds() {
    isLoadingData_ = true;
    sourceModel_->dropMarks();
    drawTitleView();
    refreshDataSource();
    Notifications::post(Notify::cateFilterReload, sourceModel_);
}
