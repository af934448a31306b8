/*
 * Builds a column of rows, one of them ticked, for sort orders or warehouses. The factory
 * functions turn a count or a list of codes into Row records, and drawRows lays these out. A tap
 * redraws all rows with the tick in its new place and then calls onChoose with the row's own
 * index. That index belongs to ListSort or ListWarehouse and need not be the position on screen.
 */
#include "catalog/filter/choice_list.h"

#include "app/core/kq_language.h"
#include "catalog/filter/filter_look.h"
#include "catalog/list/list_codes.h"
#include "ui/style/decoration.h"
#include "ui/style/shop_look.h"
#include "ui/widgets/ui_util.h"

namespace {

constexpr QChar tick{0xf00c};
// Indexed by the sort order, so the sequence must match ListSort. The assertion below notices a
// missing or extra key, but not two that are swapped.
constexpr const char* sortMenuKeys[] = {"LABEL.FILTER.POPULAR",  "LABEL.FILTER.REVIEWS",   "LABEL.FILTER.ARRIVAL",
                                        "LABEL.FILTER.PRICELOW", "LABEL.FILTER.PRICEHIGH", "DISCOUNT"};
static_assert(std::size(sortMenuKeys) == ListSort::count);

ChoiceList::Row warehouseRow(const QString& code, const QString& word) {
    for (int index = 0; index < ListWarehouse::count; ++index) {
        const ListWarehouse warehouse = ListWarehouse::at(index);
        if (warehouse.code != code) continue;
        // Index 0 keeps its plain label; the others get the word added, so the label "EU" and the
        // word "Direct" give "EU Direct".
        const QString text = index == 0 ? warehouse.label : warehouse.label + u' ' + word;
        return {index, text, warehouse.flagImage};
    }
    // An unknown code falls back to a row with index 0 and no text, which is therefore ticked when
    // 0 is chosen.
    return {};
}

void addName(View& line, const QString& text, double x, QColor color) {
    const auto name = line.addSubview(make<Label>(QRectF(x, 0, line.width() - x - 45, line.height())));
    name->setFont(Font(14));
    name->setColor(color);
    name->setText(text);
}

void addTick(View& line, double fromRight, double fontSize, QColor color) {
    const auto mark =
        Decoration::addGlyph(line, {line.width() - fromRight, 0, 20, line.height()}, tick, fontSize, color);
    mark->setIdentifier("ChoiceTick");
}

}  // namespace

Ref<ChoiceList> ChoiceList::sortOrders(int count, int chosen, QSizeF rowSize) {
    QList<Row> rows;
    // The smaller of the two counts keeps the index inside sortMenuKeys.
    for (int index = 0; index < std::min(count, ListSort::count); ++index)
        rows.append({index, KQLanguage::get(sortMenuKeys[index]), {}});
    return make<ChoiceList>(Kind::SortOrders, rows, chosen, rowSize);
}

Ref<ChoiceList> ChoiceList::warehouses(const QStringList& codes, int chosen, QSizeF rowSize) {
    return warehousesCalled(KQLanguage::get("WAREHOUSE"), codes, chosen, rowSize);
}

Ref<ChoiceList> ChoiceList::warehousesCalled(const QString& word, const QStringList& codes, int chosen,
                                             QSizeF rowSize) {
    QList<Row> rows;
    for (const QString& code : codes) rows.append(warehouseRow(code, word));
    return make<ChoiceList>(Kind::Warehouses, rows, chosen, rowSize);
}

// The height is settled here from the number of rows, as drawRows later changes only what is
// inside: 4 rows of 44 make 176.
ChoiceList::ChoiceList(Kind kind, const QList<Row>& rows, int chosen, QSizeF rowSize)
    : View({0, 0, rowSize.width(), rowSize.height() * rows.size()}), kind_(kind), rows_(rows), rowSize_(rowSize) {
    drawRows(chosen);
}

void ChoiceList::drawRows(int chosen) {
    // Runs again at every tap, so the old rows have to go first.
    removeAllSubviews();
    double y = 0;
    for (const Row& row : std::as_const(rows_)) {
        const auto line = addSubview(make<View>(QRectF({0, y}, rowSize_)));
        line->setIdentifier(format("Choice%i", row.index));
        if (kind_ == Kind::SortOrders)
            drawSortOrder(*line, row, row.index == chosen);
        else
            drawWarehouse(*line, row, row.index == chosen);
        line->addLineDown();
        line->rtlChilds();
        // The index is copied into the callback, since `row` is only a reference within the loop.
        line->onTap(this, [this, index = row.index] {
            drawRows(index);
            onChoose(index);
        });
        y = line->bottom();
    }
}

void ChoiceList::drawSortOrder(View& line, const Row& row, bool isChosen) {
    addName(line, row.text, 10, isChosen ? ShopLook::accent : QColor(Qt::black));
    if (isChosen) addTick(line, 30, 12, ShopLook::accent);
}

void ChoiceList::drawWarehouse(View& line, const Row& row, bool isChosen) {
    // Index 0 starts further left, at 16; the others start at 50 to leave room for the flag at 10.
    addName(line, row.text, row.index == 0 ? 16 : 50, isChosen ? UIUtil::appOrange : QColor(Qt::black));
    FilterLook::addFlag(line, 10, row.flagImage);
    if (isChosen) addTick(line, 40, 14, UIUtil::appOrange);
}
