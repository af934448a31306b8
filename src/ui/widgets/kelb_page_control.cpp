/*
 * Gives a dot one of two pictures, loaded once in the constructor, depending on whether it is
 * current.
 */
#include "ui/widgets/kelb_page_control.h"

KelbPageControl::KelbPageControl(QRectF frame)
    : PageDots(frame),
      activeImage_(Image::named("icn_pg_checked.png")),
      inactiveImage_(Image::named("icn_pg_unchecked.png")) {}

void KelbPageControl::updateDot(View& dot, bool isCurrent) {
    dot.setContents(isCurrent ? activeImage_ : inactiveImage_);
}
