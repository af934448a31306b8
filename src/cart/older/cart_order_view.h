#pragma once

#include "cart/older/cart_block.h"
#include "checkout/page/place_order_record.h"

// One split order of the one-page cart: its products, shipping method and insurances. The first also carries the
// notices of the whole cart and the currency button.
class CartOrderView : public CartBlock {
public:
    CartOrderView(const SplitOrder& order, int orderIdx, const PlaceOrderRecord& cart, const Page& page);
    ~CartOrderView() override;

private:
    struct Insurance {
        QString nameKey, price;
        bool isUsed = false;
        QString action, field;
    };

    void drawNotices(const PlaceOrderRecord& cart);
    void drawTips(const QString& tips);
    void drawHeader(int orderIdx);
    void drawCurrencyButton(View& header);
    void drawProducts();
    Ref<View> drawInsurances();
    void drawInsurance(View& container, const Insurance& insurance);

    void tapInsurance(const Insurance& insurance, const Ref<View>& holder);
    void tapCurrency();

    const SplitOrder order_;
};
