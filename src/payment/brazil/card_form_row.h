#pragma once

#include "payment/brazil/card_rules.h"
#include "toolkit/controls/floating_field.h"

// A field that lets its owner take a paste, when the owner wants to.
class PasteTextField : public FloatingField {
public:
    using FloatingField::FloatingField;

    void paste(const QString& text) override;

    Callback<void(const QString& text)> onPaste;
};

// One input of the card form: a field for digits over a line that shows how its check went, and room for a complaint.
class CardFormRow : public View {
public:
    enum class Check { None, Valid, Invalid };

    CardFormRow(const QString& identifier, const QString& placeholder);

    Ref<PasteTextField> field() const { return field_; }
    // The digits alone.
    QString removeFormat() const { return GroupedDigits::digitsOf(field_->text()); }
    GroupedDigits content() const { return {field_->text(), field_->selection().start}; }
    void setContent(const GroupedDigits& content);
    // Around an edit that may have to be taken back.
    void remember();
    void restore();
    QString formerDigits() const { return GroupedDigits::digitsOf(formerText_); }

    // Makes room for a picture at the end of the field.
    void addPicture();
    void setPicture(const QString& name) { picture_->setImg(name); }
    void changeBottomBorderOnTextField(Check check);
    // An empty text removes the last one. The row's height follows.
    void showOrHiddenErrorPrompt(const QString& text);

private:
    Ref<PasteTextField> field_;
    Ref<View> line_, picture_;
    Ref<Label> problem_;
    QString formerText_;
    TextRange formerSelection_;
};
