#pragma once

#include "toolkit/view/pending_screen.h"

// One order, with its products, payment and parcels.
class OrderDetailViewController : public PendingScreen {
public:
    explicit OrderDetailViewController(const QString& orderId);

    QString orderId() const { return orderId_; }

private:
    QString orderId_;
};
