#pragma once

#include "toolkit/motion/tween.h"
#include "toolkit/view/view.h"

// What the switch and the check box share: on or off, flipped by a tap.
class Toggle : public View {
public:
    bool isOn() const { return isOn_; }
    void setOn(bool on, bool animated = false);
    // As if the customer had set it.
    void setOnAndTell(bool on);
    QColor tint() const { return tint_; }
    void setTint(QColor tint);
    bool enabled() const { return enabled_; }
    void setEnabled(bool enabled);

    Callback<void(bool on)> onChange;

    bool takesTap(QPointF point) const override { return true; }
    void touchesBegan(const Touch& touch) override {}
    void touchesMoved(const Touch& touch) override {}
    void touchesEnded(const Touch& touch) override;
    void touchesCancelled(const Touch& touch) override {}

protected:
    Toggle(QRectF frame, QColor tint);

    void draw(QPainter& painter) final;
    // `shown` runs from 0 (off) to 1 (on).
    virtual void drawAt(QPainter& painter, double shown) const = 0;

private:
    bool isOn_ = false;
    bool enabled_ = true;
    QColor tint_;
    double shown_ = 0;
    Tween change_;
};
