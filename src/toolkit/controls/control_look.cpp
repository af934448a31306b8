/*
 * Builds the labels, buttons and line signs that the controls share, and fits texts to the room
 * they have. The builders set the look but no frame, so the caller places the result. Titles are
 * fitted by measuring, so buttons need their final width before fitTitle or fitTitles.
 */
#include "toolkit/controls/control_look.h"

#include <QPainter>

#include "platform/device/device.h"
#include "toolkit/view/button.h"

Ref<Label> ControlLook::label(const QString& text, Font font, QColor color, Alignment alignment) {
    const auto label = make<Label>();
    label->setText(text);
    label->setFont(font);
    label->setColor(color);
    label->setAlignment(alignment);
    label->setLines(0);
    label->setLineHeight(1.1);
    return label;
}

double ControlLook::stack(Label& label, double x, double top, double width, double gap) {
    if (label.text().isEmpty())
        label.setFrame({x, top, width, 0});
    else
        label.setFrame({x, top + gap, width, std::ceil(label.sizeThatFits({width, 0}).height())});
    // With `top` 100, a gap of 8 and a text 20.3 high, the label runs from 108 to 129, rounded up
    // so that nothing is cut; an empty one answers 100.
    return label.bottom();
}

Ref<Button> ControlLook::button(const QString& title, Font font, QColor titleColor, Callback<> action) {
    const auto button = make<Button>();
    button->setTitle(title);
    button->setFont(font);
    button->setTitleColor(titleColor);
    button->setInsets({12, 0, 12, 0});
    button->onTap([action] { action(); });
    return button;
}

Ref<Button> ControlLook::filledButton(const QString& title, QColor titleColor, QColor background, Callback<> action) {
    const Ref<Button> filled = button(title, Font::bold(16), titleColor, action);
    filled->setBackground(background);
    filled->setCornerRadius(buttonRadius);
    return filled;
}

Ref<Button> ControlLook::signButton(const QString& identifier, const Image& sign, Callback<> action) {
    const auto button = make<Button>();
    button->setIdentifier(identifier);
    button->setImage(sign);
    button->onTap([action] { action(); });
    return button;
}

void ControlLook::fitTitle(Button& button, int size, int smallest) {
    // The size is set before it is measured, so a title that never fits ends at `smallest`: from
    // 13 down to 11 it tries 13, 12 and 11.
    do button.setFont(button.font().withSize(size));
    while (button.sizeThatFits({}).width() > button.width() && --size >= smallest);
}

void ControlLook::fitTitles(const QList<Ref<Button>>& buttons, int size, int smallest) {
    for (const Ref<Button>& button : buttons) {
        fitTitle(*button, size, smallest);
        // The next button starts where this one ended, so the size can only fall. If the first
        // fits at 14 and the second at 12, the loop below brings the first down to 12 as well.
        size = int(button->font().size());
    }
    for (const Ref<Button>& button : buttons) button->setFont(button->font().withSize(size));
}

Image ControlLook::sign(const QList<QPolygonF>& strokes, QColor color, double width) {
    return Image::draw({24, 24}, Device::current().drawingScale(), [&](QPainter& painter) {
        painter.setRenderHint(QPainter::Antialiasing);
        painter.setPen(QPen(color, width, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
        for (const QPolygonF& stroke : strokes) painter.drawPolyline(stroke);
    });
}

Image ControlLook::backSign(const View& parent) {
    const Image left = sign({{{15, 5.5}, {8.5, 12}, {15, 18.5}}});
    // The direction is read once; the image does not follow a later change.
    return parent.direction() == Direction::LeftToRight ? left : left.mirrored();
}
