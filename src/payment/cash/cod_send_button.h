#pragma once

#include "platform/queues/main_queue.h"
#include "toolkit/text/label.h"

// Asks for an SMS, and then counts the seconds until it may again. All of them count towards the same moment.
class CodSendButton : public Label {
public:
    CodSendButton(QRectF frame, const Action& action);

    void startCountdown();

private:
    void update();

    Timer timer_;
};
