/*
 * Shows category records in a table, ticks the one whose id matches the default, and hands the
 * tapped one to the delegate before leaving the screen. The records and the default id are fixed
 * at construction, so a row depends only on its index.
 */
#include "catalog/header/category_choose_view.h"

#include "analytics/statbox_tracker.h"
#include "app/core/kq_language.h"
#include "toolkit/screens/navigation_controller.h"
#include "ui/style/decoration.h"
#include "ui/style/shop_look.h"
#include "ui/widgets/ui_util.h"

namespace {

constexpr auto reuseId = "identifier";
constexpr double lineHeight = 45;
constexpr double bandHeight = 15;

}  // namespace

CategoryChooseView::CategoryChooseView(const Json& categoryInfo, const QString& defaultString, const QString& defaultID)
    : initCheckString(defaultString), categoryInfo_(categoryInfo.toList()), lastDefaultID_(defaultID) {}

void CategoryChooseView::viewDidLoad() {
    KelbViewController::viewDidLoad();
    setNaviTitle(KQLanguage::get("MENU.CATE"));
    StatboxTracker::sharedIntance()->trackCall("", className());

    const auto table = containerView()->addSubview(make<TableView>(containerView()->bounds()));
    table->setSeparator({});
    table->setDeceleration(ScrollView::Deceleration::Fast);
    table->registerCell<Cell>(reuseId);
    table->setDelegate(this);
}

double CategoryChooseView::rowHeight(TableView&, IndexPath path) {
    // The first row is 60 high: 45 for the line and 15 for the gray band that rowCell() draws from
    // 45 down. Both methods must single out the same row.
    return path.row == 0 ? lineHeight + bandHeight : lineHeight;
}

Ref<Cell> CategoryChooseView::rowCell(TableView& table, IndexPath path) {
    const Ref<Cell> cell = table.dequeue(reuseId, path);
    cell->setSelectionStyle(Cell::SelectionStyle::None);
    // A dequeued cell can still hold the row of an earlier use, which would show through the new
    // one.
    cell->content()->removeAllSubviews();
    const auto row = cell->content()->addSubview(make<View>(cell->bounds()));
    const Json record = categoryInfo_.at(path.row);

    const auto name = row->addLabel({10, 0, row->width() - 100, lineHeight}, "15,#3D464A", record.safeString("n"));
    // Ids match regardless of case, so "ab1" ticks "AB1". The has() test keeps a record without an
    // id from matching an empty default.
    if (record.has("i") && record.safeString("i").compare(lastDefaultID_, Qt::CaseInsensitive) == 0) {
        name->setColor(ShopLook::accent);
        Decoration::addGlyph(*row, {row->width() - 30, 0, 20, lineHeight}, Glyph::check, 14, UIUtil::appOrange)
            ->setIdentifier("CategoryTick");
    }
    row->rtlChilds();
    path.row == 0 ? row->addGrayBand(lineHeight) : row->addLineDown();
    return cell;
}

void CategoryChooseView::didSelectRow(TableView&, IndexPath path) {
    const Json record = categoryInfo_.at(path.row).toDict();
    // An empty record is not reported, yet the screen still closes.
    if (record.count() > 0 && delegate)
        delegate->categoryChooseItem(record, record.safeString("n"), record.safeString("i"));
    if (const auto stack = navigationController()) stack->pop(true);
}
