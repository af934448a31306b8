#include "demo/records/catalog.h"
#include "demo/records/categories.h"
#include "demo/records/language.h"
#include "demo/routes.h"

namespace {

DemoProducts foundBy(DemoCall& request, const QString& words) {
    return request.state<DemoCatalog>().search({.keyword = words});
}

QStringList categoryNames(const DemoCall& request, const DemoProducts& products) {
    QStringList names;
    for (const DemoProduct* product : products)
        names.append(inLanguage(DemoCategories::name(product->categoryId), request));
    names.removeDuplicates();
    return names;
}

// The categories in which the words find something, else those of the most popular products.
DemoReply hotWords(DemoCall& request) {
    const QString words = request.param("keywords");
    const DemoProducts found = words.isEmpty() ? DemoProducts() : foundBy(request, words);
    return success(categoryNames(request, found.isEmpty() ? DemoCatalog::page(foundBy(request, ""), 1) : found));
}

// Categories, then the beginnings of product names.
DemoReply suggestions(DemoCall& request) {
    const DemoProducts found = foundBy(request, request.param("keyword"));
    QStringList words = categoryNames(request, found).mid(0, 4);
    for (const DemoProduct* product : found)
        words.append(inLanguage(product->name, request).section(',', 0, 0).section(' ', 0, 3));
    words.removeDuplicates();
    return success(QStringList(words.mid(0, 10)));
}

const ComRoutes routes("search", {{"getHotkeywords", hotWords}, {"getSearchKeyword", suggestions}});

}  // namespace
