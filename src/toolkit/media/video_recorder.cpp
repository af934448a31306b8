/*
 * Keeps one shared recorder for each app, made at the first request, and sends the frames it
 * captures to its own camera view, which callers place on their screens.
 */
#include "toolkit/media/video_recorder.h"

#include "platform/core/per_app.h"
#include "platform/device/album.h"
#include "platform/device/camera.h"
#include "platform/device/permission.h"
#include "toolkit/media/camera_view.h"

namespace {

PerApp<Ref<VideoRecorder>> recorder;

}  // namespace

Ref<VideoRecorder> VideoRecorder::shared() {
    if (!*recorder) *recorder = make<VideoRecorder>();
    return *recorder;
}

VideoRecorder::VideoRecorder() : preview_(make<CameraView>()) {
    onFrame = {preview_, &CameraView::showFrame};
}

VideoRecorder::~VideoRecorder() = default;

Ref<View> VideoRecorder::preview() const {
    // Checked again at each call, so a changed permission shows when the preview is next asked
    // for. Any state but a refusal counts as available.
    preview_->setAvailable(Camera::isAvailable() &&
                           Permission::state(Permission::Kind::Camera) != Permission::State::Refused);
    return preview_;
}

void VideoRecorder::saveToAlbum(const QString& file, const Callback<void(bool)>& completion) {
    Album::save(file, completion);
}
