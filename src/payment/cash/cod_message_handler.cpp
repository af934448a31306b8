/*
 * Draws the sheet on which a phone number is checked by a code, and tells its caller once how it
 * ended. The constructor lays out every row from the order's record, and showWin and closeWin then
 * move the finished sheet in and out, so one sheet can serve several openings. Both requests check
 * the phone first and write their failures into one error line, which also sets the sheet's
 * height. When the answer to a code is lost, the checkout record is loaded to see whether the
 * phone counts as verified. Closing uses up the callback, so it has to be set anew before each
 * showWin.
 */
#include "payment/cash/cod_message_handler.h"

#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/net/shop_change.h"
#include "app/util/text_util.h"
#include "cart/cart_requests.h"
#include "checkout/page/place_order_record.h"
#include "payment/cash/cod_send_button.h"
#include "platform/core/random.h"
#include "toolkit/controls/keypad.h"
#include "toolkit/motion/animation.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/touch/recognizer.h"
#include "ui/base/alert_utils.h"
#include "ui/base/kq_ui_handler.h"
#include "ui/style/decoration.h"
#include "ui/widgets/entry_field.h"
#include "ui/widgets/fix_ui_text_field.h"

namespace {

constexpr double margin = 15;
constexpr double rowHeight = 25;
constexpr auto lineColor = "#C8C7CC";

Ref<View> addBox(View& parent, double y, double width) {
    const auto box = parent.addSubview(make<View>(QRectF(margin, y, width, rowHeight)));
    box->setCss("#ffffff,{#CFCFCF:0.6}");
    return box;
}

// The placeholder comes as a language key and is looked up here, so callers must not pass a
// translated text.
Ref<TextField> addField(View& box, double x, double width, const QString& placeholderKey) {
    const auto field = box.addSubview(make<FixUITextField>(QRectF(x, 0, width, rowHeight)));
    setUpEntryField(*field, Font(14), KQLanguage::get(placeholderKey));
    field->setAlignment(Alignment::Left);
    field->onReturn = [](TextInput& input) { input.blur(); };
    const auto keypad = make<Keypad>();
    keypad->setFunctionTitle(KQLanguage::get("DONE"));
    field->setInputView(keypad);
    return field;
}

}  // namespace

// The order of the calls matters: each row is placed below the one before, and the error line
// hangs under the code box. The closing removeErrorMessage does more than clear: the sheet and the
// y of its button bar are 0 until it has run.
CodMessageHandler::CodMessageHandler(const PlaceOrderRecord& record) {
    maskView_ = addSubview(make<View>());
    maskView_->setBackground(QColor::fromRgbF(0, 0, 0, 0.7f));
    maskView_->setAlpha(0);
    messageView_ = addSubview(make<View>(QRectF(30, 0, Decoration::screenWidth() - 60, 0)));
    messageView_->setBackground(QColor(0xea, 0xea, 0xea, 252));
    messageView_->setCornerRadius(10);
    messageView_->setClips(true);

    // The explanation is as high as its text needs, so the rows start from its bottom: at 90 the
    // phone row comes at 110 and the code box at 150.
    const double phoneY = drawTexts() + 20;
    drawPhoneRow(phoneY, record);
    drawCodeBox(phoneY + 40);
    drawBottomBar();
    errorLabel_ =
        messageView_->addLabel({margin, codCodeView_->bottom() + 10, codCodeView_->width(), 0}, "12,#D50000,line0");
    messageView_->rtlChilds();
    removeErrorMessage();
}

// The sheet is marked open before the layout is forced, because layoutSubviews leaves a closed one
// where it is. The drop is then computed from the place that this layout has found.
void CodMessageHandler::showWin(const Ref<View>& host) {
    isOpen_ = true;
    host->endEditing();
    cover(host);
    setZPosition(std::numeric_limits<float>::max());
    setHidden(false);
    // closeWin has left the sheet tilted and deaf to touches, so both are undone for another
    // opening.
    messageView_->setUserInteraction(true);
    messageView_->setTransform({});
    setNeedsLayout();
    layoutIfNeeded();

    // These are positions of the centre. With a rest of 300 and a height of 200 it comes from 100
    // down to 320 in 0.2 seconds, springs back to 290 in 0.1 and settles at 300 in another 0.1.
    const double rest = messageView_->centerY();
    Keyframes drop = Keyframes::y({rest - messageView_->height(), rest + 20, rest - 10, rest}, 0.4);
    drop.times = {0, 0.5, 0.75, 1};
    drop.curves = {Curve::EaseOut, Curve::Linear, Curve::EaseOut};
    keyframes(messageView_, "dropdown", drop);
    animate(0.4, [this] { maskView_->setAlpha(1); });
}

// In the middle, unless the keypad would cover its buttons there.
void CodMessageHandler::layoutSubviews() {
    maskView_->setFrame(bounds());
    // A closing sheet is on its way down, and a layout now would pull it back.
    if (!isOpen_) return;
    const QRectF room = uncoveredBounds();
    const double height = messageView_->height();
    // In 800 with a sheet of 300, the middle would be 250; if the keypad leaves only 0 to 500, the
    // limit of 200 wins. The outer max comes last, so a sheet higher than the room keeps its top
    // in view and runs over at the bottom.
    messageView_->setY(std::max(room.top(), std::min((this->height() - height) / 2, room.bottom() - height)));
}

double CodMessageHandler::drawTexts() {
    const double width = messageView_->width();
    messageView_->addLabel({0, 20, width, 21}, "b17,#212121,center", KQLanguage::get("LABEL.COD.VERIFY.PHONE"));
    return messageView_
        ->addLabel({margin, 50, width - 2 * margin, 0}, "13,#939393,line0,fitHeight",
                   KQLanguage::get("LABEL.COD.EXPLAIN.MESSAGE"))
        ->bottom();
}

// The box is 100 narrower than the sheet: 15 of margin on each side, a gap of 10 and the send
// button's 60. The dialling code takes the width of its text, and the line and the field start
// from its right edge.
void CodMessageHandler::drawPhoneRow(double y, const PlaceOrderRecord& record) {
    const Json address = record.address();
    const auto box = addBox(*messageView_, y, messageView_->width() - 100);
    const auto dialCode =
        box->addLabel({5, 0, 0, rowHeight}, "13,#8C8C8C,fitWidth", u'+' + address.safeString("nation_code"));
    box->addLine(dialCode->right() + 3, 0, Decoration::hairline(), rowHeight, lineColor);
    phoneField_ = addField(*box, dialCode->right() + 10, box->width() - dialCode->right() - 10, "PHONE");
    phoneField_->setIdentifier("CodPhone");
    const QString telephone = address.safeString("address_telephone");
    // The address's own telephone goes first; the record's number only fills in when that is
    // empty.
    phoneField_->setText(TextUtil::isEmpty(telephone) ? record.json.safeString("phone_number") : telephone);
    box->rtlChilds();

    countDownLb_ = messageView_->addSubview(make<CodSendButton>(QRectF(box->right() + 10, y, 60, rowHeight),
                                                                Action(this, &CodMessageHandler::codSendMessage)));
}

void CodMessageHandler::drawCodeBox(double y) {
    codCodeView_ = addBox(*messageView_, y, messageView_->width() - 2 * margin);
    codeField_ = addField(*codCodeView_, 5, codCodeView_->width() - 10, "LABEL.COD.VERTICATION.CODE");
    codeField_->setIdentifier("CodCode");
    codCodeView_->rtlChilds();
}

// The bar is made at y 0 and gets its place from drawErrorMessage.
void CodMessageHandler::drawBottomBar() {
    constexpr double height = 45;
    const double half = messageView_->width() / 2;
    bottomView_ = messageView_->addSubview(make<View>(QRectF(0, 0, 2 * half, height)));
    bottomView_->addLine(0, 0, 2 * half, Decoration::hairline(), lineColor);
    bottomView_->addLine(half, 0, Decoration::hairline(), height, lineColor);
    const auto cancel = bottomView_->addLabel({0, 0, half, height}, "13,#accent,center", KQLanguage::get("CANCEL"));
    cancel->setIdentifier("CodCancel");
    cancel->onTap(this, [this] { closeWin(false); });
    const auto confirm =
        bottomView_->addLabel({half, 0, half, height}, "13,#accent,center", KQLanguage::get("CONFIRM"));
    confirm->setIdentifier("CodConfirm");
    confirm->onTap(this, &CodMessageHandler::confirmCode);
    bottomView_->rtlChilds();
}

// With the code box ending at 175 and no text, the bar goes to 195 and the sheet is 240 high. An
// error 15 high runs from 185 to 200, which moves the bar to 220 and makes the sheet 265. The
// layout asked for at the end centres the new height.
void CodMessageHandler::drawErrorMessage(const QString& text) {
    errorLabel_->setText(text);
    errorLabel_->setHeight(errorLabel_->sizeThatFits(errorLabel_->size()).height());
    bottomView_->setY((text.isEmpty() ? codCodeView_->bottom() : errorLabel_->bottom()) + 20);
    messageView_->setHeight(bottomView_->bottom());
    setNeedsLayout();
}

// Only the length counts, not which characters they are: 9 and 10 pass, 8 and 11 do not. It shows
// the reason itself, so callers just return.
bool CodMessageHandler::checkPhone() {
    const QString phone = phoneField_->text();
    const bool isEmpty = TextUtil::isEmpty(phone);
    if (!isEmpty && (phone.size() == 9 || phone.size() == 10)) return true;
    drawErrorMessage(KQLanguage::get(isEmpty ? "LABEL.COD.MESSAGE.EMPTY.PHONE" : "LABEL.COD.MESSAGE.PHONE.LENGTH"));
    return false;
}

void CodMessageHandler::codSendMessage() {
    if (!checkPhone()) return;
    // The wait begins with the request and not with its answer, so it also runs on after a refusal
    // or a lost answer.
    countDownLb_->startCountdown();
    removeErrorMessage();
    KQCloud::change("/index.php?com=shopcart&t=phoneVerifyCodeSend", {{"telephone", phoneField_->text()}},
                    {.done = [](const Json& reply) { AlertUtils::ok(reply.msg()); },
                     .refused = {this, &CodMessageHandler::showRefusal},
                     .unknown = {this, [this] { drawErrorMessage(KQLanguage::get("MSG.ANSWER.LOST")); }}});
}

void CodMessageHandler::showRefusal(const Json& refusal) {
    drawErrorMessage(refusal.errorMsg());
}

void CodMessageHandler::removeErrorMessage() {
    drawErrorMessage("");
}

void CodMessageHandler::confirmCode(Recognizer& tap) {
    popAniClickDown(tap.view());
    // While a code or the look-up after it is still waiting for an answer, another tap sends
    // nothing.
    if (isWaiting() || !checkPhone()) return;
    if (TextUtil::isEmpty(codeField_->text()))
        return drawErrorMessage(KQLanguage::get("LABEL.COD.EMPTY.VERIFICATION.CODE"));
    removeErrorMessage();
    KQCloud::change("/index.php?com=shopcart&t=phoneVerifyCodeSubmit",
                    {{"code", codeField_->text()}, {"telephone", phoneField_->text()}},
                    {.done = {this, [this] { closeWin(true); }},
                     .refused = {this,
                                 [this](const Json& refusal) {
                                     // After a lost answer a refusal may only mean that the code
                                     // has been used, so the record decides before she is shown
                                     // the refusal.
                                     mayBeVerified_ ? lookWhetherVerified(refusal) : showRefusal(refusal);
                                 }},
                     .unknown = {this, [this] { lookWhetherVerified(KQCloud::errorHttpJson()); }},
                     .always = [hud = showWait()] { hud->hide(); }});
}

bool CodMessageHandler::isWaiting() const {
    // The reference is weak, so a spinner that no longer exists counts as no wait.
    return wait_ && wait_->isShown();
}

// The buttons stay free: she can still cancel.
Ref<ProgressOverlay> CodMessageHandler::showWait() {
    const Ref<ProgressOverlay> wait = KQUIHandler::showHUD(messageView_);
    // Only the latest spinner is watched here; whoever called showWait has to hide the one it was
    // given.
    wait_ = wait;
    messageView_->bringToFront(bottomView_);
    return wait;
}

// A code serves once: one whose answer she has missed is refused from then on.
void CodMessageHandler::lookWhetherVerified(const Json& failure) {
    // Only a good reply settles this. If the look-up fails too, it stays set, and the next refusal
    // is looked up again.
    mayBeVerified_ = true;
    KQCloud::get(CartRequests::checkoutPath, {this, [this, failure, hud = showWait()](const Json& reply) {
                                                  hud->hide();
                                                  const PlaceOrderRecord order{reply.result()};
                                                  const bool isVerified = order.isCodPhoneVerified();
                                                  if (reply.isOK()) mayBeVerified_ = isVerified;
                                                  // A verified phone closes the sheet as confirmed.
                                                  // Otherwise she sees the failure that led here, or
                                                  // the look-up's own if that has failed as well.
                                                  isVerified ? closeWin(true)
                                                             : showRefusal(reply.isOK() ? failure : reply);
                                              }});
}

void CodMessageHandler::closeWin(bool isConfirmed) {
    // Only the first close counts: an answer that arrives after she has cancelled finds the sheet
    // closed and cannot report a second outcome.
    if (!std::exchange(isOpen_, false)) return;
    // If she cancels during a wait, the code may still be accepted unseen, so a refusal at the
    // next opening has to be looked into.
    mayBeVerified_ |= isWaiting();
    endEditing();
    messageView_->setUserInteraction(false);
    animate(0.3, [this] { maskView_->setAlpha(0); });
    const auto fall = [this] {
        // It falls by its own height and tilts at random: a draw of 0 turns it by -0.5, one of 50
        // not at all.
        messageView_->setY(messageView_->bottom());
        messageView_->setTransform(Transform::turned((Random::below(100) - 50.0) / 100));
    };
    animate({.seconds = 0.3, .curve = Curve::EaseIn}, fall, {this, [this] {
                                                                 // It may have been opened again during the 0.3
                                                                 // seconds, and must then stay visible.
                                                                 if (!isOpen_) setHidden(true);
                                                                 IContext::getCtx()->envs->isHasPop = false;
                                                             }});
    // The member is emptied before the call, so a block set from inside it is kept. The caller
    // hears at once, while the sheet is still falling.
    std::exchange(successStateBlock_, {})(isConfirmed);
}
