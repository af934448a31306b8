#pragma once

#include "platform/core/callback.h"

class ViewController;

// Owned by a screen that shows the shop's texts or prices, from when it was drawn. Once the customer comes back to the
// screen after a change of language or currency, a fresh one takes its place.
class Renewal {
public:
    enum class After { LanguageOrCurrency, Language };

    // A screen that loads its prices anew by itself needs a fresh one only after a change of language.
    explicit Renewal(After after = After::LanguageOrCurrency);

    // When the screen has appeared.
    void replaceIfOutdated(ViewController& screen, const Callback<Ref<ViewController>()>& makeAnew) const;
    // For what else outdates it.
    static void replace(ViewController& screen, const Callback<Ref<ViewController>()>& makeAnew);

private:
    QString present() const;

    const After after_;
    const QString drawnIn_;
};
