#pragma once

#include "platform/queues/main_queue.h"
#include "toolkit/lists/scroll_view.h"
#include "toolkit/touch/recognizer.h"

class ImageView;

// A picture that the customer zooms by two fingers, a double tap or the wheel, and then moves about.
class ZoomingPhoto : public ScrollView, public RecognizerDelegate {
public:
    // The address of a picture of the net, or the name of one of the app; else the picture itself.
    ZoomingPhoto(QRectF frame, const QString& address, const Image& image, bool zoomsToFill);

    Image drawnImage() const;
    void wholeImage(Callback<void(const Image&)> completion) const;
    // 1 shows the whole picture.
    double zoom() const { return zoom_; }
    // A tap that no second one follows.
    Callback<> onSingleTap;

    bool shouldBegin(Recognizer& recognizer) override;

private:
    void didLoad();
    QSizeF fittedSize() const;
    double firstZoom() const;
    // What is at `point` of the bounds stays there.
    void zoomTo(double zoom, QPointF point);
    void followPinch(Recognizer& pinch);
    void followTap(Recognizer& tap);

    Ref<ImageView> picture_;
    Ref<Spinner> spinner_;
    bool zoomsToFill_;
    double zoom_ = 1;
    double zoomBeforePinch_ = 1;
    Timer singleTap_;
};
