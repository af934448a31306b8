/*
 * Shows every camera frame and searches the newest for codes on a background queue, one search at
 * a time. takeFrame() leaves the frame in unread_, readNewestFrame() sends it off, and the result
 * returns through the main queue to tell(), which calls onRead only if some text is new.
 */
#include "toolkit/media/barcode_reader.h"

#include "platform/device/camera.h"
#include "platform/queues/clock.h"
#include "platform/queues/global_queue.h"
#include "platform/queues/main_queue.h"
#include "toolkit/media/camera_view.h"

namespace {

// A code that a few blurred frames do not show has not left the picture.
constexpr double secondsUntilForgotten = 2;

}  // namespace

BarcodeReader::BarcodeReader() : camera_(make<Camera>()) {
    setHidesSystemBar(true);
    camera_->onFrame = {this, &BarcodeReader::takeFrame};
}

void BarcodeReader::viewDidLoad() {
    preview_ = view()->addSubview(make<CameraView>(view()->bounds()));
    preview_->setAutoresizing(FlexibleSize);
}

void BarcodeReader::viewWillAppear(bool) {
    told_.clear();
    camera_->start({preview_, &CameraView::setAvailable});
}

void BarcodeReader::viewWillDisappear(bool) {
    camera_->stop();
    unread_ = {};
}

void BarcodeReader::takeFrame(const QImage& frame) {
    preview_->showFrame(frame);
    unread_ = frame;
    readNewestFrame();
}

void BarcodeReader::readNewestFrame() {
    if (isReading_ || unread_.isNull()) return;
    isReading_ = true;
    const Callback<void(const QList<Barcodes::Symbol>&)> done(this, [this](const QList<Barcodes::Symbol>& symbols) {
        isReading_ = false;
        // A result that arrives after the camera has stopped is dropped. The call below then takes
        // up a frame that came in during the search.
        if (camera_->isRunning() && !symbols.isEmpty()) tell(symbols);
        readNewestFrame();
    });
    GlobalQueue::post([done, frame = std::exchange(unread_, {}), switchedOff = switchedOff_] {
        MainQueue::post([done, symbols = Barcodes::read(frame, switchedOff)] { done(symbols); });
    });
}

void BarcodeReader::tell(const QList<Barcodes::Symbol>& symbols) {
    // lastSeen_ moves with each result that holds codes, new or not. So a code in steady sight is
    // told once, and again after a gap of three seconds.
    if (Clock::monotonic() - std::exchange(lastSeen_, Clock::monotonic()) > secondsUntilForgotten) told_.clear();
    const auto isNew = [this](const Barcodes::Symbol& symbol) { return !told_.contains(symbol.text); };
    if (std::ranges::none_of(symbols, isNew)) return;
    for (const Barcodes::Symbol& symbol : symbols) told_.append(symbol.text);
    onRead(symbols);
}
