#pragma once

#include "catalog/tree/cate_node.h"

// The category tree of one language. Not changed once it is built, so any thread may read it.
class CategoryGroup : public Counted {
public:
    static Ref<CategoryGroup> fromJson(const Json& stored);
    Json toJson() const;

    // For an unknown id nothing, and "".
    Ref<CateNode> getCate(const QString& cateId) const { return map.value(cateId); }
    QString getCateName(const QString& cateId) const;

    QList<Ref<CateNode>> roots;
    // Every category of the file, also the hidden and disabled ones that `roots` does not lead to.
    CateNode::Map map;
};
