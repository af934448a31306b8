/*
 * Pairs a plain name with a function that opens the screen, so that a test can walk through them
 * in one loop. The list begins with screens that need an id, a link or an object to have something
 * to show, and goes on with the names that the screen registry knows. Nothing is built while the
 * list is made: a screen comes into being when a test calls `open`, by then with the shop in the
 * state that the test has chosen.
 */
#pragma once

// Every screen that a customer can open, each with something to show.

#include "catalog/list/category_prods_view_controller.h"
#include "checkout/coupons/place_order_use_coupon_view_controller.h"
#include "community/community_search_view_controller.h"
#include "community/media_topic_view_controller.h"
#include "community/topic/text_topic_view_controller.h"
#include "home/wishes/wish_group.h"
#include "home/wishes/wish_list_view_controller.h"
#include "orders/delivery/track_info_view_controller.h"
#include "orders/order_detail_view_controller.h"
#include "product/page/prod_detail_new_view_controller.h"
#include "promotions/lists/bestselling_view_controller.h"
#include "promotions/lists/promo_prods_view_controller.h"
#include "reviews/prod_questions_view_controller.h"
#include "reviews/prod_reviews_view_controller.h"
#include "reviews/write/write_review_view_controller.h"
#include "search/brands/brand_prods_view_controller.h"
#include "search/brands/brand_products_view_controller.h"
#include "search/brands/new_brand_prod_scroll_view.h"
#include "toolkit/screens/screen_registry.h"

// The name is more than a label for failures: tests look it up in their lists of exceptions and
// build picture names from it.
struct Screen {
    QString name;
    // Makes a new screen at each call, so a test may open the same entry twice and compare the
    // two.
    Callback<Ref<ViewController>()> open;
};

inline QList<Screen> screens() {
    QList<Screen> all = {
        {"a category", [] { return make<CategoryProdsViewController>("1729"); }},
        {"a collection", [] { return make<PromoProdsViewController>("31"); }},
        {"what is in trend", [] { return make<BestsellingViewController>("1729", true); }},
        {"a brand", [] { return make<NewBrandProdScrollView>("4", ""); }},
        {"a brand's products", [] { return make<BrandProductsViewController>("4", ""); }},
        {"a brand's products, by a link", [] { return make<BrandProdsViewController>(QString("4")); }},
        {"a product", [] { return make<ProdDetailNewViewController>("1001"); }},
        {"a product's reviews", [] { return make<ProdReviewsViewController>("1001"); }},
        {"writing a review", [] { return make<WriteReviewViewController>("1001", ""); }},
        {"questions about a product",
         [] {
             return ProdQuestionsViewController::withProdJson({{"products_id", "1001"}});
         }},
        {"a question", [] { return make<TextTopicViewController>("500001", Json()); }},
        {"a post", [] { return MediaTopicViewController::withImageId("600011", true); }},
        {"found posts", [] { return make<CommunitySearchViewController>("H7"); }},
        {"an order", [] { return make<OrderDetailViewController>("52010001"); }},
        {"a parcel",
         [] { return make<TrackInfoViewController>("/index.php?com=shipment&t=track&number=KB520100024CN"); }},
        {"coupons for an order", [] { return make<PlaceOrderUseCouponViewController>(Json::dict()); }},
        {"a group of wishes",
         [] {
             // Made inside the callback, so that two openings do not share one group.
             const auto group = make<WishGroup>();
             group->groupId = "1";
             return make<WishListViewController>(group);
         }},
    };
    // These entries bear the registered name itself, such as "HomeViewController", which is what
    // the tests' lists of exceptions contain. The inner callback copies the name, because it runs
    // long after the loop's list has gone.
    for (const QString& name : allScreenNames()) all.append({name, [name] { return makeScreen(name); }});
    return all;
}
