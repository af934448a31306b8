#pragma once

#include "platform/core/ref.h"
#include "platform/json/json.h"

class XSmartCate;

// Tells the outside analytics services what the customer does. Nothing comes back. Any thread.
class KQAnalytics {
public:
    // Texts go out as they are; none is read as a format.
    static void logEvent(const QString& event);
    // The event "PAGE LABEL"; none when either text is null.
    static void logEvent(const QString& page, const QString& label);
    static void logEvent(const QString& page, const char* label) { logEvent(page, QString(label)); }
    static void logEvent(const QString& name, const Json& parameters);
    static void logEvent(const QString& name, double valueToSum, const Json& parameters);

    static void saveWishlist(const Json& product);
    static void addToCart(const Json& product);
    static void addViewedProd(const Json& product);
    static void logFacebookProdKeyWord(const QString& keyword, bool isSuccess);
    static void logSmartCateTap(const QString& page, const Ref<XSmartCate>& smartCate);

    static void appOpen();
    // Reports the two smart categories that interest the customer most.
    static void onEventEnterBackground();
    // In English, whatever the app's language; "" for an unknown id.
    static QString getSmartCateName(const QString& smartId);
    // Reports the campaign, site or app that an opened address came from.
    static void saveUtmSourceToGA(const QString& url, const QString& sourceApp);

    // Orders: kq_analytics_orders.cpp. `cart` is the place-order record, `order` an order that is paid again.
    static void shopcartInitiatedCheckout(const Json& cart, const QString& payMethod);
    static void shopcartPurchase(const Json& cart, const QString& payMethod, const QString& orderIds);
    static void repayInitiatedCheckout(const Json& order, const QString& payMethod);
    static void repaySuccess(const Json& order, const QString& payMethod);
};
