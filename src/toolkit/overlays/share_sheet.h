#pragma once

#include "toolkit/view/view.h"

// Shows what is about to be shared, and the ways in which this device can: copying and mail.
class ShareSheet {
public:
    struct Items {
        QString text;
        Image picture;
        QString address;
    };

    // On a pad it stands beside the anchor. Without any item it is cancelled at once.
    static void show(const Items& items, const Ref<View>& anchor = nullptr, Callback<void(bool done)> completion = {});
};
