#include "ui/widgets/row_view.h"

#include "toolkit/view/layer.h"
#include "ui/style/decoration.h"

RowView::RowView(QRectF frame) : View(frame) {
    setNeedsLayout();
}

void RowView::layoutSubviews() {
    // Made only now, so that they lie above the children that the tile was given.
    if (!bottomLine_) {
        bottomLine_ = addHairline();
        rightLine_ = addHairline();
    }
    bottomLine_->setFrame({0, height() - 0.5, width(), Decoration::hairline()});
    rightLine_->setFrame({width() - 1, 0, 0.5, height()});
}

Ref<Layer> RowView::addHairline() {
    const auto line = addLayer(make<Layer>());
    line->setBackground({0xe8, 0xe8, 0xe8});
    return line;
}
