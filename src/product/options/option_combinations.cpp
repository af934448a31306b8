/*
 * Works out which option values go together, from a product's "options_poa", where each key joins
 * value ids with dots and each value is the code of that combination. available() picks the
 * combinations to offer, and idsInStock() turns them and the customer's choices into the set of
 * values that stay selectable.
 */
#include "product/options/option_combinations.h"

namespace {

QSet<QString> setOf(const QStringList& ids) {
    return {ids.begin(), ids.end()};
}

}  // namespace

QString OptionCombinations::key(QStringList valueIds) {
    // Sorted as text, "12" would come before "9" and the key would not be found.
    std::ranges::stable_sort(valueIds, {}, [](const QString& id) { return Json(id).toInt(); });
    return valueIds.join('.');
}

QStringList OptionCombinations::defaultIds(const Json& product) {
    if (product["def_poa"].isNothing()) return {};
    // The table leads from ids to code, so the default's code is searched for among the values. A
    // code that is not there gives an empty list.
    for (const auto& [key, code] : product["options_poa"].entries())
        if (code.toText() == product["def_poa"].toText()) return key.split('.');
    return {};
}

QStringList OptionCombinations::idsInCartId(const QString& cartId) {
    QStringList ids;
    // "1002{1}107{2}203" splits into "1002{1", "107{2" and "203". The first part goes, and the
    // leading numbers of the others give 107 and 203.
    for (const QString& afterBracket : cartId.split('}').mid(1))
        if (const qint64 id = Json(afterBracket).toInt(); id > 0) ids.append(QString::number(id));
    return ids;
}

QList<QStringList> OptionCombinations::available(const Json& product, bool isQuickBuyMode) {
    const Json flags = product["options_poa_isdisplay"];
    QList<QStringList> combinations;
    for (const auto& [key, code] : product["options_poa"].entries()) {
        const Json flag = flags[code.toText()];
        if (isQuickBuyMode ? flag.toInt() > 0 : flag.toBool()) combinations.append(key.split('.'));
    }
    return combinations;
}

// The first row's choice opens what it can be combined with. Each later choice narrows that for all rows but its own;
// the first row's values return before each step, so only the last choice greys them.
QSet<QString> OptionCombinations::idsInStock(const QList<Row>& rows, const QList<QStringList>& available) {
    if (rows.isEmpty()) return {};
    QSet<QString> inAnyCombination;
    for (const QStringList& ids : available) inAnyCombination |= setOf(ids);
    const QSet<QString> ofFirstRow = setOf(rows.first().valueIds) & inAnyCombination;

    // Take rows 1, 2 and 3, 4 with combinations 1.3, 2.3 and 2.4. Choosing 1 gives 1, 2 and 3, so
    // 4 is greyed. Choosing 3 as well allows 1, 2, 3 and 4 in that step, which leaves 1, 2 and 3.
    // With no choice at all the set is empty.
    QSet<QString> possible;
    for (const Row& row : rows) {
        if (row.chosenId.isEmpty()) continue;
        QSet<QString> companions;
        for (const QStringList& ids : available)
            if (ids.contains(row.chosenId)) companions |= setOf(ids);

        possible |= ofFirstRow;
        if (&row == &rows.first())
            possible |= companions;
        else if (companions.isEmpty())
            possible.clear();
        else
            possible &= companions | setOf(row.valueIds);
    }
    return possible;
}
