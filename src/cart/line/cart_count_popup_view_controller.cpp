/*
 * Shows a field with the present quantity and an OK button, and hands back what was typed. The
 * return key and the button lead to the same `tapOK`, which closes the sheet first and passes on
 * the text afterwards. The text is not checked here, so the receiver must cope with an empty or
 * odd entry.
 */
#include "cart/line/cart_count_popup_view_controller.h"

#include "app/core/kq_language.h"
#include "toolkit/controls/floating_field.h"
#include "toolkit/overlays/form_sheet.h"

void CartCountPopupViewController::viewDidLoad() {
    view()->setBackground(Qt::white);
    const auto panel = view()->addSubview(make<View>(QRectF(10, 10, 180, 100)));

    field_ = panel->addSubview(make<FloatingField>(QRectF(10, 0, panel->width() - 20, 43)));
    field_->setIdentifier("CartCountField");
    field_->setFont(Font(20));
    field_->setAlignment(Alignment::Center);
    field_->capitals = Capitals::None;
    field_->returnKey = ReturnKey::Done;
    field_->keyboardKind = KeyboardKind::Decimal;
    field_->setPlaceholder(KQLanguage::get("ENTER.QUANTIFY"));
    field_->setText(QString::number(defaultCount_));
    field_->onReturn = {this, &CartCountPopupViewController::tapOK};

    panel->addLine(45);
    panel->addLabel({0, 60, panel->width(), 40}, "20,#ffffff,#ff9b4b,4,center", KQLanguage::get("OK"))
        ->onTap(this, &CartCountPopupViewController::tapOK);
}

void CartCountPopupViewController::viewDidAppear(bool animated) {
    KelbViewController::viewDidAppear(animated);
    field_->focus();
}

void CartCountPopupViewController::tapOK() {
    // A second tap, or the return key after the button, would otherwise deliver the text twice.
    if (std::exchange(isTapedOK_, true)) return;
    // The callback and the text are copied, so the delivery does not need this controller to
    // outlive its sheet.
    FormSheet::closeSheetOf(this, true, [onTyped = onTyped_, text = field_->text()] { onTyped(text); });
}
