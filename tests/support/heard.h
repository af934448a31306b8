#pragma once

#include "platform/core/notifications.h"

// Writes down the notifications of these names, in order: `const auto heard = make<Heard>(QStringList{…})`.
class Heard : public Counted {
public:
    explicit Heard(const QStringList& wanted) {
        for (const QString& name : wanted)
            Notifications::observe(name, this, [this, name](const Payload& payload) {
                names.append(name);
                payloads.append(payload);
            });
    }

    QStringList names;
    QList<Payload> payloads;
};
