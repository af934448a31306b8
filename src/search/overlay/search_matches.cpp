#include "search/overlay/search_matches.h"

#include "analytics/recommend_tracker.h"
#include "app/core/app_session.h"
#include "app/core/i_context.h"
#include "catalog/tree/cate_handler.h"
#include "catalog/tree/cate_node.h"
#include "catalog/tree/category_group.h"

SearchMatches SearchMatches::of(const QString& text) {
    if (text.size() < 2)
        return {CateHandler::getCateObjsByCateIds(RecommendTracker::sharedInstance()->getLastUpdateCateIds(20)), {}};

    IContext::debugLog("checking match keywords:" + text);
    SearchMatches matches{getNameMatchCates(text), {}};
    for (const Json& brand : IContext::getCtx()->session->brands)
        if (brand.safeString("name").contains(text, Qt::CaseInsensitive)) matches.brands.append(brand);
    return matches;
}

QList<Ref<CateNode>> SearchMatches::getNameMatchCates(const QString& text) {
    const Ref<CategoryGroup> tree = CateHandler::kelbCates();
    if (!tree) return {};
    QList<Ref<CateNode>> nodes;
    for (const Ref<CateNode>& node : std::as_const(tree->map)) {
        const bool matches = node->name.contains(text, Qt::CaseInsensitive) || node->nodeId == text;
        if (matches && !CateHandler::isCateDisabled(node->nodeId)) nodes.append(node);
    }
    std::ranges::sort(nodes, {}, [](const Ref<CateNode>& node) { return node->nodeId.toLongLong(); });
    return nodes.mid(0, 21);
}
