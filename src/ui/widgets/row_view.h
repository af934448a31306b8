#pragma once

#include "toolkit/view/view.h"

// A tile with a hairline along its bottom and its right side, above its children.
class RowView : public View {
public:
    explicit RowView(QRectF frame = {});

protected:
    void layoutSubviews() override;

private:
    Ref<Layer> addHairline();

    Ref<Layer> bottomLine_;
    Ref<Layer> rightLine_;
};
