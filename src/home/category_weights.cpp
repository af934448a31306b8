/*
 * Writes the tracker's scores as weights: an ordinary category by its share of the total, a smart
 * category, whose id is negative, with a fixed weight.
 */
#include "home/category_weights.h"

#include "analytics/recommend_tracker.h"
#include "app/core/app_session.h"
#include "app/core/i_context.h"
#include "catalog/tree/smart_cate_handler.h"
#include "platform/text/format.h"

namespace {

constexpr int weightOfAll = 30;
constexpr int heaviestWeight = 7;
constexpr int smartCategoryWeight = 3;

bool isAlwaysLightest(const QString& categoryId) {
    return categoryId == u"2197" || categoryId == u"2162";
}

int weightOf(const QString& categoryId, qint64 rank, int total) {
    // Without a total there is nothing to divide by, so the lightest weight is given.
    if (total <= 0 || isAlwaysLightest(categoryId)) return 1;
    // Adding total - 1 rounds the division up: rank 5 of 40 gives (150 + 39) / 40 = 4, and rank 20
    // gives 15, which is cut to 7.
    const qint64 shareRoundedUp = (rank * weightOfAll + total - 1) / total;
    return int(std::clamp<qint64>(shareRoundedUp, 1, heaviestWeight));
}

}  // namespace

QString categoryWeights() {
    const int total = RecommendTracker::sharedInstance()->updateRecommendScoreByCateIdAndSmartId();
    QStringList entries;
    for (const auto& [id, rank] : IContext::getCtx()->session->recommendsScores.get().entries()) {
        // A negative id for which no smart category is found is left out.
        if (id.toInt() >= 0)
            entries.append(format("%@,%i", id, weightOf(id, rank.toInt(), total)));
        else if (const Ref<XSmartCate> smart = SmartCateHandler::getSmartCateBySid(id.toInt()))
            entries.append(format("%@,%i", smart->queryStyleDot, smartCategoryWeight));
    }
    return entries.join(u'|');
}
