#pragma once

#include "toolkit/view/view.h"

class Pan;

// Lies over the whole of a view and keeps taps and drags from what is below and around it.
class TouchShield : public View {
public:
    bool takesTap(QPointF point) const override { return true; }
    void touchesBegan(const Touch& touch) override {}
    void touchesMoved(const Touch& touch) override {}
    void touchesEnded(const Touch& touch) override {}
    void touchesCancelled(const Touch& touch) override {}

protected:
    TouchShield();

    void cover(const Ref<View>& host);
    // The bounds without what the status bar and the keyboard hide. A change of the keyboard lays out again.
    QRectF uncoveredBounds() const;
    void setTakesDrags(bool takes);

private:
    Ref<Pan> dragCatcher_;
};
