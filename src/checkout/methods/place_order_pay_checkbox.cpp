/*
 * Draws a payment choice as a filled or empty circle and reports its value when a tap selects it.
 */
#include "checkout/methods/place_order_pay_checkbox.h"

#include "app/core/i_context.h"
#include "ui/style/decoration.h"

PlaceOrderPayCheckbox::PlaceOrderPayCheckbox(QRectF frame, const QString& selectValue)
    : View(frame), selectValue(selectValue) {
    box_ = addSubview(make<View>(QRectF(0, 0, 20, 20)));
    box_->alignCenter();
    // Half of 20 turns the square into a circle.
    box_->setCornerRadius(box_->width() / 2);
    check_ = Decoration::addGlyph(*box_, box_->bounds(), Glyph::check, 12, Qt::white);
    check_->setAlignment(Alignment::Center);
    setOn(false);
    onTap(this, &PlaceOrderPayCheckbox::setOnThenFireCallback);
}

void PlaceOrderPayCheckbox::setOn(bool on) {
    isOn_ = on;
    box_->setBackground(on ? QColor(0xff, 0x72, 0x00) : Qt::white);
    box_->setBorder(on ? 0 : 1, {0xb5, 0xb5, 0xb5});
    check_->setAlpha(on ? 1 : 0);
}

// A box that is on ignores taps. Otherwise the state changes before onChange runs, so a listener
// reads the new one.
void PlaceOrderPayCheckbox::setOnThenFireCallback() {
    if (isOn_) return;
    setOn(true);
    IContext::debugLog(format("checkbox selected:%@", selectValue));
    onChange(selectValue);
}
