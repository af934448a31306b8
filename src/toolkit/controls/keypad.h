#pragma once

#include "toolkit/view/view.h"

class Button;
class TextInput;

// Digits in place of the keyboard: `field->setInputView(make<Keypad>())`. It types into the field being edited.
class Keypad : public View {
public:
    enum class Keys { Digits, WithDecimalPoint };

    explicit Keypad(Keys keys = Keys::Digits);

    // It shrinks to fit its key.
    void setFunctionTitle(const QString& title);
    // Afterwards the editing of that field ends, unless the handler has ended it or moved on to another field.
    Callback<void(TextInput&)> onFunction;

protected:
    void layoutSubviews() override;

private:
    Ref<Button> addKey(const QString& identifier, Callback<void(TextInput&)> press);
    Ref<Button> addCharacterKey(const QString& character);
    QRectF cell(int row, int column) const;

    QList<Ref<Button>> digits_;
    Ref<Button> point_;
    Ref<Button> function_;
    Ref<Button> delete_;
};
