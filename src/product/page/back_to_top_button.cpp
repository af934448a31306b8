/*
 * Draws a round button with an upward arrow, hidden at first, which setShown() fades in or out
 * over one second.
 */
#include "product/page/back_to_top_button.h"

#include "toolkit/motion/animation.h"
#include "toolkit/text/label.h"
#include "ui/style/decoration.h"
#include "ui/style/shop_look.h"

BackToTopButton::BackToTopButton(QPointF origin) : View(QRectF(origin, QSizeF(35, 35))) {
    setIdentifier("DetailBackTopBtn");
    setCss({ShopLook::page, 18, Style::Border{{0xcb, 0xcf, 0xd2}, Decoration::hairline()}, "hide"});
    Decoration::addGlyph(*this, {7.5, 6, 20, 20}, Glyph::angleUp, 18, ShopLook::ink)->setAlignment(Alignment::Center);
}

void BackToTopButton::setShown(bool shown) {
    if (isFading_ || shown == isShown_) return;
    isShown_ = shown;
    // Cleared only when the fade has ended, so a second fade cannot start on top of it.
    isFading_ = true;
    animate(1, [this] { setAlpha(isShown_ ? 1 : 0); }, {this, [this] { isFading_ = false; }});
}
