#pragma once

#include <QStringList>

#include "platform/queues/main_queue.h"
#include "toolkit/view/view.h"

// The search overlay's hold-to-speak bar. It rides on the keyboard, and tells over the panel what became of a
// recording.
class VoiceBar : public View {
public:
    static constexpr double barHeight = 40;

    // On phones from system 10 on.
    static bool isOffered();

    explicit VoiceBar(double width);

    // What was spoken is neither shown nor searched any more: the overlay closes, or the customer speaks again.
    void forgetRecording();

    // The first of them are proposed when nothing was understood.
    Callback<QStringList()> hotWords;
    Callback<void(const QString& word)> onHotWord;
    // After the customer has had time to read it.
    Callback<void(const QString& text)> onRecognized;

private:
    void showRecognizing();
    void showFailure(const QString& event, const QString& message);
    void showRecognized(const QString& text);
    void drawSpeakState(const QString& message);
    void removeSpeakStateView();

    Ref<View> speakStateView_;
    bool awaitsText_ = false;
    Timer pendingSearch_;
};
