#pragma once

#include "toolkit/view/button.h"

class Mp3Recorder;
class SpeakHUD;

// Records while it is held. Let go inside, it has the recording recognised; outside, it throws it away.
class RecordButton : public Button {
public:
    // After `maxTime` seconds it acts as if it were let go.
    RecordButton(QRectF frame, int maxTime);
    ~RecordButton() override;

    // Hands a converted recording to `endRecord`.
    void endConvertWithData(const QByteArray& sound) { endRecord(sound); }

    Callback<void(const QByteArray& sound)> endRecord;
    Callback<> willRecord;
    // The finger has left the button, or come back.
    Callback<> dragExit, dragEnter;
    Callback<> speakStart, speakError, speakVoiceShort;
    Callback<void(const QString& text)> speakSuccess;

private:
    void connectRecorder();
    void startRecord();
    void stopRecord();
    void cancelRecord();
    void RemindDragExit();
    void RemindDragEnter();
    void recording(double seconds, double volume);

    const int maxTime_;
    const Ref<Mp3Recorder> mp3_;
    const Ref<SpeakHUD> speakHUD_;
};
