#include "ui/style/decoration.h"

#include "platform/device/device.h"

double Decoration::hairline() {
    return Device::current().hairline();
}

Ref<Label> Decoration::addGlyph(View& parent, QRectF frame, QChar glyph, double fontSize, QColor color) {
    const auto label = make<Label>(frame);
    label->setBackground(Qt::transparent);
    label->setFont(Font::icon(fontSize));
    label->setColor(color);
    label->setText(glyph);
    return parent.addSubview(label);
}

Ref<Label> Decoration::addArrow(View& parent, QRectF frame, QChar glyph, QColor color) {
    const auto arrow = addGlyph(parent, frame, glyph, 20, color);
    if (glyph == Glyph::angleRight) arrow->setTag(ViewTag::rightArrow);
    return arrow;
}
