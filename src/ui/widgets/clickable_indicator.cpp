/*
 * Draws one angle glyph and swaps its text between down and up; it starts as folded.
 */
#include "ui/widgets/clickable_indicator.h"

#include "ui/style/decoration.h"

ClickableIndicator::ClickableIndicator(QRectF frame) : View(frame) {
    icon_ = Decoration::addGlyph(*this, {0, 0, 20, 20}, Glyph::angleDown, 20, Decoration::hairlineColor);
}

void ClickableIndicator::setExtended(bool extended) {
    icon_->setText(extended ? Glyph::angleUp : Glyph::angleDown);
}
