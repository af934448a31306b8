#pragma once

#include "platform/queues/main_queue.h"
#include "toolkit/view/layer.h"

class ScrollView;

// The thin bar that shows for a moment which part of the content is seen.
class ScrollIndicator : public Layer {
public:
    explicit ScrollIndicator(Qt::Orientation axis);

    // Shows it; it fades once the content has rested.
    void flash();
    void follow(const ScrollView& view);

private:
    Qt::Orientation axis_;
    Timer fade_;
};
