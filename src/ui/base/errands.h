#pragma once

#include "app/net/kq_cloud.h"
#include "platform/core/ref.h"

class View;
class ViewController;

// Puts the text on the pasteboard and tells the customer so.
void copyAndTell(const QString& text);

// The usual answers to a change that the shop has refused, and to one whose answer was lost. Whoever uses the second
// also loads anew what shows the change.
void tellRefusal(const Json& refusal);
void tellAnswerLost();
// What the shop says of a change that it has made, in whichever field, or else that it is saved.
QString doneMessage(const Json& reply);

// A request that belongs to no screen, and so runs to its end. A HUD covers `host`, or else the key window, meanwhile.
void getUnderHUD(const Ref<View>& host, const QString& path, const Json& params, const KQCloud::Finish& finish);
