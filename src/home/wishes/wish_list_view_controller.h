#pragma once

#include "ui/base/kelb_view_controller.h"
#include "ui/base/paged_list.h"

class PagedProducts;
class ShareHandler;
class WishGroup;
class WishGroupEditor;

// The products of one group of wishes, with a floating box that shares the group and opens the cart.
class WishListViewController : public KelbViewController {
public:
    explicit WishListViewController(const Ref<WishGroup>& group);

    void viewDidLoad() override;
    // Shows another group.
    void navGroup(const Ref<WishGroup>& group);

private:
    void takePage(const PagedList::Page& page);
    void setRightButtonEdit();
    void setRightButtonSaveAndCancel();
    void onNotifyWishGroupChange();
    void createBottomShare();
    void shareWishlist(Recognizer& tap);

    Ref<WishGroup> group_;
    Ref<PagedProducts> list_;
    Ref<WishGroupEditor> editor_;
    Ref<ShareHandler> shareHandler_;
    Ref<View> btnShare_;
    // Until the first page of the group has come or failed.
    bool isLoadingData_ = false;
};
