#pragma once

#include "toolkit/view/pending_screen.h"

// The review form for a product of an order.
class ProdReviewPostViewController : public PendingScreen {
public:
    ProdReviewPostViewController(const Json& product, const QString& orderId);

    Callback<> onPosted;
};
