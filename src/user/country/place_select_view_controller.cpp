#include "user/country/place_select_view_controller.h"

#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "toolkit/screens/navigation_controller.h"

namespace {

constexpr auto cellId = "Cell";

}  // namespace

void PlaceSelectViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    table = view()->addSubview(make<TableView>(QRectF(0, 64, ctx->envs->screenWidth, ctx->envs->screenHeightNoNavBar)));
    table->setRowHeight(50);
    table->registerCell<Cell>(cellId);
    table->setDelegate(this);
}

Ref<Cell> PlaceSelectViewController::rowCell(TableView& table, IndexPath path) {
    const Ref<Cell> cell = table.dequeue(cellId, path);
    fillCell(*cell, path.row);
    return cell;
}

bool PlaceSelectViewController::willSelectRow(TableView& table, IndexPath path) {
    if (table.selectedRow() != path) return true;
    table.deselect(path, true);
    return false;
}

void PlaceSelectViewController::didSelectRow(TableView& table, IndexPath path) {
    announce(path.row);
    if (const auto stack = navigationController()) stack->pop(true);
}
