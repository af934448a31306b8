#pragma once

#include <QString>

#include "platform/core/ref.h"

class ProgressOverlay;

// An order that is placed again by itself once the currency has been switched for its payment method.
// Each step counts only after the one before it, and end() is possible at any time.
class AutomaticReorder {
public:
    void begin(const QString& method);
    void didSwitchCurrency();
    // Yes when the reload was the one waited for: its overlay then stays until the end.
    bool didReload(const Ref<ProgressOverlay>& overlay);
    // Only the card token may still be missing.
    bool hasReloaded() const { return state_ == State::Reloaded; }

    // Ends it, and answers whether the order is to be placed.
    bool finish(const QString& chosenMethod);
    // No when there was none.
    bool end();

private:
    enum class State { Idle, Switching, Reloading, Reloaded };

    void enter(State state);

    State state_ = State::Idle;
    QString beforeChangePaymentMethod_;
    Ref<ProgressOverlay> overlay_;
};
