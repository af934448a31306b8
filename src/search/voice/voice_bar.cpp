/*
 * Turns what the record button reports into messages on a panel over the search overlay, and hands
 * a recognized text on for searching. A recording runs from willRecord, which clears the last
 * outcome, through speakStart to a text or an error. awaitsText_ and pendingSearch_ tie these
 * steps together: forgetRecording resets both, so a text or error that comes later is dropped. The
 * panel is a child of the bar's superview, so the bar must stand in the overlay for a message to
 * be seen.
 */
#include "search/voice/voice_bar.h"

#include "analytics/kq_analytics.h"
#include "app/core/kq_language.h"
#include "platform/device/device.h"
#include "platform/device/sound.h"
#include "search/overlay/search_bar.h"
#include "search/voice/record_button.h"
#include "toolkit/motion/animation.h"
#include "toolkit/text/keyboard.h"
#include "toolkit/text/label.h"

namespace {

constexpr int longestRecording = 60;
constexpr double secondsOfResult = 2;
constexpr double secondsOfMessage = 3;

Ref<Label> addStateLine(View& state, int line, const Style& style, const QString& text) {
    return state.addLabel({0, 40.0 * line, state.width(), 40}, style, text);
}

}  // namespace

bool VoiceBar::isOffered() {
    return Device::current().isSystemAtLeast("10.0") && !Device::current().isPad();
}

VoiceBar::VoiceBar(double width) : View({0, Keyboard::frame().top() - barHeight, width, barHeight}) {
    setCss("#F9F9F9");
    const auto button = addSubview(make<RecordButton>(QRectF(50, 5, width - 100, 30), longestRecording));
    button->willRecord = {this, &VoiceBar::forgetRecording};
    button->speakStart = {this, &VoiceBar::showRecognizing};
    button->speakError = {this, [this] {
                              if (awaitsText_) showFailure("voice_search_fail", KQLanguage::get("SPEAK.STATE.ERROR"));
                          }};
    button->speakVoiceShort = {
        this, [this] { showFailure("voice_search_short", KQLanguage::get("SPEAK.STATE.VOICE.SHORT")); }};
    button->endRecord = [](const QByteArray& sound) { Sound::playData(sound); };
    button->speakSuccess = {this, &VoiceBar::showRecognized};
    Keyboard::onChange().add(this, [this](const Keyboard::Change& change) {
        animate(change.seconds, [&] { setBottom(change.after.top()); });
    });
}

void VoiceBar::forgetRecording() {
    awaitsText_ = false;
    pendingSearch_.cancel();
    removeSpeakStateView();
}

void VoiceBar::showRecognizing() {
    awaitsText_ = true;
    drawSpeakState(KQLanguage::get("SPEAK.STATE.RECOGNITION"));
    MainQueue::after(secondsOfMessage, this, &VoiceBar::removeSpeakStateView);
}

void VoiceBar::showFailure(const QString& event, const QString& message) {
    KQAnalytics::logEvent("Search", event);
    drawSpeakState(message);
    int line = 2;
    addStateLine(*speakStateView_, line, "16,#accent,center", KQLanguage::get("SPEAK.STATE.CAN.SPEAK"));
    for (const QString& word : hotWords().mid(0, 4))
        addStateLine(*speakStateView_, ++line, "16,#B6B6B6,center", word)->onTap(this, [this, word] {
            onHotWord(word);
        });
    MainQueue::after(secondsOfMessage, this, &VoiceBar::removeSpeakStateView);
}

void VoiceBar::showRecognized(const QString& text) {
    if (!awaitsText_) return;
    KQAnalytics::logEvent("Search", "voice_search_success");
    drawSpeakState(text);
    // A further result replaces the search that still waits, so only the latest text reaches
    // onRecognized.
    pendingSearch_.cancel();
    pendingSearch_ = MainQueue::after(secondsOfResult, this, [this, text] {
        onRecognized(text);
        removeSpeakStateView();
    });
}

void VoiceBar::drawSpeakState(const QString& message) {
    removeSpeakStateView();
    const Ref<View> overlay = superview();
    // Made even without an overlay, because showFailure goes on to write lines on it.
    speakStateView_ = make<View>(QRectF(0, SearchBar::barHeight, width(), 0));
    speakStateView_->setIdentifier("Search.speakState");
    speakStateView_->setBackground(QColor::fromRgbF(1, 1, 1, 0.9));
    speakStateView_->onTap(this, &VoiceBar::removeSpeakStateView);
    addStateLine(*speakStateView_, 1, "18,black,center", message);
    if (overlay) overlay->addSubview(speakStateView_)->setHeight(overlay->height() - SearchBar::barHeight);
}

void VoiceBar::removeSpeakStateView() {
    // The member is emptied before the view goes, so timers, taps and redraws may call this in any
    // order, also when nothing is shown.
    if (speakStateView_) std::exchange(speakStateView_, nullptr)->removeFromSuperview();
}
