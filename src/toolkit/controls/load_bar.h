#pragma once

#include "platform/queues/main_queue.h"
#include "toolkit/view/view.h"

// The thin striped bar that grows along the top of a page while it loads.
class LoadBar : public View {
public:
    static constexpr double thickness = 2;

    explicit LoadBar(QRectF frame = {});

    // The stripes take them in turn.
    void setColors(const QList<QColor>& colors);
    // From 0 to 1. The bar fades in when it begins to grow, and out once it is full.
    double progress() const { return progress_; }
    void setProgress(double progress, bool animated = true);
    // Fades out and starts from 0 the next time. Leaving the window does the same.
    void stop();
    bool isRunning() const { return progress_ > 0; }

protected:
    void layoutSubviews() override;
    void didMoveToWindow() override;

private:
    class Stripes;

    void begin();
    QRectF filledFrame(double progress) const;
    void moveStripes();

    Ref<Layer> fill_;
    Ref<Stripes> stripes_;
    double progress_ = 0;
    Timer end_;
};
