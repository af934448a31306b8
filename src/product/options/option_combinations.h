#pragma once

#include <QSet>

#include "platform/json/json.h"

// The rules of a product's option values and their combinations, on ids alone.
namespace OptionCombinations {

struct Row {
    QStringList valueIds;
    // "" when none is.
    QString chosenId;
};

// The key in "options_poa": the ids rising as numbers, "9.12".
QString key(QStringList valueIds);
// The value ids of the combination "def_poa".
QStringList defaultIds(const Json& product);
// The value ids in a cart id such as "1002{1}107{2}203".
QStringList idsInCartId(const QString& cartId);
// The value ids of each combination that can be bought.
QList<QStringList> available(const Json& product, bool isQuickBuyMode);
// The values that are not greyed while these are chosen.
QSet<QString> idsInStock(const QList<Row>& rows, const QList<QStringList>& available);

}  // namespace OptionCombinations
