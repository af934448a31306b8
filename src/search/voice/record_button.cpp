/*
 * Makes a voice search out of holding a button: pressing starts the recorder, letting go inside
 * has the sound recognised, and letting go outside discards it. The display belongs to the button
 * but lies over the root view. The recorder's ticks come back to recording, which moves the level
 * and ends the press when the time is up.
 */
#include "search/voice/record_button.h"

#include "analytics/kq_analytics.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "search/voice/mp3_recorder.h"
#include "search/voice/speak_hud.h"
#include "toolkit/screens/navigation_controller.h"

namespace {

Ref<View> rootView() {
    return IContext::getCtx()->rootNavController->view();
}

}  // namespace

// The root stack must be there before a button is made, since the display takes its size from it.
RecordButton::RecordButton(QRectF frame, int maxTime)
    : Button(frame), maxTime_(maxTime), mp3_(make<Mp3Recorder>()), speakHUD_(make<SpeakHUD>(rootView()->bounds())) {
    setIdentifier("Search.speak");
    setBackgroundImage(Image::named("ic_btn_nor"));
    setBackgroundImage(Image::named("ic_btn_pre"), Look::Highlighted);
    setImage(Image::named("ic_microphone_small"));
    setInsets({5, 5, 5, 5});
    setFont(Font(13));
    setTitle(KQLanguage::get("SPEAK.HOLD.SPEAK"));
    setTitleColor(Qt::black);
    setTitleColor(Qt::black, Look::Highlighted);

    onDown = {this, [this] { startRecord(); }};
    onTap(this, [this] { stopRecord(); });
    onUpOutside = onCancel = {this, [this] { cancelRecord(); }};
    onDragOut = {this, [this] { RemindDragExit(); }};
    onDragIn = {this, [this] { RemindDragEnter(); }};
    connectRecorder();
}

RecordButton::~RecordButton() {
    // The display isn't a child of the button, so it would stay on the screen without this.
    speakHUD_->hiddenHUD();
}

void RecordButton::connectRecorder() {
    mp3_->recording = {this, &RecordButton::recording};
    // The lambdas look the public callbacks up only when they are called, so the owner can set
    // them after construction.
    mp3_->failRecord = {this, [this] { speakVoiceShort(); }};
    mp3_->speakBeingConvertedToText = {this, [this] { speakStart(); }};
    mp3_->speakToTextError = {this, [this] { speakError(); }};
    mp3_->speakToTextSuccess = {this, [this](const QString& text) { speakSuccess(text); }};
}

void RecordButton::startRecord() {
    KQAnalytics::logEvent("Search", "voice_search_click");
    willRecord();
    mp3_->startRecord();
    speakHUD_->showHUD(*rootView());
    // The last press may have ended outside and left the cancel face showing.
    speakHUD_->setResumeRecording();
}

void RecordButton::stopRecord() {
    mp3_->stopRecord();
    speakHUD_->hiddenHUD();
}

void RecordButton::cancelRecord() {
    KQAnalytics::logEvent("Search", "voice_search_cancel");
    mp3_->cancelRecord();
    speakHUD_->hiddenHUD();
}

void RecordButton::RemindDragExit() {
    // Only the display changes; the recording goes on, and the finger can still come back.
    speakHUD_->setCancel();
    dragExit();
}

void RecordButton::RemindDragEnter() {
    speakHUD_->setResumeRecording();
    dragEnter();
}

void RecordButton::recording(double seconds, double volume) {
    if (seconds >= maxTime_) return stopRecord();
    // A volume of 0.3 gives level 6; from 0.5 upwards it stays at 10.
    speakHUD_->setSpeakVoice(qRound(std::min(volume * 20, 10.0)));
}
