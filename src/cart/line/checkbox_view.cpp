/*
 * Draws a round tick and flips it on a tap. Both setOn and the tap path end in the same drawing
 * code, but a tap alone calls onChange.
 */
#include "cart/line/checkbox_view.h"

#include "cart/cart_look.h"
#include "ui/style/decoration.h"

CheckboxView::CheckboxView(QRectF frame) : View(frame) {
    circle_ = addSubview(make<View>(QRectF(0, 0, 20, 20)));
    circle_->setCornerRadius(10);
    mark_ = Decoration::addGlyph(*circle_, circle_->bounds(), Glyph::check, 12, Qt::white);
    mark_->setAlignment(Alignment::Center);
    setOn(false);
    onTap(this, &CheckboxView::setOnThenFireCallback);
}

void CheckboxView::setOn(bool on) {
    selected_ = on;
    circle_->setBackground(on ? CartLook::orange : Qt::white);
    circle_->setBorder(on ? 0 : 1, {0xb5, 0xb5, 0xb5});
    mark_->setAlpha(on ? 1 : 0);
}

void CheckboxView::setOnThenFireCallback() {
    if (isDisabled_) return;
    // The state changes before onChange runs, so a listener that asks isOn() gets the new value.
    setOn(!selected_);
    onChange(selected_);
}

void CheckboxView::layoutSubviews() {
    // The constructor puts the circle in the corner; this centres it for the current size.
    circle_->setCenter(bounds().center());
}
