/*
 * Records speech into one temporary file, reports time and volume by a timer, and then gives the
 * file to the speech recogniser. The active timer is the mark that a recording runs, and both ways
 * of ending one check it first. A recording that is long enough goes on to recognition, whose
 * outcome arrives through the callbacks.
 */
#include "search/voice/mp3_recorder.h"

#include <QDir>
#include <QFile>
#include <cmath>

#include "platform/device/sound_recorder.h"
#include "platform/device/speech.h"
#include "platform/store/folders.h"
#include "user/language/language_handler.h"

namespace {

constexpr double ticksPerSecond = 10;
constexpr double shortestSeconds = 1;

QString spokenLocale() {
    const QString key = LanguageHandler::languageKey();
    if (key.isEmpty()) return "en";
    // The app's own key for Japanese isn't a standard language tag; the language code is "ja".
    return key == "jp-JP" ? "ja-JP" : key;
}

}  // namespace

Mp3Recorder::Mp3Recorder() : recorder_(make<SoundRecorder>(cafPath())) {}

Mp3Recorder::~Mp3Recorder() = default;

QString Mp3Recorder::cafPath() {
    return QDir(Folders::temporary()).filePath("tmp.wav");
}

QString Mp3Recorder::mp3Path() {
    return QDir(Folders::temporary()).filePath("mp3.caf");
}

void Mp3Recorder::deleteMp3Cache() {
    QFile::remove(mp3Path());
}

// Without a microphone the recorder's time stays 0, and the press ends as too short.
void Mp3Recorder::startRecord() {
    // Ends a recording that still runs, so that there is never a second timer.
    cancelRecord();
    recorder_->deleteFile();
    recorder_->start();
    ticks_ = 0;
    playTimer_ = MainQueue::every(1 / ticksPerSecond, this, &Mp3Recorder::countVoiceTime);
}

void Mp3Recorder::countVoiceTime() {
    // Turns decibels into a share of full amplitude: 0 becomes 1, and -20 becomes 0.1.
    const double amplitude = std::pow(10, recorder_->peakPower() / 20);
    // Each tick moves the volume by a twentieth towards the new value: from 0, a steady 1 gives
    // 0.05 and then 0.0975.
    lowPassResults_ = 0.05 * amplitude + 0.95 * lowPassResults_;
    recording(++ticks_ / ticksPerSecond, lowPassResults_);
}

void Mp3Recorder::stopRecord() {
    // A second stop, as when the finger lifts after the time ran out, ends here.
    if (!playTimer_.isActive()) return;
    // Exactly one second still counts as too short.
    if (recorder_->time() <= shortestSeconds) {
        cancelRecord();
        return failRecord();
    }
    std::exchange(playTimer_, {}).stop();
    recorder_->stop();
    speachToText();
}

void Mp3Recorder::cancelRecord() {
    if (!playTimer_.isActive()) return;
    std::exchange(playTimer_, {}).stop();
    recorder_->stop();
    recorder_->deleteFile();
}

void Mp3Recorder::speachToText() {
    const Ref<Speech> recognizer = Speech::recognizer(spokenLocale());
    speakBeingConvertedToText();
    if (!recognizer) return speakToTextError();
    const auto hear = [this](const Speech::Result& result) {
        // A result that is neither final nor an error is passed over.
        if (result.isFinal)
            speakToTextSuccess(result.text);
        else if (!result.error.isEmpty())
            speakToTextError();
    };
    recognizer->recognize(cafPath(), {this, hear});
}
