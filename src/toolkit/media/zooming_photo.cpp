/*
 * Shows one picture in a scroll view, fitted at zoom 1 and enlarged by a pinch or a double tap.
 * Pinches, double taps and the first layout after loading all go through zoomTo, which changes the
 * zoom, the picture's frame, the content size and the offset together. Until there is a drawn
 * image zoomTo does nothing, so a pinch during loading moves nothing.
 */
#include "toolkit/media/zooming_photo.h"

#include "platform/device/device.h"
#include "toolkit/controls/control_look.h"
#include "toolkit/controls/control_words.h"
#include "toolkit/controls/spinner.h"
#include "toolkit/pictures/image_view.h"
#include "toolkit/touch/gestures.h"

namespace {

constexpr double largestZoom = 4;
constexpr double doubleTapZoom = 2.5;
// Filling the screen with a picture of quite other proportions would hide too much of it. On the wide screen of a pad
// that begins with a square one.
constexpr double largestFillingZoom = 1.35;
constexpr double largestFillingZoomOnPad = 1.15;
constexpr double doubleTapSeconds = 0.3;

}  // namespace

ZoomingPhoto::ZoomingPhoto(QRectF frame, const QString& address, const Image& image, bool zoomsToFill)
    : ScrollView(frame), zoomsToFill_(zoomsToFill) {
    setIdentifier("Photo");
    setIndicators(false);
    setScrollsToTop(false);
    pan()->setDelegate(this);
    addRecognizer(make<Pinch>(Action(this, &ZoomingPhoto::followPinch)));
    onTap(this, &ZoomingPhoto::followTap);

    picture_ = addSubview(make<ImageView>(bounds(), image, ContentMode::Fit));
    spinner_ = addSubview(make<Spinner>());
    spinner_->setCenter(bounds().center());
    if (image) {
        didLoad();
        return;
    }
    spinner_->start();
    picture_->load(address, {}, {.retryFailed = true}, {this, &ZoomingPhoto::didLoad});
}

Image ZoomingPhoto::drawnImage() const {
    return picture_->drawnImage();
}

void ZoomingPhoto::wholeImage(Callback<void(const Image&)> completion) const {
    picture_->wholeImage(completion);
}

void ZoomingPhoto::didLoad() {
    spinner_->stop();
    if (drawnImage()) return zoomTo(firstZoom(), bounds().center());
    addSubview(ControlLook::label(ControlWords::notLoaded(), Font(16), ControlLook::quietInk))
        ->setFrame(bounds().adjusted(32, 0, -32, 0));
}

QSizeF ZoomingPhoto::fittedSize() const {
    return drawnImage().size().scaled(size(), Qt::KeepAspectRatio);
}

// Needs a drawn image, as it divides by the fitted size; both callers check first. On a phone
// screen of 400 by 800 a 9:16 picture fits at 400 by 711 and fills at 1.125, so it starts filled.
// A 3:4 picture would need 1.5, above the limit, and starts at 1.
double ZoomingPhoto::firstZoom() const {
    const double filling = std::max(width() / fittedSize().width(), height() / fittedSize().height());
    const double most = Device::current().isPad() ? largestFillingZoomOnPad : largestFillingZoom;
    return zoomsToFill_ && filling <= most ? filling : 1;
}

void ZoomingPhoto::zoomTo(double zoom, QPointF point) {
    if (!drawnImage() || size().isEmpty()) return;
    // These two are read before the layout changes, to keep the spot under the finger in place.
    // With view and picture both 400 by 800, going from 1 to 2 at (300, 400) puts the new middle
    // at (400, 800), and the offset becomes 400 + 100 * 2 - 300 = 300 across and 800 - 400 = 400
    // down.
    const QPointF fromMiddle = point - picture_->center();
    const QPointF onScreen = point - contentOffset();
    const double before = std::exchange(zoom_, std::clamp(zoom, 1.0, largestZoom));

    // Whole points, so that a picture that just fits cannot be moved by a hair.
    const QSizeF shown = (fittedSize() * zoom_).toSize();
    // The content is never smaller than the view, which keeps a picture with empty space around it
    // centred.
    setContentSize(shown.expandedTo(size()));
    const QPointF middle = QRectF({}, contentSize()).center();
    picture_->setFrame({middle - QRectF({}, shown).center(), shown});
    setContentOffset(nearestRest(middle + fromMiddle * zoom_ / before - onScreen));
}

void ZoomingPhoto::followPinch(Recognizer& pinch) {
    // The scale counts from the start of the pinch; applied to the running zoom it would compound
    // with each move.
    if (pinch.state() == Recognizer::State::Began) zoomBeforePinch_ = zoom_;
    zoomTo(zoomBeforePinch_ * static_cast<Pinch&>(pinch).scale(), pinch.location(this));
}

void ZoomingPhoto::followTap(Recognizer& tap) {
    // A second tap within the delay calls off the single tap that the first one left waiting. By
    // the odd and even counts, a third quick tap waits as a single one again.
    singleTap_.cancel();
    if (tap.touch().tapCount % 2 == 1) {
        singleTap_ = MainQueue::after(doubleTapSeconds, onSingleTap);
    } else if (drawnImage()) {
        const QPointF point = tap.location(this);
        animate(0.25, [&] { zoomTo(zoom_ > firstZoom() ? firstZoom() : doubleTapZoom, point); });
    }
}

// At its edge a sideways drag belongs to the next photo.
bool ZoomingPhoto::shouldBegin(Recognizer&) {
    const QPointF way = pan()->translation(this);
    if (std::abs(way.x()) <= std::abs(way.y())) return true;
    // A finger moving right uncovers what lies to the left, so there must be more than a point
    // left to scroll on that side. With offsets from 0 to 400, a drag to the left at 399.5 is
    // refused.
    return way.x() > 0 ? contentOffset().x() > minOffset().x() + 1 : contentOffset().x() < maxOffset().x() - 1;
}
