#pragma once

#include "platform/json/json.h"
#include "platform/queues/main_queue.h"

class DetailBottomBar;
class DetailShippingFlow;
class DetailStockLine;
class DetailTitleBlock;
class ProdDetailNewViewController;
class ProgressOverlay;
class QuickOptionSelectorViewController;
class QuickOptionView;
class UnbeatPackageView;

// Whether and how the product on its page can be bought: asks for the stock, shows the answer in the page's blocks and
// does what the buy button promises.
//
// One request runs at a time. An answer about a warehouse or combination that is no longer the chosen one, or to who
// she was before a login, is dropped, and the question asked again.
class DetailPurchase : public Counted {
public:
    struct Blocks {
        Ref<DetailTitleBlock> title;
        // Nothing for a product without options.
        Ref<QuickOptionView> options;
        Ref<DetailShippingFlow> shipping;
        Ref<DetailStockLine> stockLine;
        Ref<UnbeatPackageView> accessories;
        Ref<DetailBottomBar> bar;
    };

    static bool isRudiro(const Json& product) { return product.intValueForKey("is_rudiro") == 1; }

    // `session` is the user's session count when the product was asked for.
    DetailPurchase(const Weak<ProdDetailNewViewController>& page, const Json& product, int session,
                   const Blocks& blocks);

    // The product's own record is its first stock reply; only a snap-up has to ask.
    void start();
    void initPropertiesByPOA(bool showsHUD, bool getsShipment);
    // Asks as whom the shop knows her now, unless it has done so. Under another screen it waits until she comes back.
    void followLogin();
    void onUpdateWarehouse(const QString& warehouse);
    QString currentWarehouse() const { return currentWarehouse_; }
    // The option selector may be open, with the price of the deal.
    void onDealEnd();
    // Ends the wait for a snap-up and takes the overlay away.
    void stop();

private:
    QString combination() const;
    void askStock(bool getsShipment);
    void takeReplies(const Json& params, const Json& stockReply, const Json& rudiroReply);
    void hideHUD();
    void updatePropertyByPoa(const Json& reply);
    void updateBuyButton(const Json& stock);
    void updateBuyCartState(bool enabled);
    void drawAccPackage(const Json& node);
    void updateRudiroInfo(const Json& reply);
    void onRudiroTimeReach() { initPropertiesByPOA(true, false); }

    void tapAddCart();
    void tapRudiroRushToBuy();
    void openLogin();

    const Weak<ProdDetailNewViewController> page_;
    const Json product_;
    int session_;
    const Blocks blocks_;
    Weak<QuickOptionSelectorViewController> selector_;
    QString currentWarehouse_;
    Json lastAccNode_;
    bool isHasAccNodeOnce_;
    bool isProdPreorderState_;
    bool isProdPresellState_;
    bool isUpdatingPOA_ = false;
    bool hasStockFailed_ = false;
    bool isStartUnknown_ = false;
    Ref<ProgressOverlay> hud_;
    Timer rudiroTimer_;
};
