#pragma once

#include "platform/json/json.h"

// Reads one line of the cart: `CartRow{row}.kq_cart_id()`. What else changes with the quantity, CartLine has to merge.
struct CartRow {
    QString kq_cart_id() const { return json.safeString("cart_id"); }
    bool kq_cart_item_is_selected() const { return json.safeBool("selected"); }
    int kq_cart_item_qty() const { return json.safeIntKeyPath("qty"); }
    QString kq_cart_item_warehouse() const { return json.safeString("warehouse"); }
    Json kq_item_product() const { return json["product"]; }

    // The most that may be bought. Below 1 the line shows as sold out; below 0 nothing holds the quantity back.
    int limitQty() const { return json.safeIntKeyPath("limitQty"); }
    QString limitTip() const { return json.safeString("limitTip"); }
    bool isSoldOut() const { return limitQty() < 1; }
    bool allows(int quantity) const { return limitQty() < 0 || quantity <= limitQty(); }

    // The product as the option selector wants a line: with "cart_id", "cart_warehouse" and "quantity".
    Json productForEditing() const;

    Json json;
};

// Reads the whole cart, which is the result of its load and of every change: `CartJson{reply.result()}.rows()`.
struct CartJson {
    Json rows() const { return json.safeArray("cart_items"); }
    bool hasProduct(const QString& productId) const;
    QStringList kq_all_cart_ids() const;
    QStringList kq_all_cart_ids_selected() const;
    bool kq_cart_items_is_all_selected() const { return json.safeBool("all_show_process"); }

    // Of the selected lines, in the customer's currency.
    QString kq_cart_total_price() const { return json.safeString("format_total_price"); }
    bool hasTotal() const { return json["total_price"].toFloat() > 0; }

    // These two read the place-order record too; the amount stands only there.
    int kq_cart_total_num() const { return json.safeIntKeyPath("shopcart_num"); }
    QString kq_placeorder_cart_amount() const { return json.safeString("cart_amount"); }

    Json json;
};
