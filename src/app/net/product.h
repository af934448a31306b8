#pragma once

#include "platform/json/json.h"

// A product in the form in which it is stored. The fields are named as the shop's replies name them.
struct Product {
    static Product fromJson(const Json& json);
    Json toJson() const;

    QString products_id;
    QString products_model;
    QString products_name;
    float products_price = 0;
    float final_price = 0;
    float discount = 0;
    QString image_url;
    QString format_products_price;
    QString format_final_price;
    int review_amount = 0;
    float avg_score = 0;
    int expires_time = 0;
    bool isInWishList = false;
};
