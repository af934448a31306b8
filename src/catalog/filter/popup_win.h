#pragma once

#include "toolkit/window/window.h"

class CateFilterViewController;
class CateNewestModel;

// The window of the filter screen, with a stack of its own for the choosers.
class PopupWin : public Window {
public:
    explicit PopupWin(QRectF frame);

    // Makes the screen, or gives it the state again.
    void cateFilterSource(const Ref<CateNewestModel>& model);

private:
    Ref<CateFilterViewController> filterScreen_;
};
