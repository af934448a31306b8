/*
 * Feeds the allowed codes and the ticked index to a choice list, whose taps and the back button
 * both end in popping the navigation stack.
 */
#include "catalog/filter/warehouse_controller.h"

#include "app/core/kq_language.h"
#include "catalog/filter/choice_list.h"
#include "catalog/filter/filter_look.h"
#include "toolkit/screens/navigation_controller.h"

void WarehouseController::viewDidLoad() {
    setTitle(KQLanguage::get("WAREHOUSE"));
    setLeftButton(FilterLook::backButton({this, &WarehouseController::tapBack}));
    view()->setBackground(Qt::white);
    const auto rows = view()->addSubview(
        ChoiceList::warehouses(allowWarehouse_, checkIdx_, {FilterLook::width(), FilterLook::rowHeight}));
    rows->onChoose = {this, &WarehouseController::tapWarehouseRow};
}

void WarehouseController::tapWarehouseRow(int index) {
    // The delegate is held weakly and may be gone; the screen still closes then.
    if (delegate_) delegate_->selectedWarehouse(index);
    tapBack();
}

void WarehouseController::tapBack() {
    if (const auto stack = navigationController()) stack->pop();
}
