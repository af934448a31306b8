#pragma once

#include "toolkit/touch/gestures.h"

// Lets the customer move a view with a finger; `setEnabled` switches that off and on. The view's frame follows.
class Draggable : public Pan {
public:
    // A view has one at most.
    static Ref<Draggable> attach(const Ref<View>& view);
    // Nothing when the view has none.
    static Ref<Draggable> of(const Ref<View>& view);

    Draggable();

    void setKeptInsideParent(bool kept) { isKeptInside_ = kept; }

private:
    void moveView();

    QPointF start_;
    bool isKeptInside_ = false;
};
