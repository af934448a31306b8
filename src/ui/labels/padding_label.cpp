#include "ui/labels/padding_label.h"

#include "toolkit/text/rich_text.h"

QRectF PaddingLabel::textRect() const {
    const QRectF text({}, textSize(richText(), font(), {999, 999}));
    return text.adjusted(-padding_.left(), -padding_.top(), padding_.left(), padding_.top());
}

void PaddingLabel::drawText(QPainter& painter, QRectF rect) {
    Label::drawText(painter, rect.marginsRemoved(padding_));
}
