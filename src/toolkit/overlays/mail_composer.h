#pragma once

#include <QString>

#include "platform/core/callback.h"

// Hands a prepared mail to the desktop's mail program, which never tells what became of it.
class MailComposer {
public:
    enum class Result { Cancelled, Saved, Sent, Failed, HandedOver, Other };

    struct Mail {
        QString recipient;
        QString subject;
        QString html;
    };

    static bool canSend();
    // `HandedOver` when the program has taken it. Tests can script "mail.compose": "sent", "saved", another word,
    // cancelled or failed.
    static void compose(const Mail& mail, Callback<void(Result)> completion = {});
};
