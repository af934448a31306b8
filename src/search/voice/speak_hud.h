#pragma once

#include "toolkit/view/view.h"

// The dark square that shows how loud the customer speaks, or that letting go will cancel. It veils what is under it.
class SpeakHUD : public View {
public:
    explicit SpeakHUD(QRectF frame);

    void showHUD(View& parent);
    void hiddenHUD() { removeFromSuperview(); }

    // Shows the loudness again; shows that letting go will cancel.
    void setResumeRecording();
    void setCancel();
    // From 0 to 10. Below 4 the bars stay as they are.
    void setSpeakVoice(int level);

private:
    void drawSpeakingFace(View& square);
    void drawCancelFace(View& square);
    void drawBars(int count);

    Ref<View> veil_, defaultView_, voiceView_, cancelView_;
};
