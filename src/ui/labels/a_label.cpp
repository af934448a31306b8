#include "ui/labels/a_label.h"

#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/util/kelb_color.h"

ALabel::ALabel(const QString& text, double x, double y, double height, int fontSize) : Label({x, y, 0, height}) {
    setFont(Font(fontSize));
    setText(text);
    setWidth(textSize(text, font(), QSizeF(IContext::getCtx()->envs->screenWidth, height)).width());
}

ALabel::ALabel(const QString& text, double x, double y, const QString& hexColor) : ALabel(text, x, y) {
    setColor(KelbColor::fromHex(hexColor));
}
