/*
 * Lets the customer change the quantity of a cart line by steps or by typing. Both ways check the
 * limits of the row and then hand the new number to the line, which owns the quantity; the label
 * is not changed by the tap but by the next `updateCellModel`. That call must come before any tap,
 * since the handlers read the line. Typing goes through a small sheet that returns raw text, which
 * is turned into a number here.
 */
#include "cart/line/cart_count_changer.h"

#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "cart/cart_look.h"
#include "cart/line/cart_count_popup_view_controller.h"
#include "cart/line/cart_line.h"
#include "platform/core/saturated.h"
#include "toolkit/overlays/form_sheet.h"
#include "ui/base/alert_utils.h"
#include "ui/style/decoration.h"
#include "ui/style/shop_look.h"
#include "ui/style/shrunk_to_fit.h"
#include "ui/widgets/ui_util.h"

namespace {

constexpr double stepWidth = 30;
constexpr QColor grey(0xd1, 0xd1, 0xd1);

// 0 for anything but digits, of whatever script.
int wholeNumberIn(const QString& text) {
    constexpr qint64 largest = 999'999'999;
    qint64 number = 0;
    for (const QChar digit : text.trimmed()) {
        if (!digit.isDigit()) return 0;
        // The cap is applied at each digit, so the product stays below ten thousand million, which
        // fits 64 bits, and the result fits an int. "12" gives 12, while "1.5", "-3" and an empty
        // text give 0.
        number = std::min(largest, number * 10 + digit.digitValue());
    }
    return int(number);
}

bool isAllowedElseAlert(const CartLine& line, int quantity) {
    if (line.row().allows(quantity)) return true;
    AlertUtils::alert(line.row().limitTip());
    return false;
}

void onNewCountValueInputed(CartLine& line, const QString& text) {
    const int quantity = wholeNumberIn(text);
    // The order matters: text that is no number and an unchanged quantity end quietly, so the
    // alert about the limit appears just for a real change that the row does not allow.
    if (quantity > 0 && quantity != line.quantity() && isAllowedElseAlert(line, quantity)) line.setQuantity(quantity);
}

}  // namespace

CartCountChanger::CartCountChanger() : View({0, 0, 98, stepperHeight}) {
    setBackground(Qt::white);
    border(Decoration::hairline(), grey, 4);

    minus_ = addStep(0, "-", "CartMinus");
    minus_->addVLine(stepWidth - 1, grey);
    minus_->onTap(this, &CartCountChanger::tapMinus);

    plus_ = addStep(width() - stepWidth, "+", "CartPlus");
    plus_->addVLine(0, grey);
    plus_->onTap(this, &CartCountChanger::tapPlus);

    middle_ = addSubview(make<View>(QRectF(stepWidth, 0, width() - 2 * stepWidth, height())));
    middle_->onTap(this, &CartCountChanger::tapCountInputer);
    count_ = middle_->addLabel(middle_->bounds(), "14,#000000,center", "1");
    count_->setIdentifier("CartCount");
}

Ref<Label> CartCountChanger::addStep(double x, const QString& sign, const char* identifier) {
    const auto step = addLabel({x, 0, stepWidth, height()}, "20,#d1d1d1,center", sign);
    step->setIdentifier(identifier);
    return step;
}

void CartCountChanger::updateCellModel(const Ref<CartLine>& line) {
    line_ = line;
    const int quantity = line->quantity();
    count_->setText(QString::number(quantity));
    // Measured from 14 each time, so that going from a long number back to a short one restores
    // the full size.
    count_->setFont(shrunkToFit(Font(14), count_->text(), count_->width()));
    updateUIState();
}

// The colours are a hint and do not block a tap. A grey plus still answers, with the tip about the
// limit.
void CartCountChanger::updateUIState() {
    minus_->setColor(isMinusable() ? CartLook::lit : grey);
    plus_->setColor(line_->quantity() < line_->row().limitQty() ? CartLook::lit : grey);
    CartLook::showWaiting(*middle_, isWaiting());
}

void CartCountChanger::tapMinus() {
    CartLook::log("Amount_Down");
    if (!isMinusable() || isWaiting()) return;
    UIUtil::aniBgColor(minus_, ShopLook::page);
    line_->setQuantity(line_->quantity() - 1);
}

bool CartCountChanger::isMinusable() const {
    // One is the least a step can reach. Taking the line out of the cart is left to its remove
    // button.
    return line_->quantity() > 1;
}

void CartCountChanger::tapPlus() {
    CartLook::log("Amount_Up");
    // The saturated sum keeps the largest int from wrapping round to a negative quantity, which
    // could slip under the upper limit.
    const int more = saturatedSum(line_->quantity(), 1);
    // The limit is checked ahead of the waiting, so its tip appears even while an earlier change
    // is unanswered.
    if (!isAllowedElseAlert(*line_, more) || isWaiting()) return;
    UIUtil::aniBgColor(plus_, ShopLook::page);
    line_->setQuantity(more);
}

// By the time the pop-up closes, the stepper may stand for another line.
void CartCountChanger::tapCountInputer() {
    CartLook::log("Amount_Popup");
    const auto popup = make<CartCountPopupViewController>(
        line_->quantity(), [line = line_](const QString& text) { onNewCountValueInputed(*line, text); });

    const auto sheet = make<FormSheet>(popup, CartCountPopupViewController::getCalSize());
    sheet->setClosesOnBackgroundTap(true);
    sheet->setEntrance(FormSheet::Entrance::None);
    sheet->setCornerRadius(4);
    // Runs for a tap on the background as well as for OK, so the flag for an open pop-up is
    // cleared either way. `tapOK` marks itself before it closes the sheet, so the log can tell the
    // two apart.
    sheet->onWillDismiss = {popup, [popup = popup.get()] {
                                IContext::getCtx()->envs->isHasPop = false;
                                CartLook::log(popup->isTapedOK() ? "Amount_Popup_OK" : "Amount_Popup_Cancel");
                            }};
    IContext::getCtx()->envs->isHasPop = true;
    sheet->open(false);
}

bool CartCountChanger::isWaiting() const {
    return line_->isBusy(CartLine::Work::Counting);
}
