#include "ui/labels/kelb_name_label.h"

#include "app/core/app_envs.h"
#include "app/core/i_context.h"

KelbNameLabel::KelbNameLabel(double x, double height)
    : Label({x, 10, IContext::getCtx()->envs->screenWidth - x - 10, height}) {
    setFont(Font(12));
    setLines(2);
}
