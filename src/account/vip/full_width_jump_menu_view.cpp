/*
 * Lays out one tappable row, 50 high and as wide as the screen, with a title, an arrow and a line
 * along its bottom.
 */
#include "account/vip/full_width_jump_menu_view.h"

#include "toolkit/text/label.h"
#include "ui/style/decoration.h"

FullWidthJumpMenuView::FullWidthJumpMenuView(const QString& title, const Action& action, bool hasFullBottom)
    : View(QRectF(0, 0, Decoration::screenWidth(), 50)) {
    addLabel({30, 0, width() - 60, height()}, "14,black", title);
    // The line starts a hairline above the bottom, so it stays within the row's height.
    addLine(height() - Decoration::hairline(), hasFullBottom ? 0 : 20);
    addArrow();
    onTap(action);
    // Comes last, to take in all that was added before.
    rtlChilds();
}
