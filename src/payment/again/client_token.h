#pragma once

#include <optional>

#include "payment/payment.h"

class CloudFuture;
class ProgressOverlay;

// The card service's token for the cart, which is the customer's, or for one order. A token serves one payment.
// A request for one ends with this object.
class ClientToken : public Counted {
public:
    using Answered = Callback<void(const Json& reply)>;

    // Without an order it is the cart's.
    explicit ClientToken(const std::optional<QString>& orderId = {}) : orderId_(orderId) {}
    ~ClientToken() override;

    bool exists() { return !text().isEmpty(); }
    bool isFetching() const { return bool(request_); }
    // Meanwhile `overlay` shows, if there is one.
    void fetch(const Answered& onAnswer, const Ref<ProgressOverlay>& overlay = nullptr);

    // Opens the card form or the device's sheet, after fetching a new token if the last one is spent.
    void pay(const QString& payCode, const Payment& payment);

private:
    void ask(const Answered& finish);
    QString& text();
    void open(const QString& payCode, Payment payment);

    const std::optional<QString> orderId_;
    QString ofOrder_;
    QString deliveryCountry_;
    Ref<CloudFuture> request_;
    Ref<ProgressOverlay> overlay_;
};
