#pragma once

#include "payment/payment.h"

class ProgressOverlay;
struct PlaceOrderRecord;

// What the shop would charge now is loaded again, and compared with what she has seen: account, lines, address,
// shipping and total. Only `Payment::confirm` asks it.
class LastQuestion : public Counted {
public:
    // No other payment starts then. She may leave a question that gets no answer, and nothing is paid.
    static bool isOpen();

    LastQuestion(const Payment& payment, const Callback<>& charge, const Callback<>& refuse);
    void ask();

private:
    void askForAccount();
    void askForOrder();
    void takeOrder(const Json& reply);
    bool isTotalShown(const Json& order) const;
    bool isAsSeen(const Json& order) const;

    void end();
    void endAsSeen();
    void endUnanswered(const Json& failure);
    void endChanged(const PlaceOrderRecord& order);
    void tellChanged(const PlaceOrderRecord& order) const;

    const Payment payment_;
    const Callback<> charge_, refuse_;
    bool isSecondTime_ = false;
    int changesBefore_ = 0;
    const Ref<ProgressOverlay> spinner_;
};
