/*
 * Keeps one filter screen for the life of the window: the first model builds it inside a
 * navigation stack, and later models are handed to that same screen.
 */
#include "catalog/filter/popup_win.h"

#include "catalog/filter/cate_filter_view_controller.h"
#include "toolkit/screens/navigation_controller.h"

PopupWin::PopupWin(QRectF frame) : Window(frame) {
    setIdentifier("FilterWindow");
    setBackground(Qt::white);
}

void PopupWin::cateFilterSource(const Ref<CateNewestModel>& model) {
    if (filterScreen_) return filterScreen_->reloadSourceModel(model);
    filterScreen_ = make<CateFilterViewController>(model);
    const auto stack = make<NavigationController>(filterScreen_);
    stack->setFullScreenBack(false);
    setRoot(stack);
}
