/*
 * Answers questions about the cart by walking its rows and reading each through a CartRow. Nothing
 * is cached, so each call goes through the rows again, and lists of ids keep their order.
 */
#include "cart/cart_json.h"

Json CartRow::productForEditing() const {
    Json product = kq_item_product();
    const Json ofRow{
        {"cart_id", kq_cart_id()}, {"cart_warehouse", kq_cart_item_warehouse()}, {"quantity", kq_cart_item_qty()}};
    for (const auto& [key, value] : ofRow.entries())
        if (product.safeString(key).isEmpty()) product.set(key, value);
    return product;
}

bool CartJson::hasProduct(const QString& productId) const {
    for (const Json& row : rows())
        if (CartRow{row}.kq_item_product().kq_productId() == productId) return true;
    return false;
}

QStringList CartJson::kq_all_cart_ids() const {
    QStringList ids;
    for (const Json& row : rows()) ids.append(CartRow{row}.kq_cart_id());
    return ids;
}

QStringList CartJson::kq_all_cart_ids_selected() const {
    QStringList ids;
    for (const Json& row : rows())
        if (CartRow{row}.kq_cart_item_is_selected()) ids.append(CartRow{row}.kq_cart_id());
    return ids;
}
