/*
 * Lays out a tappable tile, half the screen wide and 100 high, with the icon centred in its upper
 * half and the title in the lower.
 */
#include "account/vip/half_size_square_menu_view.h"

#include "toolkit/text/label.h"
#include "ui/style/decoration.h"

HalfSizeSquareMenuView::HalfSizeSquareMenuView(const QString& icon, const QString& title, const Action& action)
    : View(QRectF(0, 0, Decoration::screenWidth() / 2.0, 100)) {
    setValue("iconName", Json(icon));
    addSubview(make<View>(QRectF(0, 0, width(), 50)))->setContents(Image::named(icon), ContentMode::Center);
    addLabel({10, 50, width() - 20, 50}, "14,black,center,line0", title);
    onTap(action);
    addLineDown();
    // Together with the line below, this sets the tile off from its neighbours.
    addVLine(width());
}
