#pragma once

#include "toolkit/view/pending_screen.h"

// The form for a video review of a product of an order.
class PostVideoViewController : public PendingScreen {
public:
    PostVideoViewController(const Json& product, const QString& orderId);

    Callback<> onPosted;
};
