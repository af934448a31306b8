#pragma once

#include "platform/core/callback.h"

class QImage;
class QMediaCaptureSession;

// The camera's picture, frame by frame on the main thread.
class Camera : public Counted {
public:
    Camera();
    ~Camera() override;

    static bool isAvailable();

    // Asks for the permission first. No without it or without a camera; nothing at all after a `stop()` meanwhile.
    void start(const Callback<void(bool started)>& completion = {});
    void stop();
    bool isRunning() const { return isRunning_; }
    Callback<void(const QImage&)> onFrame;

    // Of the desktop's camera while it runs, else null.
    QMediaCaptureSession* session() const;

    // Gives the device a camera that sees this picture, now and whenever it is started.
    static void feed(const QImage& picture);

private:
    struct Hardware;

    bool open();
    void show(const QImage& frame);
    bool diesOnMainThread() const override { return true; }

    std::unique_ptr<Hardware> hardware_;
    bool isRunning_ = false;
    int stops_ = 0;
};
