/*
 * Builds one row of the card form, with a digit field, a coloured line for the result of its check
 * and an optional complaint below. The owner calls remember before an edit and restore to take it
 * back, text and selection together. Only the complaint changes the row's height, so rows below
 * have to be placed again after showOrHiddenErrorPrompt.
 */
#include "payment/brazil/card_form_row.h"

#include "app/core/kq_language.h"
#include "toolkit/controls/keypad.h"
#include "ui/style/decoration.h"
#include "ui/widgets/ui_util.h"

namespace {

constexpr double plainHeight = 50;
constexpr double heightWithProblem = 75;

}  // namespace

void PasteTextField::paste(const QString& text) {
    // With onPaste set, the field's own text stays as it is and the owner decides what to do with
    // the paste.
    onPaste ? onPaste(text) : FloatingField::paste(text);
}

CardFormRow::CardFormRow(const QString& identifier, const QString& placeholder)
    : View(QRectF(0, 0, Decoration::screenWidth(), plainHeight)) {
    field_ = addSubview(make<PasteTextField>(QRectF(15, 2, width() - 20, 43)));
    field_->setIdentifier(identifier);
    field_->setPlaceholder(placeholder);
    field_->setFont(Font(14));
    field_->setAlignment(Alignment::Left);
    const auto keypad = make<Keypad>();
    keypad->setFunctionTitle(KQLanguage::get("DONE"));
    field_->setInputView(keypad);

    line_ = addSubview(make<View>(QRectF(15, plainHeight - 1, width() - 20, 1)));
    line_->setIdentifier(identifier + "Line");
    changeBottomBorderOnTextField(Check::None);
}

void CardFormRow::setContent(const GroupedDigits& content) {
    // The caret is a position in the new text, so the text has to be there first.
    field_->setText(content.text);
    field_->setSelection({content.caret, 0});
}

void CardFormRow::remember() {
    formerText_ = field_->text();
    formerSelection_ = field_->selection();
}

void CardFormRow::restore() {
    field_->setText(formerText_);
    field_->setSelection(formerSelection_);
}

void CardFormRow::addPicture() {
    // On a width of 375 the field shrinks from 355 to 308 and ends at 323, just where the picture
    // begins. setPicture needs this view, so addPicture has to come first.
    field_->setWidth(width() - 67);
    picture_ = addSubview(make<View>(QRectF(width() - 52, 10, 42, 25)));
}

void CardFormRow::changeBottomBorderOnTextField(Check check) {
    line_->setBackground(check == Check::Valid     ? QColor::fromRgbF(0.112f, 0.62f, 0.114f)
                         : check == Check::Invalid ? QColor::fromRgbF(0.923f, 0, 0.327f)
                                                   : QColor::fromRgbF(0.875f, 0.875f, 0.875f));
}

void CardFormRow::showOrHiddenErrorPrompt(const QString& text) {
    // The old complaint goes in either case, so a new one never lies over it.
    if (problem_) std::exchange(problem_, nullptr)->removeFromSuperview();
    setHeight(text.isEmpty() ? plainHeight : heightWithProblem);
    if (text.isEmpty()) return;
    // The field ends at 45, so the complaint runs from 54 to 71 and fits into the height of 75.
    problem_ = addLabel({field_->x(), field_->bottom() + 9, field_->width(), 17}, "14,#ff0c00", text);
    problem_->setAlignment(Alignment::Left);
    UIUtil::flip(problem_);
}
