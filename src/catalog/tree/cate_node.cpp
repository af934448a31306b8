/*
 * Builds a category with everything below it from nested records, and turns nodes into a stored
 * form and back. The constructor and attachChilds call each other down the tree, handing on one
 * map and a level that grows by one. Children are thus complete, and in the map, before their
 * parent decides whether to offer them.
 */
#include "catalog/tree/cate_node.h"

#include "catalog/tree/cate_handler.h"
#include "platform/text/format.h"

namespace {

// These open by their id, but no list of sub-categories offers them.
bool isHidden(const QString& cateId) {
    return cateId == u"1152" || cateId == u"2150" || cateId == u"3883";
}

bool isFeatured(const QString& parentId, const QString& cateId) {
    return parentId == u"1696" && (cateId == u"3023" || cateId == u"3268");
}

}  // namespace

CateNode::CateNode(const Json& record, int level, Map& map)
    : name(record.safeString("n").remove(u'\r').remove(u'\n').trimmed()),
      nodeId(QString::number(record["i"].toInt())),
      level(level) {
    // Needs nodeId and level, which are set by now: the one to recognise featured children, the
    // other for the children's depth.
    attachChilds(record["c"].toList(), map);
    // The map holds one node per id, so for a repeated id the node finished last wins.
    map.insert(nodeId, this);
}

void CateNode::attachChilds(const Json& records, Map& map) {
    for (int index = 0; index < records.count(); ++index) {
        const auto child = make<CateNode>(records.at(index), level + 1, map);
        if (isHidden(child->nodeId) || CateHandler::isCateDisabled(child->nodeId)) continue;
        child->parentCate = this;
        // Compares with the records, not with the kept children: of A, B and a hidden C, none is
        // marked.
        child->isLast = index == records.count() - 1;
        // Each featured child goes to the very front, so 3023 followed by 3268 in the file ends up
        // as 3268, 3023, then the others.
        childs.insert(isFeatured(nodeId, child->nodeId) ? 0 : childs.size(), child);
    }
    childCount = childs.size();
}

Ref<CateNode> CateNode::fromJson(const Json& stored) {
    const auto node = make<CateNode>();
    node->level = stored["level"].toInt();
    node->nodeId = stored["nodeId"].toText();
    node->name = stored["name"].toText();
    node->filters = stored["filters"];
    node->childCount = stored["childCount"].toInt();
    for (const Json& child : stored["childs"]) node->childs.append(fromJson(child));
    node->isLast = stored["isLast"].toBool();
    return node;
}

Json CateNode::toJson() const {
    Json storedChilds = Json::list();
    for (const Ref<CateNode>& child : childs) storedChilds.append(child->toJson());
    return {{"level", level},         {"nodeId", nodeId}, {"name", name},      {"childCount", childCount},
            {"childs", storedChilds}, {"isLast", isLast}, {"filters", filters}};
}

QString CateNode::description() const {
    return format("%@:level:%i id:%@  child:%i", name, level, nodeId, childCount);
}
