/*
 * Lays out a plain row and shows its selection. Picture and label go into the content view, while
 * shade, separator and check mark are layers of the cell itself, stacked above it. These optional
 * parts are made when first needed, so a null reference means that the part is not shown.
 * setFrame() places the layers at once; layoutSubviews() places picture and label, whose room
 * depends on each other and on the check mark.
 */
#include "toolkit/lists/cell.h"

#include "platform/device/device.h"
#include "toolkit/motion/animation.h"
#include "toolkit/pictures/image_view.h"
#include "toolkit/text/label.h"
#include "toolkit/view/layer.h"
#include "toolkit/view/reading_direction.h"

namespace {

constexpr double margin = 15;
constexpr QSizeF checkSize(16, 12);

class CheckMark : public Layer {
protected:
    void draw(QPainter& painter) override {
        painter.setRenderHint(QPainter::Antialiasing);
        painter.setPen(QPen(QColor(0xff, 0x66, 0x00), 2, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
        painter.drawPolyline(QPolygonF({{1.5, 6.5}, {5.5, 10.5}, {14.5, 1.5}}));
    }
};

// Above whatever the screen puts into the cell, now or later.
Ref<Layer> addOnTop(View& cell, const Ref<Layer>& layer) {
    layer->setZPosition(std::numeric_limits<double>::max());
    return cell.addLayer(layer);
}

void remove(Ref<Layer>& layer) {
    // The reference is emptied before the layer is taken out, so checked() and the layout already
    // count it as gone.
    if (layer) std::exchange(layer, nullptr)->removeFromSuperview();
}

}  // namespace

Cell::Cell(QRectF frame) : View(frame) {
    content_ = addSubview(make<View>(bounds()));
    setKeepsPicture(true);
}

void Cell::setFrame(QRectF frame) {
    View::setFrame(frame);
    content_->setFrame(bounds());
    if (shade_) shade_->setFrame(bounds());
    if (separator_) separator_->setFrame(separatorFrame());
    if (checkMark_) checkMark_->setFrame(checkMarkFrame());
}

void Cell::setSelected(bool selected, bool animated) {
    selected_ = selected;
    showSelection(animated);
}

void Cell::setHighlighted(bool highlighted) {
    highlighted_ = highlighted;
    showSelection(false);
}

void Cell::setSelectionStyle(SelectionStyle style) {
    selectionStyle_ = style;
    showSelection(false);
}

void Cell::showSelection(bool animated) {
    const double alpha = selectionStyle_ == SelectionStyle::Gray && (selected_ || highlighted_) ? 1 : 0;
    // A shade that was never made counts as alpha 0, so a cell that is never marked gets no layer.
    // A highlighted cell that becomes selected stays at 1 and ends here, without a second fade.
    if (alpha == (shade_ ? shade_->alpha() : 0)) return;
    if (!shade_) {
        shade_ = addOnTop(*this, make<Layer>(bounds()));
        shade_->setBackground(QColor(0, 0, 0, 20));
    }
    if (!animated) return shade_->setAlpha(alpha);
    animate(0.3, [&] { shade_->setAlpha(alpha); });
}

Ref<Label> Cell::textLabel() {
    if (!textLabel_) {
        textLabel_ = content_->addSubview(make<Label>());
        textLabel_->setFont(Font(16));
    }
    // The caller can change the label through the reference, so each call asks for a layout, not
    // just the one that makes it.
    setNeedsLayout();
    return textLabel_;
}

Ref<ImageView> Cell::imageView() {
    if (!imageView_) imageView_ = content_->addSubview(make<ImageView>(QRectF(), Image(), ContentMode::Fit));
    setNeedsLayout();
    return imageView_;
}

void Cell::setChecked(bool checked) {
    if (checked == this->checked()) return;
    // The label ends 26 earlier while the mark is there: 16 for the mark and 10 for the gap.
    setNeedsLayout();
    if (!checked) return remove(checkMark_);
    checkMark_ = addOnTop(*this, make<CheckMark>());
    checkMark_->setFrame(checkMarkFrame());
}

void Cell::setSeparator(QColor color) {
    if (!color.isValid()) return remove(separator_);
    if (!separator_) separator_ = addOnTop(*this, make<Layer>(separatorFrame()));
    separator_->setBackground(color);
}

void Cell::layoutSubviews() {
    double start = margin;
    if (imageView_) {
        const QSizeF natural = imageView_->drawnImage() ? imageView_->drawnImage().size() : QSizeF(0, 0);
        // Each side is limited by itself. In a cell 44 high a picture of 60 by 40 gets 44 by 36,
        // begins at y 4 and lets the label start at 15 + 44 + 12 = 71. Without a picture the label
        // starts at 15.
        const QSizeF size = natural.boundedTo({height(), std::max(0.0, height() - 8)});
        imageView_->setFrame(inReadingDirection({{start, (height() - size.height()) / 2}, size}, *this));
        if (!size.isEmpty()) start += size.width() + 12;
    }
    const double end = width() - margin - (checkMark_ ? checkSize.width() + 10 : 0);
    if (textLabel_) textLabel_->setFrame(inReadingDirection({start, 0, end - start, height()}, *this));
}

QRectF Cell::separatorFrame() const {
    const double hairline = Device::current().hairline();
    // The line leaves the margin free at the start only: in a cell 320 wide it begins at 15 and is
    // 305 long.
    return inReadingDirection({margin, height() - hairline, width() - margin, hairline}, *this);
}

QRectF Cell::checkMarkFrame() const {
    return inReadingDirection({{width() - margin - checkSize.width(), (height() - checkSize.height()) / 2}, checkSize},
                              *this);
}
