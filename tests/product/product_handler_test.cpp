/*
 * Checks the helpers around products: removing repeats from lists, reading and building addresses,
 * suggesting categories and setting price alerts. The first tests pass plain Json and text through
 * ProductHandler and need no app. The later ones start an app, because they depend on its user,
 * session and viewing history, and the last also on the shop's answers.
 */
#include "product/product_handler.h"

#include "analytics/recommend_tracker.h"
#include "app/core/app_session.h"
#include "app/core/i_context.h"
#include "catalog/tree/cate_handler.h"
#include "home/wishes/wish_handler.h"
#include "platform/json/record.h"
#include "product/price_reminder.h"
#include "product/product_price_watcher.h"
#include "promotions/btn_discount_watch.h"
#include "tests/support/app_test.h"
#include "tests/support/heard.h"
#include "tests/support/printers.h"
#include "toolkit/window/window.h"
#include "user/kq_user.h"

namespace {

TEST(ProductLists, ANewPageLosesProductsThatAreListedAlreadyOrTwice) {
    Json listed = Json::parse(R"([{"products_id": 1}])");
    const Json page =
        Json::parse(R"([{"products_id": "3"}, {"products_id": "1"}, {"products_id": 2}, {"products_id": 3}])");
    // Ids are compared by value, whether text or number: "1" goes because 1 is listed, and the
    // last 3 because "3" came before it. This call leaves listed as it was, which the next one
    // depends on.
    EXPECT_EQ(ProductHandler::filterSameProds(listed, page),
              Json::parse(R"([{"products_id": "3"}, {"products_id": 2}])"));
    // Besides returning the places of the new rows, this adds them to listed. One row was there,
    // so the two kept products land at 1 and 2 and the count becomes 3.
    EXPECT_EQ(ProductHandler::getUpdateTablePaths(listed, page), QList({1, 2}));
    EXPECT_EQ(listed.count(), 3);
}

TEST(ProductLists, OnlyKeptProductsUseUpAnIdOrAPicture) {
    const Json rows = Json::parse(R"([{"products_id": 1, "image_url": "a"}, {"products_id": 2, "image_url": "a"},
                                      {"products_id": 1, "image_url": "b"}, {"products_id": 2, "image_url": "b"}])");
    // The second row falls out over picture a, so its id 2 stays free. The third falls out over id
    // 1, so picture b stays free. The fourth can therefore use both.
    EXPECT_EQ(ProductHandler::excludeSameImageProd(rows), Json::list({rows.at(0), rows.at(3)}));
}

TEST(ProductTexts, AttributesAndIdsInAddresses) {
    const Json attributes = Json::parse(R"([{"name": " Size ", "value": "5&quot; "}, {"name": "Plug", "value": 2}])");
    // Either key is accepted. Names and values are trimmed, &quot; becomes a quotation mark, and a
    // number is written as text.
    for (const char* key : {"attributes", "attribute"})
        EXPECT_EQ(ProductHandler::getAttributesDesc({{key, attributes}}), "Size:5\" Plug:2");
    // The id comes from the path, and the -p-9 in the query is ignored. Zero, letters and a
    // negative number count as no id.
    EXPECT_EQ(ProductHandler::scanProdIdFromUrl("/mug-p-1234.html?from=x-p-9"), "1234");
    for (const char* url : {"/mug-pnew-77.html", "/mug-p-0.html", "/mug-p-x.html", "/mug-p--4.html"})
        EXPECT_EQ(ProductHandler::scanProdIdFromUrl(url), "") << url;
    EXPECT_EQ(ProductHandler::scanProdNewIdFromUrl("/mug-pnew-77.html"), "77");
    EXPECT_EQ(ProductHandler::scanProdReviewsProdIdFromUrl("/mug-reviews-p55.html"), "55");
}

class ProductHelpers : public AppTest {
protected:
    void SetUp() override { app.start(); }

    static KQUser& user() { return *IContext::getCtx()->user; }
    static QStringList suggested(void (*prepend)(Json&, int), int count) {
        // The page starts with one product, so whatever stands at 0 afterwards is the entry that
        // prepend put in front.
        Json page = Json::list({Json{{"products_id", 1}}});
        prepend(page, count);
        return page.at(0).path("mockValue.toCateId").toTexts();
    }
};

TEST_F(ProductHelpers, OnlyAProductWithoutAnAddressIsSharedWithTheCampaign) {
    user().userId = QString("7");
    user().isLogined = true;
    // A product's own address only changes from http to https. Without one, the address is built
    // from the id, and the campaign joins user, device and product.
    EXPECT_EQ(ProductHandler::generateShareURL({{"url", "http://www.shop.example/mug-p-5.html"}}),
              "https://www.shop.example/mug-p-5.html");
    EXPECT_EQ(ProductHandler::generateShareURL({{"products_id", "5"}}),
              "https://m.shop.example/index.php?com=detail&t=index&products_id=5&af_pid=PSALE&utm_campaign=7-" +
                  user().deviceId + "-OPENPID5");
}

TEST_F(ProductHelpers, SuggestionsComeFromTheHistoryOnceItHasNineCategories) {
    const QStringList ids = CateHandler::cateImgs().keys();
    const auto view = [](int id, const QStringList& path) {
        RecommendTracker::sharedInstance()->addVisHistorySync({{"products_id", id}, {"cate_path", path.join('-')}});
    };
    // Joined with a dash this is the first id, an empty piece and 1 to 7, which makes eight
    // categories, one too few. The five suggestions asked for still have to come from elsewhere.
    view(1, {ids[0], "-1-2-3-4-5-6-7"});
    EXPECT_EQ(suggested(ProductHandler::appendByViewHistoryCateItems, 5).size(), 5);
    // The ninth category. From here the history is used, and 1 to 7 must not be suggested, so
    // fewer than the nine asked for may come back.
    view(2, {ids[1]});
    const QStringList fromHistory = suggested(ProductHandler::appendByViewHistoryCateItems, 9);
    EXPECT_FALSE(fromHistory.isEmpty());
    for (const QString& id : fromHistory) EXPECT_TRUE(ids.first(2).contains(id));

    // The two best scores belong to ids that must be passed over, so the one suggestion asked for
    // is the third entry, with 7.
    IContext::getCtx()->session->recommendsScores = Json{{"-3", 9}, {"5", 8}, {ids[2], 7}, {ids[3], 6}};
    EXPECT_EQ(suggested(ProductHandler::appendUserLikeMockCateItems, 1), QStringList(ids[2]));
}

TEST_F(ProductHelpers, APriceAlertCountsOnlyWhenTheShopHasAgreed) {
    // Listens from before the first tap, so a notification sent on the refused attempt would show
    // up first in the names.
    const auto heard = make<Heard>(QStringList{"notify.wish.add.price.alert", "notify.wish.remove.price.alert"});
    // The bell works on this shared record, so the change it makes to price_alert can be read
    // here.
    const auto product = make<Record>(Json{{"products_id", "1020"}});
    const auto bell = Window::app()->addSubview(make<BtnDiscountWatch>(QRectF(100, 100, 40, 40)));
    bell->setCellProd(product);
    const auto state = [&] {
        return QList<bool>{product->json["price_alert"].toBool(), ProductPriceWatcher::isProdSub("1020")};
    };

    shop.reply("/index.php?com=customer&t=setPriceAlert", refusal("Not now."));
    app.tap(bell);
    EXPECT_TRUE(app.sees("Not now."));
    // The record and the stored list have to agree at every stage, so both are checked together.
    EXPECT_EQ(state(), QList({false, false}));

    shop.recover();
    app.tap(bell);
    EXPECT_EQ(state(), QList({true, true}));
    EXPECT_TRUE(WishHandler::isProdInWish("1020"));
    clock.advance(4);
    EXPECT_TRUE(app.seesPart("saved this item"));
    clock.advance(2);

    app.tap(bell);
    EXPECT_EQ(state(), QList({false, false}));
    app.tap(bell);
    EXPECT_TRUE(PriceReminder::isShowing());
    clock.advance(4);
    EXPECT_FALSE(PriceReminder::isShowing());
    // The alert was set twice, but the product was a wish already the second time, so it counts
    // once.
    EXPECT_EQ(user().saveWishCount, 1);
    EXPECT_EQ(heard->names.mid(0, 2), QStringList({"notify.wish.add.price.alert", "notify.wish.remove.price.alert"}));
}

}  // namespace
