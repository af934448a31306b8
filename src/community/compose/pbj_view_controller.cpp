#include "community/compose/pbj_view_controller.h"

#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "community/compose/pbj_strobe_view.h"
#include "platform/core/notifications.h"
#include "platform/device/application.h"
#include "toolkit/media/video_recorder.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/text/label.h"
#include "toolkit/window/status_bar.h"
#include "ui/base/closing.h"

void PBJViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    setNaviTitle(KQLanguage::get("RECORD.VIDEO"));
    button_ = addRightMenu(KQLanguage::get("START"), {this, &PBJViewController::doStartRecord});

    const Ref<View> page = containerView();
    page->setBackground(Qt::black);
    previewArea_ = make<View>(page->bounds().adjusted(0, 0, 0, -60));
    previewArea_->setIdentifier("RecorderPreview");
    const auto dock = page->addSubview(make<View>(QRectF(0, page->height() - 64, page->width(), 60)));
    dock->setAutoresizing(FlexibleTop);
    strobe_ = dock->addSubview(make<PBJStrobeView>(QPointF(15, 15)));
    tips_ = dock->addLabel(QRectF(30, 0, dock->width() - 30, 60), "12,#ffffff,center");
    showButtonAndTip(false);
}

void PBJViewController::viewWillAppear(bool animated) {
    KelbViewController::viewWillAppear(animated);
    strobe_->stop();
    const auto recorder = VideoRecorder::shared();
    previewArea_->addSubview(recorder->preview())->setFrame(previewArea_->bounds());
    recorder->delegate = this;
    recorder->startPreview();
}

void PBJViewController::viewDidAppear(bool animated) {
    KelbViewController::viewDidAppear(animated);
    StatusBar::setHidden(true);
}

void PBJViewController::viewWillDisappear(bool animated) {
    KelbViewController::viewWillDisappear(animated);
    Application::setKeepAwake(false);
    VideoRecorder::shared()->stopPreview();
}

KelbViewController::LeaveQuestion PBJViewController::leaveQuestion() const {
    if (!recording_) return {};
    return {KQLanguage::get("VIDEO.REC.DISCARD"), KQLanguage::get("CANCEL"), KQLanguage::get("DISCARD")};
}

void PBJViewController::showButtonAndTip(bool isRecording) {
    button_->setText(KQLanguage::get(isRecording ? "DONE" : "START"));
    tips_->setText(KQLanguage::get(isRecording ? "VIDEO.REC.TIPS.STOP" : "VIDEO.REC.TIPS.START"));
}

void PBJViewController::doStartRecord() {
    Application::setKeepAwake(!recording_);
    if (recording_) {
        finishingHUD_ = showHUD();
        return VideoRecorder::shared()->end();
    }
    showButtonAndTip(true);
    VideoRecorder::shared()->start();
}

void PBJViewController::sessionStarted() {
    containerView()->insertSubview(previewArea_, 0);
}

void PBJViewController::sessionStopped() {
    previewArea_->removeFromSuperview();
}

void PBJViewController::recordingStarted() {
    recording_ = true;
    strobe_->clear();
    strobe_->start();
}

void PBJViewController::recordingPaused() {
    strobe_->stop();
}

void PBJViewController::recordingResumed() {
    strobe_->start();
}

void PBJViewController::recordingEnded(const Result& result) {
    strobe_->stop();
    Application::setKeepAwake(false);
    // A recording can also break off by itself.
    const Ref<ProgressOverlay> hud = finishingHUD_ ? std::exchange(finishingHUD_, nullptr) : showHUD();
    if (result.errorCode == 0) return handOver(result.file, hud);
    recording_ = false;
    showButtonAndTip(false);
    strobe_->clear();
    hud->setText(result.errorCode == Result::cancelled ? KQLanguage::get("VIDEO.REC.CANCELLED")
                                                       : format(KQLanguage::get("VIDEO.REC.FAILED"), result.error));
    hud->hideAfter(3);
}

void PBJViewController::handOver(const Ref<TemporaryFile>& film, const Ref<ProgressOverlay>& hud) {
    hud->setText(KQLanguage::get("VIDEO.REC.SAVING"));
    const auto finish = [=, this](bool) {
        hud->hide();
        Notifications::post(Notify::videoRecordDone, film);
        closeScreen(*this);
    };
    VideoRecorder::saveToAlbum(film->path, {this, finish});
}
