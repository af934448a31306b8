#pragma once

#include "platform/device/video_capture.h"
#include "ui/base/kelb_view_controller.h"

class PBJStrobeView;

// The camera on which a customer records the film for a post. A finished film is saved to the album and announced
// with Notify::videoRecordDone; then the screen closes.
class PBJViewController : public KelbViewController, public VideoCaptureDelegate {
public:
    void viewDidLoad() override;
    void viewWillAppear(bool animated) override;
    void viewDidAppear(bool animated) override;
    void viewWillDisappear(bool animated) override;
    LeaveQuestion leaveQuestion() const override;

private:
    void doStartRecord();
    void showButtonAndTip(bool isRecording);
    void handOver(const Ref<TemporaryFile>& film, const Ref<ProgressOverlay>& hud);

    void sessionStarted() override;
    void sessionStopped() override;
    void recordingStarted() override;
    void recordingPaused() override;
    void recordingResumed() override;
    void recordingEnded(const Result& result) override;

    Ref<View> previewArea_;
    Ref<PBJStrobeView> strobe_;
    Ref<Label> tips_, button_;
    // From "DONE" until the camera has ended the film.
    Ref<ProgressOverlay> finishingHUD_;
    bool recording_ = false;
};
