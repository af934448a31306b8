#pragma once

#include <optional>

#include "checkout/page/place_order_segment_view.h"

class ClientToken;
class CloudFuture;
class PlaceOrderPayCheckbox;

// The methods that the shop offers for the order, of which one is chosen and remembered for the next checkout.
// Card and device payment are listed once the shop has been asked for their token, unless it refuses.
class PlaceOrderPaymethod : public PlaceOrderSegmentView {
public:
    static constexpr auto savedMethodKey = "Save.Last.Select.Payment";

    PlaceOrderPaymethod();
    ~PlaceOrderPaymethod() override;

    void drawIt() override;

    // Empty when none can be chosen.
    QString getCurrentSelectMethod() const { return currentPayMethod_; }
    QString getServerPayMethodTips(const QString& code) const { return record().paymentTip(code).trimmed(); }
    static QString getDefPayTips(const QString& code);

    Ref<ClientToken> cardToken() const { return cardToken_; }

    // Cash on delivery changes the total. No while the shop has not confirmed that it is chosen, or given up.
    bool isCodChoiceConfirmed() const;
    void confirmCodChoice();

    // After the list has taken a token or a refusal.
    Callback<> onTokenReply;

private:
    void onNewPlaceOrderJson() override;
    void initPaymethods();
    QStringList listedMethods() const;
    bool canBeChosen(const QString& code) const;
    void resetCurrentPayment();
    void onPayCheckChange(const QString& code);
    void setChooseCodPayment(bool isChosen);

    void takeToken(const Json& reply);
    void initBraintree();

    void drawRows();
    void drawPaymentByKey(const QString& code);
    void drawCodTip();

    Ref<View> contents_;
    QList<Ref<PlaceOrderPayCheckbox>> allCheckBox_;
    QStringList paymentMethods_;
    QString currentPayMethod_;
    bool isDeviceCanApplePay_ = false;
    bool wasCodAvailable_ = false;
    // What the shop has confirmed; nothing when that is not known.
    std::optional<bool> isChooseCOD_ = false;
    Ref<CloudFuture> codRequest_;
    const Ref<ClientToken> cardToken_;
    bool takesCards_ = false;
};
