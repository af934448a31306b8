#pragma once

#include <QStringList>

#include "platform/core/callback.h"
#include "platform/json/json.h"

// The words that the shop proposes to search for.
class HotWords : public Counted {
public:
    // A built-in list until the shop has named some.
    QStringList words() const;
    // Asks for those that go with the last search, which may be empty.
    void load(const QString& lastWord);

    Callback<> onChange;

private:
    void take(const Json& reply);

    QStringList words_;
    int loads_ = 0;
};
