#pragma once

#include "app/net/kq_cloud.h"
#include "platform/core/ref.h"

class ProgressOverlay;
class ViewController;
class Visit;

// Puts the text on the pasteboard and tells the customer so.
void copyAndTell(const QString& text);

// The usual answers to a change that the shop has refused, and to one whose answer was lost. Whoever uses the second
// also loads anew what shows the change.
void tellRefusal(const Json& refusal);
void tellAnswerLost();
// What the shop says of a change that it has made, in whichever field, or else that it is saved.
QString doneMessage(const Json& reply);

// She waits for something that will open. Its screen is locked but for the way back; on the home screen, which has
// none, she may go on.
class LookUp : public Counted {
public:
    LookUp();
    // The answer has come. No once she has gone on, if only to the next search or link, or somebody else uses the app:
    // then nothing opens.
    bool end() const;

private:
    const int number_;
    const Weak<ViewController> screen_;
    const Weak<ProgressOverlay> hud_;
    const Weak<Visit> visit_;
};
// The same for what a GET brings. What it answers to somebody who has gone on is dropped, a failure too.
void lookUp(const QString& path, const Json& params, const KQCloud::Finish& open);
