/*
 * Reserves room for the caption above the text once there is one, and places the caption at each
 * layout.
 */
#include "toolkit/controls/floating_field.h"

#include "toolkit/controls/floating_caption.h"
#include "toolkit/text/text_layout.h"

FloatingField::FloatingField(QRectF frame) : TextField(frame), caption_(addSubview(make<FloatingCaption>())) {}

QRectF FloatingField::textRect() const {
    return TextField::textRect().adjusted(0, text().isEmpty() ? 0 : FloatingCaption::room, 0, 0);
}

void FloatingField::layoutSubviews() {
    TextField::layoutSubviews();
    const QRectF line = textRect();
    const double both = FloatingCaption::room + font().size() * TextLayout::lineFactor;
    const double top = std::max(0.0, (height() - both) / 2 - 1);
    // Caption and one line of text are centred as a single block, whose top never leaves the
    // field.
    caption_->follow(*this, {line.x(), top, line.width(), FloatingCaption::room});
}
