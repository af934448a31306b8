/*
 * Stacks blocks of full width, with the view's own height as the cursor: addBlock puts a block at
 * height() and then moves the height to its bottom. The order of calls is therefore the order on
 * screen, and beginGroup makes a gap just by adding 10. clear has to reset the height, or new rows
 * would start below the place of the removed ones.
 */
#include "account/hub/account_menu.h"

#include "toolkit/text/label.h"
#include "ui/style/decoration.h"
#include "ui/style/shop_look.h"

namespace {

constexpr double rowHeight = 48;

}  // namespace

void AccountMenu::clear() {
    removeAllSubviews();
    setHeight(0);
}

void AccountMenu::beginGroup() {
    setHeight(height() + 10);
}

void AccountMenu::addRow(const Row& row) {
    const Ref<View> block = addBlock(rowHeight);
    Decoration::addGlyph(*block, {12, 0, 28, rowHeight}, QChar(row.glyph), 17, ShopLook::quiet)
        ->setAlignment(Alignment::Center);
    const auto value = block->addLabel({0, 0, 0, rowHeight}, "13,#quiet", row.value);
    value->autoMaxWidth(120);
    value->setRight(width() - 36);
    // Comes after the value is placed, as it takes the width left over: it ends 14 before the
    // value, which leaves 6 free in front of the dot.
    block->addLabel({48, 0, value->x() - 62, rowHeight}, "14,#ink", row.title);
    if (row.hasDot) {
        const auto dot = block->addSubview(make<View>(QRectF(value->x() - 8, rowHeight / 2 - 4, 8, 8)));
        dot->setIdentifier("AccountDot");
        dot->setCss("#e5393c,4");
    }
    block->addArrow();
    block->rtlChilds();
    block->onTap(row.action);
}

void AccountMenu::addOrderStatuses(const Json& statuses, const Callback<void(const QString&)>& onTap) {
    if (statuses.count() == 0) return;
    constexpr double cellHeight = 64;
    // Both divisions round up, at most five to a line and spread evenly: 7 statuses give 2 lines
    // of 4 columns, not 5 and 2. The return above keeps lines from being 0 as a divisor.
    const int lines = (statuses.count() + 4) / 5;
    const int columns = (statuses.count() + lines - 1) / lines;
    const double cellWidth = width() / columns;
    const Ref<View> block = addBlock(lines * cellHeight);
    for (int index = 0; index < statuses.count(); ++index) {
        const Json status = statuses.at(index);
        const auto cell = block->addSubview(
            make<View>(QRectF(index % columns * cellWidth, index / columns * cellHeight, cellWidth, cellHeight)));
        cell->addLabel({0, 9, cellWidth, 22}, "b16,#ink,center", status.safeString("count"))
            ->setIdentifier("OrderCount-" + status.safeString("status_id"));
        cell->addLabel({3, 32, cellWidth - 6, 0}, "11,#soft,center,line2,fit", status.safeString("status_name"))
            ->setCenterX(cellWidth / 2);
        cell->onTap([onTap, id = status.safeString("status_id")] { onTap(id); });
    }
    block->rtlChilds();
}

void AccountMenu::addButton(const QString& title, const Action& action) {
    const Ref<View> block = addBlock(rowHeight);
    block->addLabel(block->bounds(), "15,#accent,center", title);
    block->onTap(action);
}

Ref<View> AccountMenu::addBlock(double blockHeight) {
    const auto block = addSubview(make<View>(QRectF(0, height(), width(), blockHeight)));
    block->setBackground(Qt::white);
    block->addLineDown();
    setHeight(block->bottom());
    return block;
}
