#pragma once

#include "platform/core/callback.h"
#include "platform/store/temporary_file.h"

class Camera;
class QImage;

class VideoCaptureDelegate {
public:
    // The file, or an error with its code.
    struct Result {
        static constexpr int cancelled = 100;
        static constexpr int failed = 101;

        Ref<TemporaryFile> file;
        int errorCode = 0;
        QString error;
    };

    virtual ~VideoCaptureDelegate() = default;

    virtual void sessionStarted() {}
    virtual void sessionStopped() {}
    virtual void recordingStarted() {}
    virtual void recordingPaused() {}
    virtual void recordingResumed() {}
    virtual void recordingEnded(const Result& result) {}
};

// Films with the camera, with sound, as H.264. The delegate hears of each step in a later turn. With a fed camera
// the script's "videoCapture.end" names the film that was taken.
class VideoCapture : public Counted {
public:
    VideoCapture();
    ~VideoCapture() override;

    void startPreview();
    // Cancels a recording that runs.
    void stopPreview();

    void start();
    void pause();
    void resume();
    void end();

    Weak<VideoCaptureDelegate> delegate;
    Callback<void(const QImage&)> onFrame;

private:
    using Result = VideoCaptureDelegate::Result;
    enum class State { Idle, Recording, Paused, Ending };
    struct Recorder;

    void startRecorder();
    void takeScriptedFilm();
    void finish(const Result& result);
    void tell(void (VideoCaptureDelegate::*step)());
    bool diesOnMainThread() const override { return true; }

    Ref<Camera> camera_;
    std::unique_ptr<Recorder> recorder_;
    State state_ = State::Idle;
};
