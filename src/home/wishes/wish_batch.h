#pragma once

#include "platform/core/ref.h"

// The products that the customer wants to move out of a wish group. Travels in notifications.
class WishBatch : public Counted {
public:
    QString fromGroupId;
    // Joined by ",".
    QString batchProdIds;
    // The picture of the last of them in the list.
    QString batchMainCover;
};
