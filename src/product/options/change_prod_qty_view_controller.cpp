/*
 * Shows a stepper above a Cancel and an OK button. Cancel closes the sheet and reports nothing; OK
 * checks the quantity, closes the sheet and then passes the number to onQtyChange.
 */
#include "product/options/change_prod_qty_view_controller.h"

#include "app/core/kq_language.h"
#include "toolkit/controls/stepper.h"
#include "toolkit/overlays/form_sheet.h"
#include "toolkit/text/label.h"
#include "toolkit/text/text_field.h"
#include "ui/base/alert_utils.h"
#include "ui/widgets/ui_util.h"

void ChangeProdQtyViewController::viewDidLoad() {
    view()->setBackground(Qt::white);
    const auto box = view()->addSubview(make<View>(QRectF(0, 0, 300, 130)));
    qtyStepper_ = box->addSubview(make<Stepper>(QRectF(75, 20, 150, 30)));
    // The limits come before the value, so that defNum_ is set against 1 to 999 and not against
    // the stepper's defaults.
    qtyStepper_->setMinimum(1);
    qtyStepper_->setMaximum(999);
    qtyStepper_->setValue(defNum_);
    qtyStepper_->setEditable(true);

    box->addLine(80);
    UIUtil::addVLine(box, {150, 80}, 50);
    box->addLabel({0, 80, 150, 50}, "16,black,center", KQLanguage::get("CANCEL"))
        ->onTap(this, &ChangeProdQtyViewController::tapCancel);
    box->addLabel({150, 80, 150, 50}, "16,black,center", KQLanguage::get("OK"))
        ->onTap(this, &ChangeProdQtyViewController::tapSure);
    box->rtlChilds();
}

void ChangeProdQtyViewController::tapCancel() {
    FormSheet::closeSheetOf(this);
}

void ChangeProdQtyViewController::tapSure() {
    // The stepper holds a typed 0 at its minimum; only the field still shows it.
    const int quantity = int(qtyStepper_->value());
    // An empty field or one without a number reads as 0 here, so it is refused too and the sheet
    // stays open.
    if (quantity < 1 || qtyStepper_->field()->text().toInt() < 1) {
        AlertUtils::error(KQLanguage::get("QTY.LEAST.ONE"));
        return;
    }
    // The callback and the number are captured instead of this, because they are used once the
    // sheet has closed.
    FormSheet::closeSheetOf(this, true, [tell = onQtyChange, quantity] { tell(quantity); });
}
