/*
 * Measures and draws a text of several lines inside the view's insets, and leaves the editing to a
 * TextEditor.
 */
#include "toolkit/text/text_view.h"

#include "toolkit/text/text_editor.h"
#include "toolkit/text/text_layout.h"

TextView::TextView(QRectF frame) : TextInput(frame) {}

void TextView::pressReturn() {
    // Keeps the view alive for onReturn, should typing release the last other reference.
    const Ref<TextView> alive = this;
    type("\n");
    onReturn(*this);
}

QRectF TextView::textRect() const {
    return bounds().marginsRemoved(insets_);
}

QSizeF TextView::sizeThatFits(QSizeF size) const {
    const QSizeF margins = this->size() - textRect().size();
    const double lines = textSize(text(), font(), {size.width() - margins.width(), 0}).height();
    // An empty text still gets one line.
    return {size.width(), std::max(lines, font().size() * TextLayout::lineFactor) + margins.height()};
}

Ref<TextEditor> TextView::makeEditor() {
    return TextEditor::forLines(*this);
}

void TextView::drawText(QPainter& painter, const QString& text, QColor color) {
    QRectF rect = textRect();
    if (rect.width() <= 0) return;
    // At least 1, because a height of 0 would mean no limit.
    const TextLayout layout(RichText(text), font(), {.size = {rect.width(), std::max(1.0, height() - rect.top())}});
    rect.setHeight(layout.size().height());
    layout.draw(painter, rect, shownAlignment(), color);
}
