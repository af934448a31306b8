/*
 * Turns views, purchases and other signals into category ranks in the local database, and reads
 * them back to decide what to show first. creditedIds() widens a signal to the smart categories
 * concerned, and credit() then updates one cateranks row per id. Ordinary and smart categories
 * share that table and are told apart by the sign of cateId. Viewed products and recommendations
 * live in two further tables, written by the same store() routine. All statements run on the one
 * main database queue; the background variants merely hand the call to a global queue first.
 */
#include "analytics/recommend_tracker.h"

#include "analytics/reports.h"
#include "app/core/app_session.h"
#include "app/core/i_context.h"
#include "app/core/notify.h"
#include "app/store/cache_handler.h"
#include "app/util/text_util.h"
#include "catalog/tree/cate_handler.h"
#include "catalog/tree/smart_cate_handler.h"
#include "catalog/tree/x_smart_cate.h"
#include "platform/core/journal.h"
#include "platform/core/notifications.h"
#include "platform/core/per_app.h"
#include "platform/queues/clock.h"
#include "platform/queues/global_queue.h"
#include "platform/text/format.h"

namespace {

using Priority = GlobalQueue::Priority;

// Nothing under this smart category may shape what the customer is shown.
constexpr auto neverRankedCateId = "1098";

// In bytes. No name, price or address is longer; descriptions and options are.
constexpr qsizetype longestOnCard = 1000;

PerApp<RecommendTracker> tracker;

Database& database() {
    return IContext::getCtx()->cacheHandler->mainDBQueue;
}

template <class... Values>
Json select(Sql::Statement statement, const Values&... values) {
    Json rows;
    // Has to complete before it returns, since the rows are filled in through a reference to a
    // local.
    database().run([&](Sql& sql) { rows = sql.rows(statement, values...); });
    return rows;
}

QString cateIdsOf(const Json& ranks) {
    QStringList ids;
    for (const Json& row : ranks) ids.append(row["cateId"].toText());
    return ids.join(',');
}

Json latestCates(int count) {
    return select("select * from cateranks where cateId>0 order by updateTime desc,rankNum desc limit 0,?", count);
}

Json bestTwoSmartCates() {
    return select("select * from cateranks where cateId<0 order by rankNum desc limit 0,2");
}

// Replaces the session's scores as a whole, keyed by category id. Ranks of 12 and 5 give two
// entries and the sum 17; without any rows the scores become empty and the sum is 0.
int publishScores(const Json& ranks) {
    Json scores = Json::dict();
    int sum = 0;
    for (const Json& row : ranks) {
        scores.set(row["cateId"].toText(), row["rankNum"]);
        sum += row.intValueForKey("rankNum");
    }
    IContext::getCtx()->session->recommendsScores = scores;
    return sum;
}

// Lists each id once, so two subcategories of one smart category do not credit it twice: "12,15",
// both under -3, gives -3, 12, 15. A subcategory of the never-ranked smart category is dropped
// together with it. A campaign skips the lookup, and with it that exclusion.
QList<qint64> creditedIds(const QString& cateIds, int trackType) {
    QList<qint64> ids;
    const auto add = [&](qint64 id) {
        if (!ids.contains(id)) ids.append(id);
    };
    for (const QString& id : cateIds.split(',')) {
        const Ref<XSmartCate> smart =
            trackType == TrackCampaign ? nullptr : SmartCateHandler::getSmartCateBySubCateIdCanReturnNull(id);
        if (smart && smart->cateId == neverRankedCateId) continue;
        if (smart) add(smart->sid);
        add(Json(id).toInt());
    }
    return ids;
}

void credit(Sql& sql, qint64 cateId, int trackType) {
    const QDateTime now = Clock::date();
    // The updates below change existing rows only, so a first signal needs a row of zeros.
    if (sql.rows("select * from cateranks where cateId=?", cateId).count() == 0)
        sql.exec(
            "insert into cateranks (cateId,viewNum,buyNum,saveNum,shareNum,stayNum,listNum,rankNum,updateTime) "
            "values (?,0,0,0,0,0,0,0,?)",
            cateId, now);

    if (trackType == TrackBoost || trackType == TrackCampaign) {
        // Views are set along with the rank so that the boost survives the next recalculation: a
        // new category that is boosted and then bought gets 100 + 5 = 105.
        sql.exec("update cateranks set viewNum=100,rankNum=100,updateTime=? where cateId=?", now, cateId);
        return;
    }
    // Relies on TrackView to TrackList being the first, unbroken run of the enum. A kind added for
    // counting has to go inside that run and get its own step below.
    const int counted = trackType < TrackView || trackType > TrackList ? TrackView : trackType;
    const auto step = [counted](TrackType type) { return counted == type ? 1 : 0; };
    sql.exec(
        "update cateranks set viewNum=viewNum+?,stayNum=stayNum+?,saveNum=saveNum+?,buyNum=buyNum+?,"
        "shareNum=shareNum+?,listNum=listNum+?,updateTime=? where cateId=?",
        step(TrackView), step(TrackStay), step(TrackSave), step(TrackBuy), step(TrackShare), step(TrackList), now,
        cateId);
    // Needs its own statement after the counters, because an SQL update computes with the values
    // from before it. 3 views, 1 purchase and 2 stays give 3 + 5 + 4 = 12.
    sql.exec("update cateranks set rankNum=viewNum+buyNum*5+saveNum*5+shareNum*5+stayNum*2+listNum*2 where cateId=?",
             cateId);
}

// The statements of a table that holds one row for each product.
struct ProductTable {
    // store() binds the values by position, so both tables must keep the same order of
    // placeholders: time, text and id for the update, and the same eight values for the insert.
    Sql::Statement find, update, insert;
};

constexpr ProductTable history = {
    "select prodId from history where prodId = ?",
    "update history set updateTime=?,json=? where prodId=?",
    "insert into history (prodId,cateId,json,addTime,updateTime,reviews,score,sold,state,rank) "
    "values (?,?,?,?,?,?,?,?,1,100)",
};

constexpr ProductTable recommends = {
    "select prodId from recommends where prodId = ?",
    "update recommends set updateTime=?,json=? where prodId=?",
    "insert into recommends (prodId,cateId,json,addTime,updateTime,reviews,score,sold,state) "
    "values (?,?,?,?,?,?,?,?,1)",
};

// Expects to be called inside a database job, so that the lookup and the write belong together.
// For a known product only the time and the JSON text change; the category, review, score and
// sales columns keep the values of the first insert.
void store(Sql& sql, const ProductTable& table, const Json& product) {
    const QString id = QString::number(product["products_id"].toInt());
    const QString text = Reports::jsonText(product);
    const QDateTime now = Clock::date();
    if (Reports::isVerbose()) log(format("exSql:%@ [%@]", table.find.text, id));

    if (sql.rows(table.find, id).count() > 0)
        sql.exec(table.update, now, text, id);
    else
        sql.exec(table.insert, id, product["cate_id"].toInt(), text, now, now, product["review_amount"].toInt(),
                 product["avg_score"].toFloat(), product["sold"].toInt());
}

}  // namespace

RecommendTracker* RecommendTracker::sharedInstance() {
    return &*tracker;
}

void RecommendTracker::increaseCateRanksCountSync(const QString& cateIds, int trackType) {
    if (Json(cateIds).toInt() == 0) return;
    const QList<qint64> ids = creditedIds(cateIds, trackType);
    // One transaction covers all ids, so a signal is credited to its categories as a unit.
    database().transaction([&](Sql& sql) {
        for (const qint64 id : ids) credit(sql, id, trackType);
    });
}

void RecommendTracker::increaseCateRanksCountGCD(const QString& cateIds, int trackType) {
    GlobalQueue::post([=, this] { increaseCateRanksCountSync(cateIds, trackType); }, Priority::High);
}

void RecommendTracker::addVisHistorySync(const Json& product) {
    if (!TextUtil::isDictionaryNoNULL(product)) return;
    const Json card = cardOf(product);
    // Sent before the row is written, so listeners should use the card they are given and not read
    // the table.
    Notifications::post(Notify::historyProdAdded, card);
    database().run([&](Sql& sql) { store(sql, history, card); });
}

Json RecommendTracker::cardOf(const Json& product) {
    Json card = product;
    // Walks the original while removing from the copy, so the loop is not disturbed. The
    // serialized size counts: 1000 bytes stay, 1001 go.
    for (const auto& [key, value] : product.entries())
        if (value.serialize().size() > longestOnCard) card.remove(key);
    return card;
}

void RecommendTracker::addVisHistoryGCD(const Json& product) {
    GlobalQueue::post([=, this] { addVisHistorySync(product); });
}

void RecommendTracker::addVisProduct(const Json& product) {
    // "3-15-27" becomes "3,15,27", which credits the whole path; without a path only the product's
    // own category counts.
    const QString path = product.safeString("cate_path").replace('-', ',');
    const QString cateIds = TextUtil::isEmpty(path) ? product.safeString("cate_id") : path;
    const auto record = [=, this] {
        addVisHistorySync(product);
        increaseCateRanksCountSync(cateIds, TrackView);
    };
    GlobalQueue::post(record, Priority::High);
}

void RecommendTracker::addRecommendsGCD(const Json& products) {
    if (!TextUtil::isArrayNoNULL(products)) return;
    const auto storeAll = [products](Sql& sql) {
        for (const Json& product : products) store(sql, recommends, product);
    };
    GlobalQueue::post([storeAll] { database().transaction(storeAll); }, Priority::Background);
}

// The comparison in the sort yields 0 for past rows and 1 for rows dated ahead, so the latter move
// to the end but can still fill up the 14.
Json RecommendTracker::getIndexRecommendsV3() {
    // Those from a time when the device's clock was ahead would come first until then, with their former prices.
    const Json latest =
        select("select * from recommends order by updateTime>?, updateTime desc limit 0,14", Clock::date());
    Json products = Json::list();
    // Text that does not parse to a dictionary is skipped, so fewer than 14 products may come
    // back.
    for (const Json& row : latest)
        if (const Json product = Json::parse(row["json"].toText()); product.isDict()) products.append(product);
    return products;
}

void RecommendTracker::cleanRecommends() {
    database().run([](Sql& sql) { sql.exec("delete from recommends"); });
}

int RecommendTracker::updateRecommendScoreByCateId() {
    return publishScores(latestCates(6));
}

// Has no filter on the sign of cateId, so smart and ordinary categories compete for the six
// places.
int RecommendTracker::updateRecommendScoreByCateIdAndSmartId() {
    return publishScores(select("select * from cateranks order by updateTime desc,rankNum desc limit 0,6"));
}

QString RecommendTracker::getLastUpdateCateIds(int count) {
    return cateIdsOf(latestCates(count));
}

QString RecommendTracker::getLastUpdateSmartCateIds() {
    return cateIdsOf(select("select * from cateranks where cateId<0 order by updateTime desc,rankNum desc limit 0,4"));
}

QString RecommendTracker::getLastRankSmartCateIds() {
    return cateIdsOf(bestTwoSmartCates());
}

QList<CateRank> RecommendTracker::getLastRankSmartCates() {
    QList<CateRank> ranks;
    for (const Json& row : bestTwoSmartCates()) ranks.append({row["cateId"].toText(), row.intValueForKey("rankNum")});
    return ranks;
}

QString RecommendTracker::getSmartCateOrderByRanks() {
    return cateIdsOf(select("select * from cateranks where cateId<0 order by rankNum desc"));
}

QList<Ref<XSmartCate>> RecommendTracker::getHomeSmartCateOrderByRanks() {
    QList<Ref<XSmartCate>> ordered;
    // Without any ranks the joined text is empty, and splitting it would otherwise yield one empty
    // id. Ids that no longer lead to a smart category are passed over.
    for (const QString& sid : getSmartCateOrderByRanks().split(',', Qt::SkipEmptyParts))
        if (const Ref<XSmartCate> ranked = SmartCateHandler::getSmartCateBySid(sid.toInt())) ordered.append(ranked);
    // Root categories without a rank follow in their own order, so the list is complete even
    // before the first signal.
    for (const Ref<XSmartCate>& root : SmartCateHandler::getRootSmartCates())
        if (!ordered.contains(root)) ordered.append(root);
    return ordered;
}

QString RecommendTracker::getCateIdWithChildCates(const QString& cateIds) {
    // A set, because the subtrees of the given ids may overlap. The joined result therefore has no
    // defined order.
    QSet<QString> ids;
    for (const QString& id : cateIds.split(',')) getChildCateIds(CateHandler::getCate(id), ids);
    return ids.values().join(',');
}

void RecommendTracker::getChildCateIds(const Ref<CateNode>& node, QSet<QString>& ids) {
    CateHandler::getChildCateIds(node, ids);
}
