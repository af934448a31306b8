#pragma once

#include "toolkit/view/view.h"

// Says that something could not be loaded, over a button that tries again.
class LoadFailedView : public View {
public:
    LoadFailedView(QRectF frame, const Callback<>& reload);
};
