#pragma once

#include "platform/core/ref.h"

// One entry of the short, pictured view of the catalogue. Lists also make entries of their own for special tiles.
class XSmartCate : public Counted {
public:
    QString name;
    QString negativeSmartId;
    // A category of the tree.
    QString cateId;
    // The second level has none.
    QString imgUrl;
    QList<Ref<XSmartCate>> childs;
    // 0 to 2.
    int level = 0;
    // Of a top entry: -1, -2 … by its place in the file.
    int sid = 0;
    // Of a top entry: the ids of its children, "12-34-56". Null when its record lists none.
    QString queryStyleDot;
    // Only tiles of the home screen have one.
    QString deeplink;
};
