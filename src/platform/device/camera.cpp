/*
 * Passes frames to `onFrame` from one of two sources: pictures given to `feed`, or the desktop's
 * camera through Qt. `start` asks for the permission, then `open` picks the source, a fed camera
 * first. Both sources end in `show`, which drops frames unless the camera runs.
 */
#include "platform/device/camera.h"

#include <QCamera>
#include <QMediaCaptureSession>
#include <QMediaDevices>
#include <QVideoFrame>
#include <QVideoSink>

#include "platform/core/listeners.h"
#include "platform/core/per_app.h"
#include "platform/device/device.h"
#include "platform/device/permission.h"
#include "platform/queues/main_queue.h"

namespace {

struct Feed {
    QImage picture;
    Listeners<const QImage&> cameras;
};

PerApp<Feed> fed;

}  // namespace

// Members end in reverse order, so the session goes before the camera and the sink that it was
// given.
struct Camera::Hardware {
    QVideoSink sink;
    QCamera camera;
    QMediaCaptureSession session;
    bool isFrameQueued = false;
};

Camera::Camera() = default;

Camera::~Camera() = default;

bool Camera::isAvailable() {
    const Device& device = Device::current();
    return device.hasFedCamera || (device.reachesDesktop && !QMediaDevices::videoInputs().isEmpty());
}

void Camera::start(const Callback<void(bool)>& completion) {
    Permission::ask(Permission::Kind::Camera, {this, [this, completion, stops = stops_](bool allowed) {
                                                   // If the count was 0 at `start` and a `stop()` has
                                                   // made it 1, this answer is dropped and the
                                                   // completion is not called.
                                                   if (stops != stops_) return;
                                                   // Asks `isRunning_` first, so that a second start
                                                   // does not build the hardware again.
                                                   isRunning_ = isRunning_ || (allowed && open());
                                                   completion(isRunning_);
                                                   // A picture fed before the start would otherwise
                                                   // stay unseen. If the completion stops the camera,
                                                   // `show` drops it.
                                                   if (!fed->picture.isNull()) show(fed->picture);
                                               }});
}

void Camera::stop() {
    ++stops_;
    isRunning_ = false;
    hardware_.reset();
}

QMediaCaptureSession* Camera::session() const {
    return hardware_ ? &hardware_->session : nullptr;
}

void Camera::feed(const QImage& picture) {
    Device::current().hasFedCamera = true;
    fed->picture = picture;
    fed->cameras(picture);
}

bool Camera::open() {
    if (!isAvailable()) return false;
    if (Device::current().hasFedCamera) {
        fed->cameras.add(this, &Camera::show);
        return true;
    }
    hardware_ = std::make_unique<Hardware>();
    hardware_->session.setCamera(&hardware_->camera);
    hardware_->session.setVideoSink(&hardware_->sink);
    // Shown in a turn of its own, since the receiver may stop the camera; frames that come meanwhile are skipped.
    QObject::connect(&hardware_->sink, &QVideoSink::videoFrameChanged, &hardware_->sink, [this] {
        // The first frame finds false and queues a turn; later ones find true and return until
        // that turn has begun. The turn shows the sink's newest frame, not the one that queued it.
        if (std::exchange(hardware_->isFrameQueued, true)) return;
        MainQueue::post(this, [this] {
            // `stop()` may have ended the hardware since this turn was queued.
            if (!hardware_) return;
            hardware_->isFrameQueued = false;
            show(hardware_->sink.videoFrame().toImage());
        });
    });
    hardware_->camera.start();
    return true;
}

void Camera::show(const QImage& frame) {
    if (isRunning_ && !frame.isNull()) onFrame(frame);
}
