#pragma once

#include "toolkit/text/text_view.h"

class FloatingCaption;

// Several lines whose placeholder becomes a small caption above the text.
class FloatingTextView : public TextView {
public:
    explicit FloatingTextView(QRectF frame = {});

    Ref<FloatingCaption> caption() const { return caption_; }
    QRectF textRect() const override;

protected:
    void layoutSubviews() override;

private:
    Ref<FloatingCaption> caption_;
};
