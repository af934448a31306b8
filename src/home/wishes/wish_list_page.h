#pragma once

#include "toolkit/view/view.h"
#include "ui/base/paged_list.h"

class ProductOrId;
class DrawerProductList;
class KelbViewController;
class WishGroupSelector;

// The wish drawer's first tab: the wished products of all groups or of one, as cards or as rows. A guest sees the list
// that the shop keeps for the device.
class WishListPage : public View {
public:
    WishListPage(QRectF frame, KelbViewController& screen);

    // Asks for the first page, unless that was done for this customer and language.
    void loadIfNeeded();
    // For a new height; the rows stay.
    void rearrange(QRectF frame);

    // A product whose heart was switched off has gone into the history.
    Callback<> onMovedToHistory;

private:
    void drawTitleBar();
    void updateGroupTitle();
    void updateSwitchIcon();
    void tapWishTopFilter();
    void tapWishSwitchListMode();

    Ref<CloudFuture> requestPage(int page, const KQCloud::Finish& finish);
    void setGroup(const Json& group);
    void showGroup(const Json& group);
    void didLoadPage(const PagedList::Page& page);
    void reset();

    void observeNotifications();
    void onNotifyWishProductAdded(const Json& product);
    void onNotifyWishProductRemoved(const ProductOrId& product);
    void onNotifyWishAddPriceAlert(const Json& product);
    void onNotifyWishRemovePriceAlert(const Json& product);
    void onNotifyWishGroupReload();
    void onNotifyTextsChange();

    const Weak<KelbViewController> screen_;
    Ref<View> titleBar_;
    Ref<Label> title_;
    Ref<Label> switchIcon_;
    // Nothing once the customer knows that the title opens the groups.
    Ref<Label> arrowHint_;
    Ref<DrawerProductList> list_;
    Ref<WishGroupSelector> selector_;

    // Absent for all groups.
    Json group_;
    bool showsRows_;
    bool isLoadDataed_ = false;
    bool needsReconciling_ = false;
};
