#pragma once

#include <QSet>

#include "platform/core/ref.h"
#include "platform/json/json.h"

class CateNode;
class XSmartCate;

// The kinds of interest that a customer shows in a category. Any other number counts as a view.
enum TrackType : int {
    TrackView,
    TrackStay,
    TrackSave,
    TrackBuy,
    TrackShare,
    TrackList,
    // Both set views and rank to 100; a campaign leaves the smart categories alone.
    TrackBoost,
    TrackCampaign,
};

struct CateRank {
    // Negative for a smart category.
    QString cateId;
    int rank = 0;
};

// What interests the customer, kept in the local database: ranks of categories, viewed products and stored
// recommendations. Ids travel as texts joined by ",". Any thread; all but the "GCD" operations and addVisProduct()
// wait for the database.
class RecommendTracker {
public:
    static RecommendTracker* sharedInstance();

    // Credits each category and the smart category above it, once.
    void increaseCateRanksCountSync(const QString& cateIds, int trackType);
    void increaseCateRanksCountGCD(const QString& cateIds, int trackType);

    void addVisHistorySync(const Json& product);
    void addVisHistoryGCD(const Json& product);
    // A visit of the product page: the history, and a view for the product's categories.
    void addVisProduct(const Json& product);
    // What the history keeps of a product: all that a list shows, without what only its page needs.
    static Json cardOf(const Json& product);

    void addRecommendsGCD(const Json& products);
    // The newest 14.
    Json getIndexRecommendsV3();
    void cleanRecommends();

    // Both put the six latest ranks into the session's `recommendsScores` and answer their sum.
    int updateRecommendScoreByCateId();
    int updateRecommendScoreByCateIdAndSmartId();

    // The latest first.
    QString getLastUpdateCateIds(int count);
    QString getLastUpdateSmartCateIds();
    // The best first: two of them, then all that have a rank, then all root smart categories.
    QString getLastRankSmartCateIds();
    QList<CateRank> getLastRankSmartCates();
    QString getSmartCateOrderByRanks();
    QList<Ref<XSmartCate>> getHomeSmartCateOrderByRanks();

    // With all their descendants. Ids that the tree lacks are dropped.
    QString getCateIdWithChildCates(const QString& cateIds);
    void getChildCateIds(const Ref<CateNode>& node, QSet<QString>& ids);
};
