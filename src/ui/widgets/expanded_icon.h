#pragma once

#include "toolkit/view/view.h"

// Three bars that fold into one while their section is expanded.
class ExpandedIcon : public View {
public:
    ExpandedIcon(QRectF frame, bool expanded);

    void setExpandState(bool expanded);

private:
    Ref<View> addBar();
    void placeBars(bool expanded);

    Ref<View> topBar_;
    Ref<View> bottomBar_;
};
