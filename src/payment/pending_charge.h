#pragma once

#include "app/core/kq_language.h"
#include "toolkit/screens/view_controller.h"

// The time between asking the shop to charge and its answer, in which no other payment starts. The completion of the
// request holds it and calls end() first.
class PendingCharge : public ViewController {
public:
    static bool exists();
    // Meanwhile the screen waits below its bar, with these words. The customer may leave it, and is told then that the
    // payment may have arrived.
    static Ref<PendingCharge> over(const Ref<ViewController>& screen,
                                   const QString& words = KQLanguage::get("VERIFY.PAYMENT"));

    // Shows nothing.
    PendingCharge();
    void end();

    void didLeave() override;

private:
    bool wasLeft_ = false;
};
