/*
 * Shows live camera frames in a preview until the customer takes one, then offers that photo for
 * use or another try. Taking a photo does not stop the camera: it sets a flag that drops later
 * frames, so the last frame shown is the photo, and the same flag decides which pair of buttons is
 * visible. Using the photo reads the image back from the preview, turns it into a picker item on a
 * background queue and passes it to finish on the main queue.
 */
#include "toolkit/media/photo_camera.h"

#include "platform/device/camera.h"
#include "platform/device/device.h"
#include "platform/device/media_files.h"
#include "platform/queues/global_queue.h"
#include "platform/queues/main_queue.h"
#include "platform/store/folders.h"
#include "platform/store/whole_file.h"
#include "toolkit/controls/control_look.h"
#include "toolkit/controls/control_words.h"
#include "toolkit/media/camera_view.h"
#include "toolkit/view/button.h"
#include "toolkit/view/reading_direction.h"

namespace {

constexpr double barHeight = 120;
constexpr double shutterSide = 72;

Image shutterSign() {
    return Image::draw({shutterSide, shutterSide}, Device::current().drawingScale(), [](QPainter& painter) {
        const QPointF middle(shutterSide / 2, shutterSide / 2);
        painter.setRenderHint(QPainter::Antialiasing);
        painter.setPen(QPen(Qt::white, 4));
        painter.drawEllipse(middle, 33, 33);
        painter.setBrush(Qt::white);
        painter.drawEllipse(middle, 25, 25);
    });
}

// The file and the original hold the whole photo; only the edited image is cropped, to the largest
// square in the middle. A photo of 4000 by 3000 gives a side of 3000 at x 500, y 0, and the
// integer division keeps the offsets whole. When the write fails the item is still made, with no
// path in its file.
ImagePicker::Item itemOf(const Image& photo, bool edits) {
    const QString path = MediaFiles::newPath(Folders::temporary(), "jpg");
    const double side = std::min(photo.width(), photo.height());
    const QRectF square(int(photo.width() - side) / 2, int(photo.height() - side) / 2, side, side);
    return {.file = make<TemporaryFile>(WholeFile::write(path, photo.jpeg(0.92)) ? path : QString()),
            .original = photo,
            .edited = edits ? photo.cropped(square) : Image()};
}

}  // namespace

PhotoCamera::PhotoCamera(bool edits) : edits_(edits), camera_(make<Camera>()) {
    camera_->onFrame = {this, &PhotoCamera::takeFrame};
}

void PhotoCamera::viewDidLoad() {
    view()->setBackground(Qt::black);
    const QRectF room = view()->bounds().adjusted(0, 0, 0, -barHeight);
    const double side = std::min(room.width(), room.height());
    // In a view of 400 by 800 the room is 680 high, so the square has a side of 400 and begins at
    // y 140.
    const QRectF square(room.center() - QPointF(side, side) / 2, QSizeF(side, side));
    // It shows just what the app will get.
    preview_ = view()->addSubview(make<CameraView>(edits_ ? square : room));
    preview_->setMode(edits_ ? ContentMode::Fill : ContentMode::Fit);
    preview_->setAutoresizing(edits_ ? FlexibleMargins : FlexibleSize);

    const auto bar = view()->addSubview(make<View>(QRectF(0, room.bottom(), room.width(), barHeight)));
    bar->setAutoresizing(FlexibleWidth | FlexibleTop);
    addButtons(*bar);
    setTaken(false);
    // Stays off until takeFrame has shown a frame; before that a tap would offer an empty preview
    // for use.
    shutter_->setEnabled(false);
}

void PhotoCamera::addButtons(View& bar) {
    const auto place = [&bar](const Ref<Button>& button, double x, double width) {
        bar.addSubview(button)->setFrame(inReadingDirection({x, (barHeight - 50) / 2, width, 50}, bar));
        button->setAutoresizing(FlexibleLeft | FlexibleWidth | FlexibleRight);
        ControlLook::fitTitle(*button, 16);
        return button;
    };
    // The 44 points are two margins of 16 and a gap of 12. A bar 400 wide gives a half of 178, so
    // one button covers 16 to 194 and the other 206 to 384, while cancel ends at 134, clear of the
    // shutter that begins at 164.
    const double half = (bar.width() - 44) / 2;
    cancel_ = place(ControlLook::button(ControlWords::cancel(), Font(16), Qt::white, {this, [this] { finish({}); }}), 8,
                    half - shutterSide / 2 - 16);
    retake_ = place(ControlLook::filledButton(ControlWords::retake(), Qt::white, ControlLook::darkCard,
                                              {this, [this] { setTaken(false); }}),
                    16, half);
    use_ = place(ControlLook::filledButton(ControlWords::usePhoto(), Qt::white, ControlLook::accent,
                                           {this, &PhotoCamera::usePhoto}),
                 half + 28, half);
    shutter_ = bar.addSubview(ControlLook::signButton("Shutter", shutterSign(), {this, [this] { setTaken(true); }}));
    shutter_->setSize({shutterSide, shutterSide});
    shutter_->setCenter(bar.bounds().center());
    shutter_->setAutoresizing(FlexibleMargins);
}

void PhotoCamera::viewWillAppear(bool) {
    camera_->start({preview_, &CameraView::setAvailable});
}

void PhotoCamera::viewWillDisappear(bool) {
    camera_->stop();
}

void PhotoCamera::takeFrame(const QImage& frame) {
    // This is what freezes the photo; after a retake the next frame simply replaces it.
    if (isTaken_) return;
    preview_->showFrame(frame);
    shutter_->setEnabled(true);
}

void PhotoCamera::setTaken(bool taken) {
    isTaken_ = taken;
    for (const Ref<Button>& button : {cancel_, shutter_}) button->setHidden(taken);
    for (const Ref<Button>& button : {retake_, use_}) button->setHidden(!taken);
}

void PhotoCamera::usePhoto() {
    // A second tap during the work would otherwise finish the picking twice.
    view()->setUserInteraction(false);
    const Callback<void(const QList<Item>&)> done(this, &PhotoCamera::finish);
    // Captures are worked out where their lambda is built: the drawn image here, before posting,
    // and itemOf on the global queue, which keeps the encoding and the file write off the main
    // queue.
    GlobalQueue::post([done, photo = preview_->drawnImage(), edits = edits_] {
        MainQueue::post([done, item = itemOf(photo, edits)] { done({item}); });
    });
}
