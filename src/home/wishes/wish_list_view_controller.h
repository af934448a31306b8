#pragma once

#include "toolkit/view/pending_screen.h"

class WishGroup;

// The products of one group of wishes.
class WishListViewController : public PendingScreen {
public:
    explicit WishListViewController(const Ref<WishGroup>& group);

    // Shows another group.
    void navGroup(const Ref<WishGroup>& group);
};
