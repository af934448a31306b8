#pragma once

#include "platform/core/journal.h"
#include "platform/kits/kit_script.h"

// The outside services in a test: a fixture's member `TestKits kits` scripts them and reads what they were asked.
// A script lasts until the app closes.
class TestKits : public KitScript {
public:
    // The arguments of each call of this name, such as "facebook.logEvent", in order.
    static QList<Json> asked(const QString& call) {
        QList<Json> arguments;
        for (const Journal::Entry& entry : Journal::entries())
            if (entry.service + "." + entry.call == call) arguments.append(entry.arguments);
        return arguments;
    }
};
