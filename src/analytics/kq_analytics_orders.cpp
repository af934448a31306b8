// The start of a checkout and the purchase, for a cart and for an order that is paid again.

#include "analytics/kq_analytics.h"
#include "analytics/purchase_action.h"
#include "analytics/reports.h"
#include "app/util/collection_utils.h"
#include "platform/kits/app_analytics_kit.h"
#include "platform/kits/conversion_kit.h"
#include "platform/kits/facebook_kit.h"
#include "platform/kits/object_store_kit.h"
#include "platform/kits/web_analytics_kit.h"
#include "platform/text/format.h"
#include "user/currency/currency_handler.h"
#include "user/language/language_handler.h"

namespace {

constexpr auto dollars = "USD";

// All its amounts are in dollars.
struct Sale {
    // Filled with designated initializers, which must follow the order of these fields; a field
    // that is left out gets its default value.
    QString orderIds;
    double amount;
    double shipping;
    Json products;
    // Where a product has its price and its quantity.
    const char* priceKey;
    const char* quantityKey;
    // How Facebook is told of the products and the pay method.
    QStringList contentIds;
    // Holds the pay method for a cart purchase and stays empty for a repaid order.
    Json contentType;
};

// Gives text with exactly two decimals: 19.999 becomes "20.00" and 5 becomes "5.00".
QString twoDecimals(double amount) {
    return format("%.02f", amount);
}

// Rounds by way of the text, so the number agrees to the cent with the text form: 12.346 becomes
// "12.35" and then 12.35.
double roundedAmount(const Json& record, const char* key) {
    return twoDecimals(record.floatValueForKey(key)).toDouble();
}

// The shop names the shipping in the customer's currency only, and the cart's amount in both.
double shippingInDollars(const Json& cart) {
    const double amount = cart["unsigned_cart_amount"].toFloat();
    // The rate comes from the one sum that the cart has in both currencies. With 90 in the
    // customer's currency and 100 in dollars it is 1.111, and a shipping of 9 becomes 10.00. An
    // amount of zero or less gives a rate of 1, which avoids dividing by zero and passes the
    // shipping on unconverted.
    const double dollarsPerUnit = amount > 0 ? cart["unsigned_cart_amount_usd"].toFloat() / amount : 1;
    return twoDecimals(cart["unsigned_ship_cost"].toFloat() * dollarsPerUnit).toDouble();
}

// A cart groups its products by parcel, an order lists them.
Json productsOf(const Json& record) {
    // Reads both layouts and joins what it finds, so callers can pass either record. Two parcels
    // of 2 and 1 products add 3 entries, in parcel order.
    Json products = record["items"].toList();
    for (const Json& group : record["cart_items"]) products.appendAll(group["products"].toList());
    return products;
}

QStringList idsOf(const Json& products) {
    QStringList ids;
    for (const Json& product : products) ids.append(product.kq_productId());
    return ids;
}

Json withCampaign(Json parameters) {
    CollectionUtils::populateAttributionToMap(parameters);
    return parameters;
}

// An order has its total in dollars only, since the customer may have changed the currency after placing it.
void reportCheckout(const Json& record, const QString& payMethod) {
    // The presence of orders_id alone tells the two records apart. It has to pick amount and
    // currency together: an order with a total_usd of 25.5 goes out as 25.5 USD, a cart of 90 as
    // 90 in the currency in use.
    const bool isOrder = record.has("orders_id");
    const double amount = roundedAmount(record, isOrder ? "total_usd" : "unsigned_cart_amount");
    const QString currency = isOrder ? dollars : CurrencyHandler::usingCurrencyName();
    const Json products = productsOf(record);
    FacebookKit::logEvent("fb_mobile_initiated_checkout",
                          {{"fb_currency", currency},
                           {"fb_content_type", payMethod},
                           {"fb_num_items", products.count()},
                           {"fb_content_id", idsOf(products).join(',')}},
                          amount);
    AppAnalyticsKit::logEvent("begin_checkout", {{"currency", currency}, {"value", amount}});
}

void reportItem(const Sale& sale, const Json& product) {
    const QString sku = product.kq_productSku();
    const QString label = product.kq_ga_productName();
    const QString cateId = product.kq_prod_cate_id();
    // The key differs by source: total_price_usd for a cart, final_price for an order. The
    // quantity goes to the web item only; the other two reports carry this price as read.
    const double price = roundedAmount(product, sale.priceKey);

    WebAnalyticsKit::item(sale.orderIds, {sku, label, cateId, price}, product.intValueForKey(sale.quantityKey),
                          dollars);
    ConversionKit::remarketing({{"action_type", "Purchase"},
                                {"product_category", cateId},
                                {"value", twoDecimals(price)},
                                {"currency", dollars},
                                {"product_id", sku},
                                {"product_name", label},
                                {"order_ids", sale.orderIds}});
    KQAnalytics::logEvent("Product Sales", price, withCampaign({{"SKU", sku}, {"ORDER_IDS", sale.orderIds}}));
}

// The transaction goes first and its items follow under the same orderIds, which ties them
// together. What differs between a cart and a repaid order is already settled in the Sale.
void reportSale(const Sale& sale) {
    WebAnalyticsKit::transaction({.id = sale.orderIds,
                                  .affiliation = "iOS",
                                  .revenue = sale.amount,
                                  .shipping = sale.shipping,
                                  .currency = dollars});
    for (const Json& product : sale.products) reportItem(sale, product);

    Json parameters = {{"fb_num_items", sale.products.count()},
                       {"fb_currency", dollars},
                       {"fb_content_id", sale.contentIds.join(',')},
                       {"ORDER_IDS", sale.orderIds},
                       {"APP_LANG", LanguageHandler::languageKey()}};
    FacebookKit::logPurchase(sale.amount, dollars, withCampaign(parameters.set("fb_content_type", sale.contentType)));
    ConversionKit::conversion(ConversionKit::Goal::Purchase, twoDecimals(sale.amount), true);
}

void reportRevenue(const Sale& sale) {
    AppAnalyticsKit::logEvent("ecommerce_purchase", {{"currency", dollars}, {"value", sale.amount}});
}

// Only cart purchases come through here. Coupon and points travel as discounts, which
// orderRecord() merges in as fields of their own, and the cart goes along as the source, to be
// kept as text.
void storeOrder(const Sale& sale, const Json& cart, const QString& payMethod) {
    const Json discounts = {{"coupon", cart.safeString("coupon_code")}, {"points", cart.intValueForKey("used_points")}};
    const Reports::Order order = {.orderIds = sale.orderIds,
                                  .prodIds = sale.contentIds,
                                  .shipping = roundedAmount(cart, "unsigned_ship_cost"),
                                  .total = sale.amount,
                                  .discounts = discounts,
                                  .payMethod = payMethod,
                                  .source = cart};
    ObjectStoreKit::save(Reports::ordersTable, Reports::orderRecord(order));
}

}  // namespace

void KQAnalytics::shopcartInitiatedCheckout(const Json& cart, const QString& payMethod) {
    reportCheckout(cart, payMethod);
}

// The second argument is ignored: a repaid order is reported under one fixed pay method.
void KQAnalytics::repayInitiatedCheckout(const Json& order, const QString&) {
    reportCheckout(order, "PayPal");
}

void KQAnalytics::shopcartPurchase(const Json& cart, const QString& payMethod, const QString& orderIds) {
    const Json products = productsOf(cart);
    const Sale sale = {.orderIds = orderIds,
                       .amount = roundedAmount(cart, "unsigned_cart_amount_usd"),
                       .shipping = shippingInDollars(cart),
                       .products = products,
                       .priceKey = "total_price_usd",
                       .quantityKey = "quantity",
                       .contentIds = idsOf(products),
                       .contentType = payMethod};
    // Comes before reportSale(), so that the setting is in place when the transaction and its
    // items go out.
    WebAnalyticsKit::collectAdvertisingId(true);
    reportSale(sale);
    storeOrder(sale, cart, payMethod);
    reportPurchaseAction(sale.amount, orderIds);
    reportRevenue(sale);
}

// Leaves out storeOrder() and reportPurchaseAction(), which a cart purchase has. The order id
// comes from the order itself and not from the second argument, and the content ids are SKUs where
// a cart gives product ids.
void KQAnalytics::repaySuccess(const Json& order, const QString&) {
    const Json products = productsOf(order);
    const Sale sale = {.orderIds = order.safeString("orders_id"),
                       .amount = roundedAmount(order, "total_usd"),
                       .shipping = 0,
                       .products = products,
                       .priceKey = "final_price",
                       .quantityKey = "products_quantity",
                       .contentIds = Reports::skusOf(products)};
    reportSale(sale);
    reportRevenue(sale);
}
