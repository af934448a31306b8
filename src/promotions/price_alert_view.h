#pragma once

#include "toolkit/view/view.h"

// The line of the product page that sets and cancels a price alert. It follows what is done to the product elsewhere.
class PriceAlertView : public View {
public:
    explicit PriceAlertView(const Json& product);

    // Sent with its requests.
    void setCurrentWarehouse(const QString& warehouse) { currentWarehouse_ = warehouse; }
    void drawItRegister(bool isRegistered);

private:
    void tapAlert();
    void follow(const QString& productId, bool isRegistered);
    void onNotifyWishAddPriceAlert(const Json& set);
    void onNotifyWishRemovePriceAlert(const Json& cancelled);

    const Json product_;
    QString currentWarehouse_;
    bool isRegistered_ = false;
    Ref<View> button_;
};
