#pragma once

#include "platform/queues/main_queue.h"
#include "toolkit/view/view.h"

// The other ways to reach the shop, below the contact form: e-mail, telephone and live chat.
class ContactChannels : public View {
public:
    // The chat is about that order, unless the id is empty.
    ContactChannels(double width, const QString& orderId);

private:
    struct Channel {
        Ref<View> row, icon;
        Ref<Label> value;
    };

    Channel addChannel(const QString& icon, const QString& title, const QString& value, const QString& note);
    void blink();
    void openLiveChat();

    const QString orderId_;
    Channel chat_;
    Timer blinking_;
    int blinks_ = 0;
};
