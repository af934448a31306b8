#pragma once

#include "toolkit/view/view.h"

// An angle that points down beside a folded section and up beside an open one.
class ClickableIndicator : public View {
public:
    explicit ClickableIndicator(QRectF frame);

    void setExtended(bool extended);

private:
    Ref<Label> icon_;
};
