#pragma once

#include "toolkit/text/text_input.h"

// One line that the customer can edit.
class TextField : public TextInput {
public:
    enum class BorderStyle { None, Rounded };
    enum class ClearButton { Never, WhileEditing };

    explicit TextField(QRectF frame = {});

    void setBorderStyle(BorderStyle style);
    // Always shown, where the text begins: on the right in a field that runs right to left.
    Ref<View> leftView() const { return leftView_; }
    void setLeftView(const Ref<View>& view);
    void setClearButton(ClearButton mode);
    bool secure() const { return secure_; }
    void setSecure(bool secure);

    // Line breaks become blanks.
    void paste(const QString& text) override;
    // Fires onReturn; a field without one goes on in its form.
    void pressReturn() override;
    QRectF textRect() const override;
    // Empty while the button does not show.
    QRectF clearButtonRect() const;
    void touchesBegan(const Touch& touch) override;
    void touchesEnded(const Touch& touch) override;

protected:
    void draw(QPainter& painter) override;
    void layoutSubviews() override;
    Ref<TextEditor> makeEditor() override;
    void drawText(QPainter& painter, const QString& text, QColor color) override;
    QString readableText() const override;

private:
    BorderStyle borderStyle_ = BorderStyle::None;
    ClearButton clearButton_ = ClearButton::Never;
    bool secure_ = false;
    bool isClearing_ = false;
    Ref<View> leftView_;
};
