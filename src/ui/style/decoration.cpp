#include "ui/style/decoration.h"

#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "platform/device/device.h"

double Decoration::hairline() {
    return Device::current().hairline();
}

int Decoration::screenWidth() {
    return IContext::getCtx()->envs->screenWidth;
}

Ref<Label> Decoration::addGlyph(View& parent, QRectF frame, const QString& glyph, double fontSize, QColor color) {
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

Ref<Label> Decoration::addReloadButton(View& parent, const View::Action& action) {
    const auto button = parent.addLabel({0, 0, 0, 20}, "12,#cccccc,center", KQLanguage::get("RELOAD"));
    button->setWidth(std::max(50.0, button->sizeThatFits(parent.size()).width() + 10));
    button->alignCenter();
    button->border(hairline(), hairlineColor, 4);
    button->onTap(action);
    return button;
}
