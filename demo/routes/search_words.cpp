#include <QRegularExpression>

#include "demo/records/catalog.h"
#include "demo/records/categories.h"
#include "demo/records/language.h"
#include "demo/routes.h"

namespace {

constexpr int longestLine = 46;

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

// "Wireless Game Controller" of "Wireless Game Controller with Vibration": the name up to where it goes into detail.
QString whatItIs(const QString& name) {
    static const QRegularExpression detail(", | – | (with|for|mit|für|مع) ");
    return name.left(name.indexOf(detail));
}

// Categories, then what the products are, as far as that fits on a line.
DemoReply suggestions(DemoCall& request) {
    const DemoProducts found = foundBy(request, request.param("keyword"));
    QStringList words = categoryNames(request, found).mid(0, 4);
    for (const DemoProduct* product : found) words.append(whatItIs(inLanguage(product->name, request)));
    words.removeIf([](const QString& line) { return line.size() > longestLine; });
    words.removeDuplicates();
    return success(QStringList(words.mid(0, 10)));
}

const ComRoutes routes("search", {{"getHotkeywords", hotWords}, {"getSearchKeyword", suggestions}});

}  // namespace
