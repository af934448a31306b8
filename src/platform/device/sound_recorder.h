#pragma once

#include "platform/core/ref.h"

class QAudioSource;

// Records the microphone into a WAV file.
class SoundRecorder : public Counted {
public:
    explicit SoundRecorder(const QString& file);
    ~SoundRecorder() override;

    // No without a microphone, unless the demo's stand-in for the recogniser is there: silence serves that one.
    bool start();
    // Writes the file, and says whether that succeeded.
    bool stop();
    void deleteFile();

    // Seconds since the start; 0 once stopped.
    double time() const;
    // Of the newest samples, in decibels: 0 is the loudest, -160 silence.
    double peakPower() const;

    // What running recorders hear in place of a microphone: one channel, 16,000 samples a second.
    static void feed(const QList<qint16>& samples);

private:
    bool openMicrophone();
    void hear(const QByteArray& samples);

    QString file_;
    std::unique_ptr<QAudioSource> microphone_;
    std::optional<double> startTime_;
    QByteArray samples_;
    int peak_ = 0;
};
