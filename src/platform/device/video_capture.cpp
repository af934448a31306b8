/*
 * Runs the camera preview and films from it, moving through Idle, Recording, Paused and Ending.
 * With a camera session, a QMediaRecorder writes into a temporary file; without one, only the
 * state changes until end() asks the script for a film. Both ways meet in finish(), which returns
 * to Idle and posts the result. The preview has to be running before start(), and delegate calls
 * are posted to the main queue rather than made directly.
 */
#include "platform/device/video_capture.h"

#include <QAudioInput>
#include <QMediaCaptureSession>
#include <QMediaFormat>
#include <QMediaRecorder>

#include "platform/device/camera.h"
#include "platform/device/media_files.h"
#include "platform/kits/kit.h"
#include "platform/queues/main_queue.h"
#include "platform/store/folders.h"

// Members die in reverse order, so the writer goes first, while the microphone and the file it
// uses still exist.
struct VideoCapture::Recorder {
    Ref<TemporaryFile> file = make<TemporaryFile>(MediaFiles::newPath(Folders::temporary(), "mp4"));
    QAudioInput microphone;
    QMediaRecorder writer;
};

VideoCapture::VideoCapture() : camera_(make<Camera>()) {
    camera_->onFrame = {this, [this](const QImage& frame) { onFrame(frame); }};
}

// Defined here because the unique_ptr needs the complete Recorder to delete it.
VideoCapture::~VideoCapture() = default;

void VideoCapture::startPreview() {
    if (camera_->isRunning()) return;
    camera_->stop();
    camera_->start({this, [this](bool started) {
                        if (started) tell(&VideoCaptureDelegate::sessionStarted);
                    }});
}

void VideoCapture::stopPreview() {
    // Before the camera stops, so that the recorder is gone first and the end of the recording is
    // posted ahead of sessionStopped.
    if (state_ != State::Idle) finish({.errorCode = Result::cancelled, .error = "The recording was cancelled."});
    if (camera_->isRunning()) tell(&VideoCaptureDelegate::sessionStopped);
    camera_->stop();
}

void VideoCapture::start() {
    if (state_ != State::Idle) return;
    if (!camera_->isRunning()) return finish({.errorCode = Result::failed, .error = "The camera is not running."});
    state_ = State::Recording;
    // Without a session no recorder is made, and a null recorder_ later sends end() to the script.
    if (camera_->session()) startRecorder();
    tell(&VideoCaptureDelegate::recordingStarted);
}

void VideoCapture::pause() {
    if (state_ != State::Recording) return;
    state_ = State::Paused;
    if (recorder_) recorder_->writer.pause();
    tell(&VideoCaptureDelegate::recordingPaused);
}

void VideoCapture::resume() {
    if (state_ != State::Paused) return;
    state_ = State::Recording;
    if (recorder_) recorder_->writer.record();
    tell(&VideoCaptureDelegate::recordingResumed);
}

void VideoCapture::end() {
    if (state_ != State::Recording && state_ != State::Paused) return;
    state_ = State::Ending;
    // The state stays Ending until the writer reports that it has stopped; the posted check then
    // finishes.
    if (recorder_) return recorder_->writer.stop();
    takeScriptedFilm();
}

void VideoCapture::startRecorder() {
    recorder_ = std::make_unique<Recorder>();
    QMediaRecorder* writer = &recorder_->writer;
    camera_->session()->setAudioInput(&recorder_->microphone);
    camera_->session()->setRecorder(writer);

    QMediaFormat format(QMediaFormat::MPEG4);
    format.setVideoCodec(QMediaFormat::VideoCodec::H264);
    format.setAudioCodec(QMediaFormat::AudioCodec::AAC);
    writer->setMediaFormat(format);
    writer->setOutputLocation(QUrl::fromLocalFile(recorder_->file->path));

    // In a turn of its own, since finishing destroys the writer.
    const auto finishWhenStopped = [this, writer] {
        MainQueue::post(this, [this, writer] {
            // The recording may have been finished since the post, by stopPreview() or by the
            // other signal. The writer is only compared here, not used, until it is known to be
            // the current one.
            if (!recorder_ || &recorder_->writer != writer) return;
            // Tested before the state, so that a writer stopped by an error does not pass for a
            // finished film.
            if (writer->error()) return finish({.errorCode = Result::failed, .error = writer->errorString()});
            if (writer->recorderState() == QMediaRecorder::StoppedState) finish({.file = recorder_->file});
        });
    };
    QObject::connect(writer, &QMediaRecorder::recorderStateChanged, writer, finishWhenStopped);
    QObject::connect(writer, &QMediaRecorder::errorOccurred, writer, finishWhenStopped);
    writer->record();
}

void VideoCapture::takeScriptedFilm() {
    Kit::ask("videoCapture.end", {},
             {this, [this](const KitAnswer& answer) {
                  // stopPreview() may have cancelled while the script was asked; its late answer
                  // is then dropped.
                  if (state_ != State::Ending) return;
                  if (!answer.isDone())
                      return finish({.errorCode = answer.isCancelled() ? Result::cancelled : Result::failed,
                                     .error = answer.error});
                  const auto copy = make<TemporaryFile>(MediaFiles::copy(answer.value.toText(), Folders::temporary()));
                  if (copy->path.isEmpty())
                      return finish({.errorCode = Result::failed, .error = "The film could not be written."});
                  finish({.file = copy});
              }});
}

void VideoCapture::finish(const Result& result) {
    state_ = State::Idle;
    if (recorder_) {
        // Keeps the writer's destruction from signalling back into finishWhenStopped.
        recorder_->writer.disconnect();
        recorder_.reset();
    }
    // Captures copies and not this object, so the result can still be delivered after the capture
    // is gone.
    MainQueue::post([delegate = delegate, result] {
        if (delegate) delegate->recordingEnded(result);
    });
}

void VideoCapture::tell(void (VideoCaptureDelegate::*step)()) {
    MainQueue::post([delegate = delegate, step] {
        // Holds the delegate for the length of the call.
        if (const auto held = delegate.hold()) (held.pointer->*step)();
    });
}
