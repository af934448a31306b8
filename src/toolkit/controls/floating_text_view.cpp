/*
 * Moves the text down by the caption's room once there is a text, and places the caption at each
 * layout.
 */
#include "toolkit/controls/floating_text_view.h"

#include "toolkit/controls/floating_caption.h"

FloatingTextView::FloatingTextView(QRectF frame) : TextView(frame), caption_(addSubview(make<FloatingCaption>())) {}

QRectF FloatingTextView::textRect() const {
    return TextView::textRect().adjusted(0, text().isEmpty() ? 0 : FloatingCaption::room, 0, 0);
}

void FloatingTextView::layoutSubviews() {
    TextView::layoutSubviews();
    // The base's rectangle, since the own one has already moved down below the caption.
    const QRectF lines = TextView::textRect();
    caption_->follow(*this, {lines.x(), lines.y() - 2, lines.width(), FloatingCaption::room});
}
