/*
 * Turns a product's JSON into a Product and back. Both directions use the same keys, so a field
 * added to one must be added to the other, or it is lost on the way through.
 */
#include "app/net/product.h"

Product Product::fromJson(const Json& json) {
    // Named initializers must follow the order in which the fields are declared. The casts are
    // needed because braces do not allow narrowing.
    return {
        .products_id = json["products_id"].toText(),
        .products_model = json["products_model"].toText(),
        .products_name = json["products_name"].toText(),
        .products_price = float(json["products_price"].toFloat()),
        .final_price = float(json["final_price"].toFloat()),
        .discount = float(json["discount"].toFloat()),
        .image_url = json["image_url"].toText(),
        .format_products_price = json["format_products_price"].toText(),
        .format_final_price = json["format_final_price"].toText(),
        .review_amount = int(json["review_amount"].toInt()),
        .avg_score = float(json["avg_score"].toFloat()),
        .expires_time = int(json["expires_time"].toInt()),
        .isInWishList = json["isInWishList"].toInt() != 0,
    };
}

// isInWishList is written as 1 or 0, which fromJson() reads back by testing for non-zero.
Json Product::toJson() const {
    return {
        {"products_id", products_id},
        {"products_model", products_model},
        {"products_name", products_name},
        {"products_price", products_price},
        {"final_price", final_price},
        {"discount", discount},
        {"image_url", image_url},
        {"format_products_price", format_products_price},
        {"format_final_price", format_final_price},
        {"review_amount", review_amount},
        {"avg_score", avg_score},
        {"expires_time", expires_time},
        {"isInWishList", int(isInWishList)},
    };
}
