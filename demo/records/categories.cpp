/*
 * Reads the shipped category tree once and answers questions about it by id. The nested records
 * are flattened into a hash that keeps each category's path and children, so no lookup has to walk
 * the tree.
 */
#include "demo/records/categories.h"

#include "demo/records/files.h"
#include "demo/records/language.h"

namespace {

struct Category {
    Json name;
    QStringList path;
    QStringList children;
};

struct Tree {
    Tree() { roots = add(shippedJson("categories.json"), {}); }

    // Answers the ids of one level, which the caller stores as the children of the category above.
    // For a record 5 below a root 2, `above` is {2} and the path becomes {2, 5}.
    QStringList add(const Json& records, const QStringList& above) {
        QStringList ids;
        for (const Json& record : records) {
            ids.append(record["id"].toText());
            const QStringList path = above + QStringList{ids.last()};
            const QStringList children = add(record["children"], path);
            byId.insert(ids.last(), {record["name"], path, children});
        }
        return ids;
    }

    QHash<QString, Category> byId;
    QStringList roots;
};

const Tree& tree() {
    static const Tree categories;
    return categories;
}

}  // namespace

QStringList DemoCategories::roots() {
    return tree().roots;
}

QStringList DemoCategories::children(const QString& id) {
    return tree().byId.value(id).children;
}

QStringList DemoCategories::path(const QString& id) {
    return tree().byId.value(id).path;
}

Json DemoCategories::name(const QString& id) {
    return tree().byId.value(id).name;
}

Json DemoCategories::smart(const QString& language) {
    return shippedJson("Cate-" + languageKeyOf(language) + ".json")["result"];
}
