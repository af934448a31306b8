#pragma once

#include "cart/cart_json.h"
#include "ui/base/kelb_view_controller.h"
#include "ui/base/renewal.h"

class CartBottomBar;
class CartTable;

// The cart. It loads once; each change then comes back as the whole cart and is merged into the rows.
class CartViewController : public KelbViewController {
public:
    void viewDidLoad() override;
    void viewWillAppear(bool animated) override;
    void viewDidAppear(bool animated) override;
    void doBackPrev() override;
    void onNotifyRightWishShowed(const QString& shown) override;

    // Without the overlay it is the answer to a pull.
    void reloadDatas(bool showsHUD, bool scrollsToBottom);
    QStringList getAllSelectedCartId() const { return cart_.kq_all_cart_ids_selected(); }

private:
    void drawPage();
    void addBarIcons();
    void addNotice(const Json& notice);
    void observeNotifications();

    void follow();
    void load(const Finish& finish);
    void takeLoadedCart(const Json& reply);
    void onNotifyCartProdsState(const Json& reply);
    void onNotifySaveLaterMovedToCart();
    void showState();
    void showMeNoData();
    void showMeTheItems();
    void showLinesAndBar(bool shown);

    void tapRemoveSelected();
    void askToRemoveSelected();

    const Renewal renewal_{Renewal::After::Language};
    // As the shop last sent it.
    CartJson cart_;
    Ref<CartTable> table_;
    Ref<CartBottomBar> bar_;
    Ref<View> noDataView_;
    Ref<View> wishIcon_, deleteIcon_;
    // It has changed since the latest load began.
    bool isDataDirty_ = false;
    bool isLoading_ = false;
    bool waitsToRemove_ = false;
};
