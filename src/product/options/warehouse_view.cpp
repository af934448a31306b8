/*
 * Lays out a button for each warehouse in wrapping lines and reports taps through onChange.
 * setWarehouses() fills buttons_, and setCurrentUse() goes through it to mark one code and unmark
 * the others. A tap marks its button before the caller hears of it.
 */
#include "product/options/warehouse_view.h"

#include "app/core/kq_language.h"
#include "product/options/option_look.h"
#include "toolkit/text/label.h"

WarehouseView::WarehouseView(QRectF frame) : View(frame) {}

void WarehouseView::setWarehouses(const Json& warehouses) {
    QPointF next;
    for (const Json& warehouse : warehouses) {
        const QString code = warehouse["warehouse"].toText();
        // Only the caption changes; the tap and the identifier keep the record's own code.
        const QString name = code == "UK" ? "EU" : code == "USA" ? "US" : code;
        const Ref<Label> button = addLabel({0, 0, 80, 30}, "14,black,center", name + ' ' + KQLanguage::get("DIRECT"));
        button->autoFontSize(100, 10);
        const double room = width() - next.x();
        // The first button of a line stays there however wide it is. In a width of 300, buttons 90
        // wide stand at 0, 100 and 200, and the fourth goes 40 lower.
        if (next.x() > 0 && (room <= 80 || room < button->width())) next = {0, next.y() + 40};
        button->setOrigin(next);
        next.setX(button->right() + 10);

        button->setIdentifier("Warehouse" + code);
        button->onTap(this, [this, code] { tapHouse(code); });
        OptionLook::markChosen(*button, false);
        buttons_.append({code, button});
    }
}

void WarehouseView::setCurrentUse(const QString& code) {
    for (const auto& [itsCode, button] : std::as_const(buttons_)) OptionLook::markChosen(*button, itsCode == code);
}

void WarehouseView::tapHouse(const QString& code) {
    setCurrentUse(code);
    onChange(code);
}
