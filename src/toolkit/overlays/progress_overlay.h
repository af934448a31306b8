#pragma once

#include "platform/queues/main_queue.h"
#include "toolkit/overlays/touch_shield.h"

class Label;
class ProgressCircle;
class RingSpinner;

// Says that the customer has to wait, and locks what is below it unless its interaction is switched off. The way back
// stays in reach.
class ProgressOverlay : public TouchShield {
public:
    enum class Mode { Spinner, Progress, Text };

    // Without a host: over the key window.
    static Ref<ProgressOverlay> show(const Ref<View>& host = nullptr, bool animated = true, Mode mode = Mode::Spinner);

    explicit ProgressOverlay(Mode mode);

    Mode mode() const { return mode_; }
    void setMode(Mode mode);
    QString text() const;
    void setText(const QString& text);
    QString detail() const;
    void setDetail(const QString& detail);
    // From 0 to 1.
    double progress() const;
    void setProgress(double progress);
    void setSquare(bool square);
    QRectF cardFrame();

    // The lock ends at once. A second call does nothing.
    void hide(bool animated = true);
    void hideAfter(double seconds, bool animated = true);
    bool isShown() const { return superview() && !isHiding_; }

    Ref<View> hitTest(QPointF point) override;

protected:
    void layoutSubviews() override;

private:
    Ref<View> indicator() const;

    Mode mode_;
    Ref<View> card_;
    Ref<RingSpinner> spinner_;
    Ref<ProgressCircle> circle_;
    Ref<Label> text_, detail_;
    Timer end_;
    bool isSquare_ = false;
    bool isHiding_ = false;
};
