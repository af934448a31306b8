#pragma once

#include "platform/queues/busy.h"
#include "platform/queues/main_queue.h"
#include "toolkit/pictures/image.h"

class WebView;

// Takes a picture of a whole page. The engine paints only what its widget shows, so the widget is made as high as the
// page for a moment. A coloured strip below the page tells when it has been painted in that size.
class WebPagePicture : public Counted {
public:
    using Completion = Callback<void(const Image&)>;

    static void take(const Ref<WebView>& view, Completion completion);

    WebPagePicture(const Ref<WebView>& view, Completion completion);

private:
    void enlarge();
    void lookForStrip();
    void finish(const Image& picture);

    Ref<WebView> view_;
    Completion completion_;
    QPointF offset_;
    int height_ = 0;
    // Holds this object until the end.
    Timer timeLimit_;
    Busy busy_{"web page picture"};
};
