#pragma once

#include "platform/queues/main_queue.h"
#include "toolkit/view/view.h"

// The recorder's light, above the time that has been recorded.
class PBJStrobeView : public View {
public:
    explicit PBJStrobeView(QPointF origin);

    // The time goes on from where it stands.
    void start();
    void stop();
    // Back to 00:00.
    void clear();

private:
    void redrawTime();

    Ref<View> blinkingLight_, idleLight_;
    Ref<Label> time_;
    int seconds_ = 0;
    Timer timer_;
};
