/*
 * Checks how visits, purchases and likes turn into ranks of categories, and how history and
 * recommendations are stored and read back. RecommendTracker writes to the database partly in the
 * background, so run settles that work before each query. Every case starts from the tiny
 * catalogue, where a category can belong to a smart category with a negative id that shares its
 * credit.
 */
#include "analytics/product_tracker.h"
#include "analytics/recommend_tracker.h"
#include "app/core/app_session.h"
#include "app/core/notify.h"
#include "app/store/cache_handler.h"
#include "platform/core/notifications.h"
#include "platform/queues/clock.h"
#include "tests/analytics/tiny_catalog.h"

using testing::ElementsAre;
using testing::UnorderedElementsAre;

namespace {

class Interests : public TinyCatalogTest {
protected:
    static RecommendTracker* tracker() { return RecommendTracker::sharedInstance(); }

    static Json run(Sql::Statement statement) {
        settle();
        Json rows;
        ctx()->cacheHandler->mainDBQueue.run([&](Sql& sql) { rows = sql.rows(statement); });
        return rows;
    }

    static Json ranks() {
        Json byId = Json::dict();
        for (const Json& row : run("select * from cateranks")) byId.set(row["cateId"].toText(), row["rankNum"]);
        return byId;
    }

    void creditLater(const QString& ids, int type) {
        // A second between the credits gives each its own time, on which the lists by last update
        // depend.
        clock.advance(1);
        tracker()->increaseCateRanksCountGCD(ids, type);
        settle();
    }
};

TEST_F(Interests, EachCategoryAndItsSmartCategoryAreCreditedOnce) {
    // With this cateId an event for 33 credits neither 33 nor -3, as the last case shows.
    SmartCateHandler::getSmartCateBySid(-3)->cateId = "1098";
    const struct {
        const char* ids;
        int type;
        Json ranks;
    } cases[] = {
        {"11,111,11", TrackView, {{"-1", 1}, {"11", 1}, {"111", 1}}},
        {"22", TrackStay, {{"-2", 2}, {"22", 2}}},
        {"9", TrackSave, {{"9", 5}}},
        {"9", TrackBuy, {{"9", 5}}},
        {"9", TrackShare, {{"9", 5}}},
        {"9", TrackList, {{"9", 2}}},
        {"22", TrackBoost, {{"-2", 100}, {"22", 100}}},
        {"22", TrackCampaign, {{"22", 100}}},
        {"22", 42, {{"-2", 1}, {"22", 1}}},
        {"0,123", TrackView, Json::dict()},
        {"123,abc", TrackView, {{"123", 1}, {"0", 1}}},
        {"33,9", TrackView, {{"9", 1}}},
    };
    for (const auto& [ids, type, expected] : cases) {
        run("delete from cateranks");
        tracker()->increaseCateRanksCountSync(ids, type);
        EXPECT_EQ(ranks(), expected) << ids << " as " << type;
    }
}

TEST_F(Interests, ABoostKeepsTheOtherCountersForTheNextEvent) {
    for (const int type : {TrackBuy, TrackView, TrackView, TrackView, TrackBoost}) creditLater("9", type);
    // The boost sets the rank to 100 whatever was earned before. One more view then gives 106 and
    // not 101, so the earlier events still count.
    EXPECT_EQ(ranks()["9"], 100);
    creditLater("9", TrackView);
    EXPECT_EQ(ranks()["9"], 106);
}

TEST_F(Interests, CreditsFromManyWorkersAllCount) {
    for (int count = 0; count < 20; ++count) tracker()->increaseCateRanksCountGCD("22", TrackView);
    // There are two rows, for 22 and its smart category, and neither may lose one of the 20
    // credits.
    EXPECT_THAT(run("select * from cateranks").path("viewNum").toTexts(), ElementsAre("20", "20"));
}

TEST_F(Interests, ASecondVisitRenewsTheHistoryRowAndCreditsThePathAlone) {
    std::atomic<int> announced = 0;
    Notifications::observe(Notify::historyProdAdded, [&] { ++announced; });
    Json product = {{"products_id", "5"}, {"cate_id", "22"}, {"cate_path", "11-111"}, {"sold", "7"}};
    tracker()->addVisProduct(product);
    clock.advance(10);
    tracker()->addVisProduct(product.set("sold", 8));
    tracker()->addVisHistoryGCD(Json::dict());

    const Json rows = run("select * from history");
    ASSERT_EQ(rows.count(), 1);
    // The set above changed product itself, so the stored text is the second version, while the
    // sold column keeps the 7 of the first visit.
    EXPECT_EQ(Json::parse(rows.at(0)["json"].toText()), product);
    EXPECT_EQ(rows.at(0)["sold"], 7);
    EXPECT_EQ(rows.at(0)["updateTime"].toInt() - rows.at(0)["addTime"].toInt(), 10);
    EXPECT_EQ(announced, 2);
    // Two visits credit each part of the path twice and leave out cate_id 22. The product below
    // has no path, so there its cate_id is credited.
    EXPECT_EQ(ranks(), (Json{{"-1", 2}, {"11", 2}, {"111", 2}}));

    tracker()->addVisProduct({{"products_id", 6}, {"cate_id", 22}});
    EXPECT_EQ(ranks()["22"], 1);
}

TEST_F(Interests, ListsAndScoresFollowTimeOrRank) {
    const auto homeOrder = [] {
        QList<int> sids;
        for (const Ref<XSmartCate>& root : tracker()->getHomeSmartCateOrderByRanks()) sids.append(root->sid);
        return sids;
    };
    EXPECT_THAT(homeOrder(), ElementsAre(-1, -2, -3));

    // These give -9 a rank of 100, 33 and -3 a rank of 5, and 11 and -1 a rank of 1.
    creditLater("-9", TrackCampaign);
    creditLater("33", TrackBuy);
    creditLater("11", TrackView);
    EXPECT_THAT(homeOrder(), ElementsAre(-3, -1, -2));
    EXPECT_EQ(tracker()->getLastUpdateCateIds(5), "11,33");
    EXPECT_EQ(tracker()->getLastUpdateCateIds(1), "11");
    EXPECT_EQ(tracker()->getLastUpdateSmartCateIds(), "-1,-3,-9");
    EXPECT_EQ(tracker()->getLastRankSmartCateIds(), "-9,-3");
    EXPECT_EQ(tracker()->getLastRankSmartCates().value(1).rank, 5);
    // The smart categories add up to 100 + 5 + 1 = 106, and the categories add 5 + 1, which makes
    // 112. The next call counts the categories alone.
    EXPECT_EQ(tracker()->updateRecommendScoreByCateIdAndSmartId(), 112);
    EXPECT_EQ(tracker()->updateRecommendScoreByCateId(), 6);
    EXPECT_EQ(ctx()->session->recommendsScores.get(), (Json{{"11", 1}, {"33", 5}}));
}

TEST_F(Interests, UnknownIdsAreSkippedWhenChildrenAreAdded) {
    // The unknown 999 is dropped, and 111 appears once although it is both named and a child of
    // 11.
    EXPECT_THAT(tracker()->getCateIdWithChildCates("111,999,11,22").split(','),
                UnorderedElementsAre("11", "111", "22"));
}

TEST_F(Interests, TheNewestFourteenReadableRecommendationsAreOffered) {
    Json products = Json::list();
    for (int id = 1; id <= 16; ++id) products.append({{"products_id", id}});
    tracker()->addRecommendsGCD(products);
    clock.advance(1);
    const Json renewed = {{"products_id", 16}, {"sold", 3}};
    tracker()->addRecommendsGCD(Json::list({renewed}));
    EXPECT_EQ(run("select * from recommends").count(), 16);
    EXPECT_EQ(tracker()->getIndexRecommendsV3().count(), 14);

    // The device's clock was ahead, and has been set right.
    clock.set(Clock::date().addDays(-40));
    const Json later = {{"products_id", 17}};
    tracker()->addRecommendsGCD(Json::list({later}));
    run("update recommends set json='{broken' where prodId not in ('16','17')");
    // Product 17 has the earlier time but was stored last, and it must come first. The rows with
    // broken text are passed over.
    EXPECT_EQ(tracker()->getIndexRecommendsV3(), Json::list({later, renewed}));
    tracker()->cleanRecommends();
    EXPECT_EQ(tracker()->getIndexRecommendsV3().count(), 0);
}

TEST_F(Interests, ALikeOutlivesTheRun) {
    ProductTracker::sharedInstance()->markMediaDiggedGCD("image12");
    // Earlier versions of the app did not store the kind.
    run("insert into diggs (mediaId) values ('7')");
    restart();
    const auto isLiked = [](const char* post) { return ProductTracker::sharedInstance()->isMediaDigged(post); };
    EXPECT_TRUE(isLiked("image12"));
    EXPECT_FALSE(isLiked("video12"));
    // A row without a kind counts for the image and the video alike.
    EXPECT_TRUE(isLiked("image7") && isLiked("video7"));
    // The quotes must stay part of the id that is looked for. Inside the SQL text they would make
    // the condition true for every row.
    EXPECT_FALSE(isLiked("1' or '1'='1"));
}

}  // namespace
