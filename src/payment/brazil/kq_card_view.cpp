/*
 * Formats and checks four card inputs as the customer types, and hands them over as one Card when
 * all are in order. Before an edit, shouldChange queues a check, remembers the row and may refuse
 * the text; after it, reformat rewrites the text or restores the remembered one. The queued check
 * colours the border and may move the focus on. problemOf is the one judge for that check, for
 * leaving a field and for getCardSource. brand_, taken anew from the number after each accepted
 * change, sets the limits for both the number and the security code.
 */
#include "payment/brazil/kq_card_view.h"

#include "app/core/i_context.h"
#include "payment/brazil/card_form_row.h"
#include "payment/brazil/validador_cpf_cnpj.h"
#include "platform/device/pasteboard.h"
#include "platform/queues/clock.h"
#include "platform/queues/main_queue.h"
#include "ui/base/alert_utils.h"

namespace {

using Check = CardFormRow::Check;

constexpr int expiryLength = 5;
constexpr int cpfDigits = 11;
// Eleven digits with two dots and a dash make 14 characters.
constexpr int cpfLength = 14;
constexpr int developerLevel = 10;

}  // namespace

KQCardView::KQCardView(QRectF frame) : View(frame) {
    addRow(Number, "CardNumber", "Nº do Cartão");
    addRow(Expiry, "CardExpiry", "Data de Validade");
    addRow(Code, "CardCode", "CVV");
    addRow(Cpf, "CardCpf", "CPF");
    rows_[Number]->addPicture();
    rows_[Number]->field()->onPaste = {this, &KQCardView::departCopyIncident};
    rows_[Expiry]->field()->setClearButton(TextField::ClearButton::WhileEditing);
    rows_[Code]->addPicture();
}

std::optional<KQCardView::Card> KQCardView::getCardSource() {
    for (const Input input : {Number, Expiry, Code, Cpf}) {
        const QString problem = problemOf(input);
        if (problem.isEmpty()) continue;
        AlertUtils::error(problem);
        rows_[input]->field()->focus();
        return {};
    }
    return Card{rows_[Number]->removeFormat(), CardExpiry::of(rows_[Expiry]->field()->text()),
                rows_[Code]->removeFormat(), rows_[Cpf]->field()->text(), isPasted_};
}

void KQCardView::clearSecurityCode() {
    rows_[Code]->field()->setText("");
    rows_[Code]->changeBottomBorderOnTextField(Check::None);
    // Emptying the code does not count as leaving a field, so the listener is told here that the
    // form is no longer complete.
    onChecked(false);
}

void KQCardView::addRow(Input input, const QString& identifier, const QString& placeholder) {
    const auto row = rows_[input] = addSubview(make<CardFormRow>(identifier, placeholder));
    row->setY(int(input) * row->height());
    const auto field = row->field();
    field->shouldChange = {
        this, [this, input](TextRange range, const QString& text) { return shouldChange(input, range, text); }};
    field->onChange = {this, [this, input] { reformat(input); }};
    field->onReturn = {this, [this, input] { navigateByTabbingTextFields(input); }};
    field->onEnd = {this, [this, input] { textFieldDidEndEditing(input); }};
}

bool KQCardView::shouldChange(Input input, TextRange range, const QString& text) {
    checkSoon(input);
    // This has to run while the row still holds the old text, which is what restore goes back to
    // in reformat.
    rows_[input]->remember();
    // The length after the edit: with 5 characters, 2 of them replaced by 1, it is 4.
    const qsizetype length = rows_[input]->field()->text().size() + text.size() - range.length;
    if (input == Expiry) return length <= expiryLength;
    if (input == Cpf) return length <= cpfLength;
    // Deleting is allowed also from a code that the last brand has left too long.
    if (input == Code) return text.isEmpty() || (length <= brand_.codeLength && GroupedDigits::digitsOf(text) == text);
    // The number is let through, since its limit counts digits and reformat applies it once the
    // text is in.
    return true;
}

void KQCardView::reformat(Input input) {
    CardFormRow& row = *rows_[input];
    // A number that a new brand has left too long can still be shortened.
    if (input == Number) reformatCardNumber(std::max(brand_.longest, int(row.formerDigits().size())));
    if (input == Expiry) row.setContent(row.content().asExpiry());
    // The limit in shouldChange counts characters, so 14 bare digits would pass it. Here more than
    // 11 digits bring the old text back.
    if (input == Cpf) row.removeFormat().size() > cpfDigits ? row.restore() : row.setContent(row.content().asCpf());
}

void KQCardView::reformatCardNumber(int longest) {
    CardFormRow& row = *rows_[Number];
    if (row.removeFormat().size() > longest) return row.restore();
    row.setContent(row.content().asCardNumber());
    followBrand();
}

// An unknown brand changes only the number's picture. As askedCodeLength_ keeps the last known
// length, going from a 3-digit brand over an unknown one to another 3-digit brand leaves the typed
// code alone, while a change from 3 to 4 empties it.
void KQCardView::followBrand() {
    brand_ = CardBrand::of(rows_[Number]->removeFormat());
    rows_[Number]->setPicture(brand_.image);
    if (!brand_.isKnown()) return;

    CardFormRow& code = *rows_[Code];
    const bool isOnFront = brand_.codeLength == 4;
    code.field()->setPlaceholder(isOnFront ? "CID" : "CVV");
    code.setPicture(isOnFront ? "bt_cid_highlighted.png" : "bt_cvv_highlighted.png");
    if (std::exchange(askedCodeLength_, brand_.codeLength) == brand_.codeLength) return;
    code.field()->setText("");
    code.changeBottomBorderOnTextField(Check::None);
}

// A paste replaces the whole number, so its own brand says how long it may be.
void KQCardView::departCopyIncident(const QString& pasted) {
    isPasted_ = true;
    rows_[Number]->remember();
    rows_[Number]->field()->setText(pasted);
    rows_[Number]->field()->setSelection({int(pasted.size()), 0});
    reformatCardNumber(CardBrand::of(rows_[Number]->removeFormat()).longest);
    checkSoon(Number);
}

void KQCardView::CardNumberIsCopy() {
    const QString number = rows_[Number]->removeFormat();
    // The pasteboard is read only for a number of 16 digits or more, and only with a debug level
    // above 10. Copied text of at least 16 characters then counts if its digits, 15 or more, are
    // found in one run within the number.
    if (IContext::debugLevel() <= developerLevel || number.size() <= 15) return;
    const QString copied = Pasteboard::text();
    const QString digits = GroupedDigits::digitsOf(copied);
    if (copied.size() > 15 && digits.size() > 14 && number.contains(digits)) isPasted_ = true;
}

QString KQCardView::problemOf(Input input) const {
    const QString digits = rows_[input]->removeFormat();
    if (input == Number) {
        if (digits.isEmpty()) return "Número do cartão obrigatório";
        const bool fits = brand_.isKnown() && digits.size() >= brand_.shortest && digits.size() <= brand_.longest;
        return fits ? "" : "Número de cartão inválido";
    }
    if (input == Expiry) {
        const auto problem = CardExpiry::of(rows_[input]->field()->text()).problem(Clock::date().date());
        if (problem == CardExpiry::Problem::None) return "";
        return problem == CardExpiry::Problem::Month ? "Mês de validade inválido" : "Ano de expiração inválido";
    }
    if (input == Code) return digits.size() == brand_.codeLength ? "" : "Código de segurança inválido";
    if (digits.isEmpty()) return "CPF Obrigatório";
    return ValidadorCPFCNPJ::validarCPF(digits) ? "CPF inválido" : "";
}

void KQCardView::checkSoon(Input input) {
    // shouldChange calls this before the text has changed, so the delay lets the check read the
    // new text. Each edit queues its own check, which judges the row as it then stands.
    MainQueue::after(0.1, this, [this, input] { validateAndTabValueOnTextField(input); });
}

// A number that may yet grow is valid, but keeps the focus.
void KQCardView::validateAndTabValueOnTextField(Input input) {
    const bool isValid = problemOf(input).isEmpty();
    rows_[input]->changeBottomBorderOnTextField(isValid ? Check::Valid : Check::Invalid);
    if (input == Number) CardNumberIsCopy();
    const bool mayGrow = input == Number && rows_[Number]->removeFormat().size() < brand_.longest;
    // By now the customer may be in another field; isEditing keeps a late check from pulling the
    // focus away.
    if (isValid && !mayGrow && input != Cpf && rows_[input]->field()->isEditing()) navigateByTabbingTextFields(input);
}

void KQCardView::navigateByTabbingTextFields(Input input) {
    // Counts on the order of the Input enum. Cpf is the last, and one further would run past the
    // rows.
    input == Cpf ? rows_[Cpf]->field()->blur() : rows_[input + 1]->field()->focus();
}

void KQCardView::textFieldDidEndEditing(Input input) {
    rows_[input]->showOrHiddenErrorPrompt(problemOf(input));
    reorderSubviews();
    onChecked(std::ranges::all_of(std::array{Number, Expiry, Code, Cpf},
                                  [this](Input each) { return problemOf(each).isEmpty(); }));
}
