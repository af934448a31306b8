#pragma once

#include <QHash>

#include "platform/core/ref.h"
#include "platform/json/json.h"

// One category of the tree. Not changed once the tree is built, so any thread may read it.
class CateNode : public Counted {
public:
    using Map = QHash<QString, Ref<CateNode>>;

    CateNode() = default;
    // From a record of the tree file. The node and all below it enter `map`, also the children that are left out.
    CateNode(const Json& record, int level, Map& map);

    // The stored form has no parents.
    static Ref<CateNode> fromJson(const Json& stored);
    Json toJson() const;
    QString description() const;

    QString name;
    QString nodeId;
    // None for a top category and for a child that was left out.
    Weak<CateNode> parentCate;
    int level = 0;
    int childCount = 0;
    // Last in the file, which need not be last in `childs`.
    bool isLast = false;
    QList<Ref<CateNode>> childs;
    Json filters;

private:
    void attachChilds(const Json& records, Map& map);
};
