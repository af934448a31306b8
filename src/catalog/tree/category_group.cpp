/*
 * Converts a category tree to and from its stored JSON and looks up names by id. The roots and the
 * id map are written and read as two separate parts, so both keys are needed to restore a full
 * group.
 */
#include "catalog/tree/category_group.h"

Ref<CategoryGroup> CategoryGroup::fromJson(const Json& stored) {
    const auto group = make<CategoryGroup>();
    for (const Json& root : stored["roots"]) group->roots.append(CateNode::fromJson(root));
    for (const auto& [cateId, node] : stored["map"].entries()) group->map.insert(cateId, CateNode::fromJson(node));
    return group;
}

Json CategoryGroup::toJson() const {
    Json storedRoots = Json::list();
    for (const Ref<CateNode>& root : roots) storedRoots.append(root->toJson());
    Json storedMap = Json::dict();
    for (const auto& [cateId, node] : map.asKeyValueRange()) storedMap.set(cateId, node->toJson());
    return {{"roots", storedRoots}, {"map", storedMap}};
}

QString CategoryGroup::getCateName(const QString& cateId) const {
    // An unknown id gives null here, which becomes an empty name.
    const Ref<CateNode> node = getCate(cateId);
    return node ? node->name : "";
}
