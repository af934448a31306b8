#pragma once

#include "platform/core/main_queue.h"
#include "toolkit/view/label.h"

// Asks for an SMS, and then counts the seconds until it may again. All of them count towards the same moment.
class CodSendButton : public Label {
public:
    CodSendButton(QRectF frame, const Action& action);

    void startCountdown();

private:
    void update();

    Timer timer_;
};
