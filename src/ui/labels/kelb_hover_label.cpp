#include "ui/labels/kelb_hover_label.h"

void KelbHoverLabel::touchesBegan(const Touch& touch) {
    Label::touchesBegan(touch);
    setBackground({0xf3, 0xf3, 0xf3});
}

void KelbHoverLabel::touchesEnded(const Touch& touch) {
    setBackground(Qt::transparent);
    Label::touchesEnded(touch);
}

void KelbHoverLabel::touchesCancelled(const Touch& touch) {
    Label::touchesCancelled(touch);
    setBackground(Qt::transparent);
}
