#pragma once

#include "platform/core/ref.h"

// One named list of the customer's wishes. Travels in notifications.
class WishGroup : public Counted {
public:
    QString name;
    QString groupId;
    int count = 0;
    // Picture addresses.
    QString cover;
    QStringList coverPics;
    // Its public page.
    QString shareURL;
};
