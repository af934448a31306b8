#pragma once

#include <QList>

#include "platform/core/ref.h"
#include "platform/json/json.h"

class CateNode;

// The categories and brands that the search panel offers beside its words.
struct SearchMatches {
    // For less than two characters: the categories that the customer has lately shown interest in.
    static SearchMatches of(const QString& text);
    // By a part of the name or by the whole id; at most 21, in the order of their ids.
    static QList<Ref<CateNode>> getNameMatchCates(const QString& text);

    QList<Ref<CateNode>> categories;
    QList<Json> brands;
};
