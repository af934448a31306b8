#include "home/wishes/wish_list_view_controller.h"

#include "platform/core/pending.h"

WishListViewController::WishListViewController(const Ref<WishGroup>& group) {
    PENDING("WishListViewController::WishListViewController");
}

void WishListViewController::navGroup(const Ref<WishGroup>& group) {
    PENDING("WishListViewController::navGroup");
}
