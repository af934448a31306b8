#pragma once

#include "toolkit/text/text_field.h"

class FloatingCaption;

// A field whose placeholder becomes a small caption above the text.
class FloatingField : public TextField {
public:
    explicit FloatingField(QRectF frame = {});

    Ref<FloatingCaption> caption() const { return caption_; }
    QRectF textRect() const override;

protected:
    void layoutSubviews() override;

private:
    Ref<FloatingCaption> caption_;
};
