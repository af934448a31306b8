#pragma once

#include "toolkit/controls/keyboard_scroll_view.h"

// Scrolls views that are stacked from top to bottom.
class KelbLinearScroller : public KeyboardScrollView {
public:
    explicit KelbLinearScroller(QRectF frame);

    QList<Ref<View>> linearChilds() const { return container_->subviews(); }
    // Fits the view's height to its own children and puts it under the last.
    void addLinearSubview(const Ref<View>& view);
    void updateContainerSize();
    // The content size stays.
    void clearContainer() { container_->removeAllSubviews(); }

private:
    Ref<View> container_;
};
