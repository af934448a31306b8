/*
 * Turns products and their activities into the JSON cards that the app reads. productCards() makes
 * a list of what productCard() answers, which in turn puts in an activityCard() where the product
 * belongs to an activity. The request decides the language of names, the currency of formatted
 * prices and the addresses.
 */
#include "demo/records/cards.h"

#include "demo/pictures/addresses.h"
#include "demo/records/language.h"
#include "demo/records/money.h"

Json productCard(const DemoCall& request, const DemoProduct& product) {
    const DemoCurrency& currency = DemoCurrency::of(request);
    // Has to be the size that pictureAddress() takes by default, or the card would state wrong
    // measures. A tall picture is 600 x 750.
    const QSize picture = pictureSize("view", product.hasTallPictures);
    // Only the two "format_" prices go through the currency; the plain ones are the product's own
    // numbers.
    Json card{{"products_id", product.id},
              {"products_model", product.sku},
              {"products_name", inLanguage(product.name, request)},
              {"cate_id", product.categoryId},
              {"url", request.address("web", QString("/%1-p-%2.html").arg(product.drawing, product.id))},
              {"image_url", pictureAddress(request, product.picturePath())},
              {"image_width", picture.width()},
              {"image_height", picture.height()},
              {"products_price", product.listPrice},
              {"final_price", product.finalPrice()},
              {"final_price_usd", product.finalPrice()},
              {"format_products_price", currency.format(product.listPrice)},
              {"format_final_price", currency.format(product.finalPrice())},
              {"discount", product.discount},
              {"review_amount", int(product.reviews.size())},
              {"avg_score", product.averageStars()},
              {"sold", QString::number(product.sold)},
              {"wishlistAmount", product.wished}};
    // Sent for flash deals alone, so other cards lack the key altogether.
    if (product.isFlashDeal) card.set("products_left", product.totalStock());
    if (product.isPreorder) card.set("preorder_num", product.sold);
    if (const DemoActivity* activity = DemoActivity::find(product.activityId))
        card.set("activity_label", activityCard(request, *activity));
    return card;
}

Json productCards(const DemoCall& request, const DemoProducts& products) {
    // Starts as a list, so that no products give an empty list. The pointers must not be null.
    Json cards = Json::list();
    for (const DemoProduct* product : products) cards.append(productCard(request, *product));
    return cards;
}

Json activityCard(const DemoCall& request, const DemoActivity& activity) {
    return {{"id", activity.id},
            {"activity_name", inLanguage(activity.name, request)},
            {"logo", badgeAddress(request, activity.badge)},
            {"filter_keyword", activity.keyword}};
}
