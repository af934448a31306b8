/*
 * Shows a row of titled buttons on a dark card, with a turned square as its pointer, beside a
 * target rectangle on the screen. show() converts the target, builds the menu and opens it; the
 * constructor makes the buttons but gives them no frames yet. arrangeCard() later sets the places:
 * arrangeItems() has to settle the width first, since the position of the card and that of the
 * pointer depend on it. A tapped button hands its action to finish().
 */
#include "toolkit/overlays/popup_menu.h"

#include <numbers>

#include "toolkit/controls/control_look.h"
#include "toolkit/touch/touch.h"
#include "toolkit/view/button.h"
#include "toolkit/view/reading_direction.h"

namespace {

constexpr double arrowSide = 14;
constexpr double arrowReach = 8;
constexpr double itemPadding = 16;
constexpr double leastItemPadding = 6;
constexpr int fontSize = 15;

}  // namespace

Ref<PopupMenu> PopupMenu::show(const QList<PopupAction>& items, QRectF target, const Ref<View>& in) {
    // normalized() keeps the width and height from being negative if the conversion swaps the two
    // corners.
    if (in) target = QRectF(toScreen(target.topLeft(), in), toScreen(target.bottomRight(), in)).normalized();
    const auto menu = make<PopupMenu>(items, target);
    if (!items.isEmpty()) menu->open();
    return menu;
}

PopupMenu::PopupMenu(const QList<PopupAction>& items, QRectF targetOnScreen)
    : Popup(Entrance::Grow, false), target_(targetOnScreen) {
    setIdentifier("PopupMenu");
    arrow_ = card()->addSubview(make<View>(QRectF(0, 0, arrowSide, arrowSide)));
    arrow_->setBackground(ControlLook::darkCard);
    arrow_->setCornerRadius(2);
    arrow_->setTransform(Transform::turned(std::numbers::pi / 4));
    row_ = card()->addSubview(make<View>());
    row_->setBackground(ControlLook::darkCard);
    row_->setCornerRadius(ControlLook::buttonRadius);

    for (const PopupAction& item : items) {
        // The callback holds a copy of the item, as the caller's list may be gone by the time of
        // the tap.
        const Ref<Button> button =
            ControlLook::button(item.title, Font(fontSize), Qt::white, {this, [this, item] { finish(item.run); }});
        button->setInsets({leastItemPadding, 0, leastItemPadding, 0});
        if (!items_.isEmpty()) {
            const Ref<View> line = button->addSubview(make<View>(QRectF(0, 14, 0.5, itemHeight - 28)));
            line->setBackground(QColor(255, 255, 255, 60));
        }
        items_.append(row_->addSubview(button));
    }
}

QRectF PopupMenu::arrangeCard(QRectF room) {
    const QSizeF size(arrangeItems(room.width()), itemHeight);
    const QRectF frame = beside(target_.adjusted(0, -arrowReach, 0, arrowReach), size, room);
    // The limit of half the width keeps the bounds of std::clamp in order on a narrow card, where
    // the arrow then stands in the middle.
    const double corner = std::min(ControlLook::buttonRadius + arrowSide / 2 + 2, size.width() / 2);
    arrow_->setCenter({std::clamp(target_.center().x() - frame.x(), corner, size.width() - corner),
                       frame.center().y() < target_.center().y() ? itemHeight - 2 : 2});
    return frame;
}

// Items that are too wide together first lose padding, then size of type, then the ends of their titles.
double PopupMenu::arrangeItems(double mostWidth) {
    const auto widthOf = [](const Ref<Button>& item, double size) {
        return textSize(item->title(), Font(size)).width();
    };
    const auto textWidth = [&](double size) {
        double sum = 0;
        for (const Ref<Button>& item : std::as_const(items_)) sum += widthOf(item, size);
        return sum;
    };
    const double sides = 2.0 * double(items_.size());
    int size = fontSize;
    while (size > 10 && textWidth(size) + sides * leastItemPadding > mostWidth) --size;
    // Two items with 200 of text in a width of 240 have four sides, so each side gets 40 / 4 = 10
    // of padding.
    const double padding = std::clamp((mostWidth - textWidth(size)) / sides, leastItemPadding, itemPadding);
    const double natural = textWidth(size) + sides * padding;
    row_->setFrame({0, 0, std::min(natural, mostWidth), itemHeight});

    double x = 0;
    for (const Ref<Button>& item : std::as_const(items_)) {
        // If even the smallest type is too wide, the items shrink in proportion: a natural 400 in
        // 300 leaves each three quarters of its width.
        const double width = (widthOf(item, size) + 2 * padding) * row_->width() / natural;
        item->setFont(Font(size));
        item->setFrame(inReadingDirection({x, 0, width, itemHeight}, *row_));
        for (const Ref<View>& line : item->subviews()) line->setX(direction() == Direction::LeftToRight ? 0 : width);
        x += width;
    }
    return row_->width();
}
