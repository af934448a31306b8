#pragma once

#include <optional>

#include "payment/brazil/card_rules.h"
#include "toolkit/text/text_range.h"
#include "toolkit/view/view.h"

class CardFormRow;

// The inputs for a card and its holder's CPF. They are formatted and checked while the customer types, and the focus
// moves on from one that is complete. Its texts are Portuguese in every language.
class KQCardView : public View {
public:
    struct Card {
        QString number;
        CardExpiry expiry;
        QString securityCode;
        // With its dots and dash.
        QString cpf;
        bool isPasted = false;
    };

    explicit KQCardView(QRectF frame);

    // The final check. At the first problem it says so, puts the focus there and answers nothing.
    std::optional<Card> getCardSource();
    // For another try: all else stays as it was typed.
    void clearSecurityCode();

    // Whenever a field is left: the form may have another height, and all four inputs pass or not.
    Callback<void(bool isComplete)> onChecked;

private:
    enum Input { Number, Expiry, Code, Cpf, InputCount };

    void addRow(Input input, const QString& identifier, const QString& placeholder);
    bool shouldChange(Input input, TextRange range, const QString& text);
    void reformat(Input input);
    void reformatCardNumber(int longest);
    void followBrand();
    void departCopyIncident(const QString& pasted);
    void CardNumberIsCopy();

    // "" for none.
    QString problemOf(Input input) const;
    void checkSoon(Input input);
    void validateAndTabValueOnTextField(Input input);
    void navigateByTabbingTextFields(Input input);
    void textFieldDidEndEditing(Input input);

    Ref<CardFormRow> rows_[InputCount];
    CardBrand brand_;
    // Of the last brand that was known: what the row of the security code asks for.
    int askedCodeLength_ = 3;
    bool isPasted_ = false;
};
