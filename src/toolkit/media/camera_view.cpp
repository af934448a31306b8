/*
 * Draws each frame handed to it as its image, and lays a notice over it when there is no camera.
 */
#include "toolkit/media/camera_view.h"

#include "toolkit/controls/control_look.h"
#include "toolkit/controls/control_words.h"

CameraView::CameraView(QRectF frame) : ImageView(frame, {}, ContentMode::Fill) {
    setIdentifier("CameraView");
    setBackground(Qt::black);
    setClips(true);
    notice_ = addSubview(ControlLook::label(ControlWords::noCamera(), Font(16), ControlLook::faintInk));
    notice_->pinEdges({32, 0, 32, 0});
    // Hidden until setAvailable(false), so it does not flash up while the camera starts.
    notice_->setHidden(true);
}

void CameraView::showFrame(const QImage& frame) {
    setImage(Image(frame));
}

void CameraView::setAvailable(bool available) {
    notice_->setHidden(available);
}
