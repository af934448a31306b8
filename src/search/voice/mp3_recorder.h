#pragma once

#include <QString>

#include "platform/queues/main_queue.h"

class SoundRecorder;

// Records the customer's voice into a temporary file, meters it, and has it turned into text. Nothing is uploaded.
class Mp3Recorder : public Counted {
public:
    Mp3Recorder();
    ~Mp3Recorder() override;

    void startRecord();
    // These two do nothing unless it records. A cancelled recording is thrown away without a word.
    void stopRecord();
    void cancelRecord();

    static QString cafPath();
    // The place for a converted copy of the recording.
    static QString mp3Path();
    static void deleteMp3Cache();

    // Ten times a second; the volume is smoothed and lies between 0 and 1.
    Callback<void(double seconds, double volume)> recording;
    // The recording was too short.
    Callback<> failRecord;
    Callback<> speakBeingConvertedToText, speakToTextError;
    Callback<void(const QString& text)> speakToTextSuccess;

private:
    void countVoiceTime();
    void speachToText();

    const Ref<SoundRecorder> recorder_;
    Timer playTimer_;
    int ticks_ = 0;
    double lowPassResults_ = 0;
};
