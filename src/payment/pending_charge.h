#pragma once

#include "app/core/kq_language.h"
#include "app/net/shop_change.h"
#include "payment/payment.h"
#include "toolkit/screens/view_controller.h"
#include "ui/base/errands.h"

// The time between asking the shop to charge and its answer, in which she starts no other payment.
class PendingCharge : public ViewController {
public:
    static bool exists();
    // Meanwhile the screen waits below its bar, with these words. The customer may leave it, and is told then that the
    // payment may have arrived.
    static Ref<PendingCharge> over(const Ref<ViewController>& screen, const Payment& payment,
                                   const QString& words = KQLanguage::get("VERIFY.PAYMENT"));

    // Shows nothing.
    explicit PendingCharge(const Payment& payment);
    // Has the shop charge, and ends before any of the ends runs.
    void send(const QString& path, const Json& fields, ChangeEnds ends);
    // The same with the ends of most payments. The statistics know the method by that name.
    void send(const QString& path, const Json& fields, const QString& method,
              const Callback<void(bool isPaid)>& onAnswer = {}, const KQCloud::Finish& tell = tellRefusal);
    void end();
    // She has left before anything was sent, and nothing must be: by now another person may use the app.
    bool isGivenUp() const;

    void didLeave() override;

private:
    const Payment payment_;
    bool isSent_ = false;
    bool wasLeft_ = false;
};
