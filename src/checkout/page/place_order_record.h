#pragma once

#include <QByteArrayList>

#include "platform/json/json.h"

// One parcel of an order: what one warehouse sends, and how.
struct SplitOrder {
    struct Shipment {
        QString code;
        // "Name (price&delivery time)"
        QString text;
    };

    QString warehouse() const { return json.safeString("warehouse"); }
    // As the customer reads it: "CN", "US".
    QString warehouseName() const;
    Json products() const { return json.safeArray("products"); }

    QString defaultShip() const { return json.safeString("defaultShip"); }
    QString defaultShipName() const { return json.safeString("defaultShipName"); }
    // Those that have a text, in the shop's order; none when the parcel cannot be sent.
    QList<Shipment> shipments() const;
    // What is said in red beside the methods, or "".
    QString shipmentNote() const;

    // Of what she chooses for this parcel, by the field that tells the shop.
    static QString choiceKey(const QString& warehouse, const QString& field);

    bool offersInsurance() const;
    bool usesInsurance() const { return json.intValueForKey("useInsurance") == 1; }
    QString insurancePrice() const { return json.safeString("formatInsuranceAmount"); }
    bool offersTariff() const { return json.safeBool("canTariff"); }
    bool usesTariff() const { return json.intValueForKey("useTariff") > 0; }
    QString tariffPrice() const { return json.safeString("formatTariffAmount"); }

    QString shipCost() const { return json.safeString("formatTotalShipCost"); }
    QString total() const { return json.safeString("formatOrderTotal"); }

    Json json;
};

// The order as the shop has computed it for the cart. Every change is answered with a whole new one.
// Prices that are texts are formatted in the current currency.
struct PlaceOrderRecord {
    // Something that she can choose, as it is now. The key begins with that of its title.
    struct Choice {
        QString key;
        // Each of them means the same.
        QStringList names;
    };
    static constexpr auto addressKey = "SHIPPING.ADDRESS", savingsKey = "COUPON.POINTS";

    // The shop sends an empty list in place of the record when nothing is left to order, or writes that in another way.
    bool isNothingToPay() const { return !json.isDict() || json.count() == 0; }
    QList<SplitOrder> splitOrders() const;
    int orderNum() const { return json.safeIntKeyPath("order_num"); }
    int productsNum() const { return json.intValueForKey("cart_products_num"); }
    // Yes also when their list is empty.
    bool hasInvalidItems() const { return json.has("cart_items_false"); }
    Json getErrorProducts() const;

    // The first address, in whichever shape it came; absent when there is none.
    Json address() const;
    QString countryId() const { return json.safeString("default_shipping_country_id"); }
    QString countryCode() const { return json.safeString("default_shipping_country_code"); }
    bool asksForPhone() const { return json.safeString("show_phone") == u"1"; }
    bool asksForCpf() const { return json.safeString("need_cpf_number") == u"1"; }
    QString cpfNumber() const { return json.safeString("cpf_number"); }
    // A street is a post-office box, and a parcel goes by a carrier who does not deliver there.
    bool isHasPoBox() const;

    QStringList paymentMethods() const { return json.safeArray("payment_method").toTexts(); }
    QString paymentTip(const QString& method) const { return json.safeDict("payment_tips").safeString(method); }
    bool isCodAvailable() const { return json.safeBool("is_cod_available"); }
    // Yes: cash on delivery needs no code by SMS.
    bool isCodPhoneVerified() const { return json.safeBool("is_cod_verify_phone"); }
    // "" when none is charged.
    QString codFee() const;

    int usedPoints() const { return json.intValueForKey("used_points"); }
    int usePointsMax() const { return json.intValueForKey("use_points_max"); }
    int userPoints() const { return json.intValueForKey("userpoints"); }
    QString couponCode() const { return json.safeString("coupon_code"); }
    QString couponDescription() const { return json.safeString("coupon_description"); }
    QString couponPromoTips() const { return json.safeString("coupon_promo_tips"); }
    int couponCount() const { return json.intValueForKey("couponCount"); }

    // The grand total in words, or "" where it cannot be shown.
    QString cartAmount() const { return json["cart_amount"].toText(); }
    double amount() const { return json["unsigned_cart_amount"].toFloat(); }
    // Where the order goes, by id and in words, how each parcel does, and whether a coupon or points take something
    // off.
    QList<Choice> choices() const;
    // The lines, and where and how they are sent. The shop may list them in another order each time.
    QByteArrayList contents() const;
    // What she agrees to with PLACE ORDER: those, and the total in its currency. The shop may change all the rest, such
    // as its remarks, while she looks at it.
    QByteArrayList agreement() const { return contents() << cartAmount().toUtf8(); }

    Json json;
};
