/*
 * Stacks views in a container that grows with them, and matches the scrollable height to it after
 * each addition.
 */
#include "ui/widgets/kelb_linear_scroller.h"

KelbLinearScroller::KelbLinearScroller(QRectF frame) : KeyboardScrollView(frame) {
    container_ = addSubview(make<View>(QRectF(0, 0, width(), 0)));
}

void KelbLinearScroller::addLinearSubview(const Ref<View>& view) {
    // Read before the view joins the container, so that it can't count itself.
    view->setY(container_->getLastChildPosY());
    view->resizeHightToFitSubviews();
    container_->addSubview(view);
    updateContainerSize();
}

void KelbLinearScroller::updateContainerSize() {
    container_->resizeHightToFitSubviews();
    setContentSize({width(), container_->height()});
}
