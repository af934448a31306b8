#pragma once

#include "platform/core/ref.h"

class ProgressOverlay;

// The time between asking the shop to charge and its answer, in which no other payment starts. The completion of the
// request holds it and calls end() first.
class PendingCharge : public Counted {
public:
    enum class Screen { Locked, Free };

    static bool exists();

    // A locked screen says that the payment is being verified.
    explicit PendingCharge(Screen screen = Screen::Locked);
    void end();

private:
    Ref<ProgressOverlay> overlay_;
};
