/*
 * Builds and lays out the bar of one screen at a time. show() throws away the old subviews and
 * makes new ones from the screen's items; the layout then gives the buttons their widths and the
 * title what remains. Left and right change places when the direction is right to left.
 */
#include "toolkit/screens/navigation_bar.h"

#include "platform/device/device.h"
#include "toolkit/text/label.h"
#include "toolkit/view/button.h"
#include "toolkit/view/view_state.h"

namespace {

const QColor textColor(0x22, 0x26, 0x2b);
constexpr double reachBehindStatusBar = 20;
constexpr double buttonPadding = 14;

Image backArrow(Direction direction) {
    const Image arrow = Image::draw({12, 20}, Device::current().drawingScale(), [](QPainter& painter) {
        painter.setRenderHint(QPainter::Antialiasing);
        painter.setPen(QPen(Qt::black, 2, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
        painter.drawPolyline(QPolygonF({{10, 2}, {2, 10}, {10, 18}}));
    });
    return direction == Direction::RightToLeft ? arrow.mirrored() : arrow;
}

}  // namespace

NavigationBar::NavigationBar(QRectF frame) : View(frame) {
    setIdentifier("NavigationBar");
    setBackground(Qt::white);
    // As far as draw() paints above the bounds; the two must stay equal.
    state().drawMargin = reachBehindStatusBar;
}

void NavigationBar::show(const BarItems& items, Callback<> back) {
    items_ = items;
    back_ = back;
    removeAllSubviews();

    middle_ = items.titleView;
    if (!middle_) {
        const auto title = make<Label>();
        title->setFont(Font::bold(16));
        title->setColor(textColor);
        title->setAlignment(Alignment::Center);
        title->setText(items.title);
        middle_ = title;
    }
    addSubview(middle_);
    // The screen's own left button wins over the arrow.
    const bool showsBack = !items.left && back;
    left_ = showsBack ? addButton({.image = backArrow(direction()), .action = back}, "Back")
                      : addButton(items.left, "LeftBarButton");
    right_ = addButton(items.right, "RightBarButton");
    setNeedsLayout();
}

Ref<View> NavigationBar::addButton(const BarButton& item, const QString& identifier) {
    // The empty answer leaves `left_` or `right_` null, which the layout skips.
    if (!item) return nullptr;
    const auto button = addSubview(make<Button>());
    button->setIdentifier(identifier);
    button->setFont(Font(16));
    button->setTitle(item.text);
    button->setImage(item.image);
    button->setTint(item.tint.isValid() ? item.tint : textColor);
    button->setInsets(item.insets + QMarginsF(buttonPadding, 0, buttonPadding, 0));
    button->onTap(Action([action = item.action] { action(); }));
    return button;
}

void NavigationBar::layoutSubviews() {
    double margin = buttonPadding;
    for (const Ref<View>& button : {left_, right_}) {
        if (!button) continue;
        // At least 44 wide and at most a third of the bar: of 330, a button that wants 150 gets
        // 110. The inner max keeps the upper limit from falling below the lower one in a bar
        // narrower than 132.
        const double side =
            std::clamp(button->sizeThatFits(size()).width(), barHeight, std::max(barHeight, width() / 3));
        // From left to right `left_` stands at the left edge; from right to left both sides of the
        // comparison swap the buttons.
        const bool standsLeft = (button == left_) == (direction() == Direction::LeftToRight);
        button->setFrame({standsLeft ? 0 : width() - side, 0, side, height()});
        // The wider button sets the margin on both sides, which keeps the title centred: with 60
        // and 90, both margins are 90.
        margin = std::max(margin, side);
    }
    if (items_.titleView)
        middle_->setCenter(bounds().center());
    else if (middle_)
        middle_->setFrame(bounds().adjusted(margin, 0, -margin, 0));
}

void NavigationBar::draw(QPainter& painter) {
    if (background().isValid())
        painter.fillRect(QRectF(0, -reachBehindStatusBar, width(), reachBehindStatusBar), background());
    const double line = Device::current().hairline();
    painter.fillRect(QRectF(0, height() - line, width(), line), QColor(0, 0, 0, 30));
}
