#pragma once

#include <optional>

#include "platform/json/json.h"

// What a stock reply allows the customer of the option selector to buy.
struct PurchaseTerms {
    enum class Button { Buyable, SoldOut, PreOrder, PreSell };

    struct Vip {
        QString price;
        int limit = 0;
        int inCart = 0;
        QString limitTips, cartLimitTips;
    };

    // Of the reply's "result".
    static PurchaseTerms of(const Json& stock, bool isClearStock, bool isLoggedIn, int quantity);

    // The shop's words when the VIP price does not reach for that many. An edit replaces what the cart holds.
    std::optional<QString> vipObjection(int quantity, bool isEdit) const;

    static constexpr int unlimited = 9999;

    Button button = Button::Buyable;
    int minimum = 1;
    int maximum = unlimited;
    int quantity = 1;
    bool isPresale = false;
    // Only while this customer gets the VIP price.
    std::optional<Vip> vip;
};
