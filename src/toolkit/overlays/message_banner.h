#pragma once

#include "platform/queues/main_queue.h"
#include "toolkit/window/window.h"

// A note that drops in at the top of the screen and goes by itself. One shows at a time; the others wait their turn.
class MessageBanner : public Window {
public:
    enum class Tone { Message, Success, Warning, Error };

    struct Message {
        QString title;
        QString subtitle;
        // Without one, a sign for the tone.
        Image picture;
        Tone tone = Tone::Message;
        // 0: five seconds.
        double seconds = 0;
        // By a tap, which still runs `onTap`, or by a swipe.
        bool canBeDismissed = true;
        Callback<> onTap;
    };

    static void post(const Message& message);

    explicit MessageBanner(const Message& message);

private:
    static void showNext();

    double arrange();
    void dropIn();
    void dismiss();
    void didTap();

    Message message_;
    Ref<View> card_, picture_;
    Ref<Label> title_, subtitle_;
    Timer end_;
    bool isGoing_ = false;
};
