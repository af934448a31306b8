#pragma once

#include "platform/json/json.h"

// The web analytics tracker. Each hit also carries the sticky fields, under "fields". Any thread.
class WebAnalyticsKit {
public:
    struct Product {
        QString id;
        QString name;
        QString category;
        double price = 0;
    };

    struct Transaction {
        QString id;
        QString affiliation;
        double revenue = 0;
        double tax = 0;
        double shipping = 0;
        QString currency;
    };

    static void start(double dispatchInterval, int logLevel, bool tracksCrashes);
    static void collectAdvertisingId(bool on);
    static void setField(const QString& field, const QString& value);
    // The campaign parameters of an address as fields of a hit: "utm_source" becomes "&cs".
    static Json campaignFields(const QString& address);

    static void screen(const Json& fields = {});
    static void event(const QString& category, const QString& action, const QString& label, const Json& value = {});
    static void productAction(const QString& action, const Product& product);
    static void transaction(const Transaction& transaction);
    // The product's id is its SKU here.
    static void item(const QString& transactionId, const Product& product, int quantity, const QString& currency);
};
