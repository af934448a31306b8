#pragma once

#include "toolkit/text/text_input.h"

// Several lines that the customer can edit. While it is edited, a text longer than the view scrolls.
class TextView : public TextInput {
public:
    explicit TextView(QRectF frame = {});

    QMarginsF insets() const { return insets_; }

    // Breaks the line, then fires onReturn.
    void pressReturn() override;
    QRectF textRect() const override;
    // As high as the whole text is at that width.
    QSizeF sizeThatFits(QSizeF size) const override;

protected:
    Ref<TextEditor> makeEditor() override;
    void drawText(QPainter& painter, const QString& text, QColor color) override;

private:
    QMarginsF insets_{5, 8, 5, 8};
};
