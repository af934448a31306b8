#pragma once

#include "product/options/purchase_terms.h"
#include "ui/base/kelb_view_controller.h"

class PriceMatrixView;
class QuantityRow;
class QuickOptionView;
class SelectorHead;
class UnbeatPackageView;

// The sheet in which a customer chooses options, warehouse and quantity. Its button hands the choice to the home
// screen, which adds it to the cart, or changes the cart line for which it was opened.
//
//     const auto selector = make<QuickOptionSelectorViewController>(product["options"], product);
//     PopWinHandler::popFromBottomCareStatusBar(selector, selector->dialogHeight());
class QuickOptionSelectorViewController : public KelbViewController {
public:
    // The rows are those of the product's own "options". Of a cart line it reads "cart_id", "cart_warehouse",
    // "quantity" and "attributes".
    QuickOptionSelectorViewController(const Json& options, const Json& product, const Json& cartLine = {},
                                      bool isShopcartUpdate = false);
    void init() override;
    void viewDidLoad() override;
    void drawTopNaviBar() override;

    int dialogHeight() const;
    // Asks what the choice costs now; until the answer it cannot be bought.
    void initPropertiesByPOA(int selectWarehouse);
    void setToPlaceOrderEdit() { isPlaceOrderUpdate_ = true; }
    // Gets the reply, or nothing where that cannot say what the cart holds now: then the shop has to be asked. Then the
    // sheet closes.
    void setOnCartEditSuccess(const Callback<void(Json)>& callback) { onCartEditSuccess_ = callback; }

private:
    void addOptions();
    void onNotifyPOAChanged();
    void addWarehouseRow();
    void onUpdateWarehouse(const QString& code);
    void addQuantity();
    void addButton();
    void stackBlocks();
    void resetAllHeights(bool scrollsToBottom = false);

    // The chosen combination's code, the SKU of a product without options, or "".
    QString stockCode() const;
    void takeStock(const Json& reply);
    void drawAccPackage(const Json& node);
    void hightLightPriceByCount(int count);
    void showButton(PurchaseTerms::Button state);

    void tapExpandPriceMatrix();
    void tapBuy();
    void tapCancelAddCart();
    void addToCart();
    void submitEdit();
    void showAlertMeDialog();
    void close(Callback<> completion = {});

    const Json product_, cartLine_;
    const bool isShopcartUpdate_;
    const QString uuid_;
    bool isPlaceOrderUpdate_ = false;
    Callback<void(Json)> onCartEditSuccess_;

    QString currentWarehouse_;
    PurchaseTerms terms_;
    int wantedQuantity_ = 1;
    // Only the reply to the newest stock request counts, and nothing is bought before it has come.
    int newestStockRequest_ = 0;
    bool isUpdatingPOA_ = false;
    // The sheet may be drawn with the price of another combination or warehouse than the chosen one.
    bool isPriceKnown_ = false;
    bool isHasAccNodeOnce_ = false;

    Ref<ScrollView> body_;
    Ref<SelectorHead> head_;
    // Nothing for a product without options.
    Ref<QuickOptionView> options_;
    Ref<QuantityRow> quantityRow_;
    Ref<PriceMatrixView> tiers_;
    // Nothing in an edit.
    Ref<UnbeatPackageView> accessories_;
    Ref<Label> button_;
};
