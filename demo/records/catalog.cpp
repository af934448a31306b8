/*
 * Holds the products of a shop and finds, sorts, pages and sums them up. Products lie in the order
 * of their ids, so find() computes the place instead of searching. search() answers pointers into
 * the catalog's own list, which page(), attributesOf() and warehousesOf() take; they must not be
 * used after resize(), which replaces that list.
 */
#include "demo/records/catalog.h"

#include "demo/records/editions.h"

namespace {

constexpr int editions = 3;

// The smallest comes first.
double rank(const DemoProduct& product, DemoQuery::Sort sort) {
    // Falling orders are negated so that one comparison serves them all: 50 sold ranks as -50,
    // before -20.
    switch (sort) {
        case DemoQuery::Sort::Reviews: return -product.reviews.size();
        case DemoQuery::Sort::Newest: return product.daysOnSale;
        case DemoQuery::Sort::PriceRising: return product.finalPrice();
        case DemoQuery::Sort::PriceFalling: return -product.finalPrice();
        case DemoQuery::Sort::Discount: return -product.discount;
        default: return -product.sold;
    }
}

QList<DemoProduct> firstProducts(int count) {
    QList<DemoProduct> products;
    for (int place = 0; place < count; ++place) products.append(productAt(place));
    return products;
}

}  // namespace

DemoCatalog::DemoCatalog() {
    // Every test has a shop of its own, which shares these until it changes one.
    static const QList<DemoProduct> usual = firstProducts(modelCount() * editions);
    products_ = usual;
}

void DemoCatalog::resize(int count) {
    products_ = firstProducts(count);
}

DemoProduct* DemoCatalog::find(const QString& id) {
    const qint64 place = qint64(id.toInt()) - firstProductId;
    // Access through [] detaches the list from the shared one, so a change made through this
    // pointer stays in this catalog.
    return place >= 0 && place < products_.size() ? &products_[place] : nullptr;
}

DemoProducts DemoCatalog::search(const DemoQuery& query) const {
    DemoProducts found;
    for (const DemoProduct& product : products_)
        if (query.matches(product)) found.append(&product);
    // Products of equal rank keep their order in the catalog, so pages of the same search fit
    // together.
    std::stable_sort(found.begin(), found.end(), [&](const DemoProduct* one, const DemoProduct* other) {
        return rank(*one, query.sort) < rank(*other, query.sort);
    });
    return found;
}

DemoProducts DemoCatalog::page(const DemoProducts& found, int number, int size) {
    // Page 3 of size 10 starts at 20, and numbers below 1 count as page 1.
    return found.mid(qsizetype(std::max(number, 1) - 1) * size, size);
}

QList<DemoFeature> DemoCatalog::attributesOf(const DemoProducts& products) {
    // Numeric keys sort 9 before 10, which text would not.
    QMap<int, DemoFeature> byId;
    for (const DemoProduct* product : products) {
        for (const DemoFeature& attribute : product->attributes) {
            if (!byId.contains(attribute.id.toInt())) byId.insert(attribute.id.toInt(), attribute);
            QList<DemoFeature::Value>& values = byId[attribute.id.toInt()].values;
            // Only the first value of a product's attribute is read, so there must be one.
            const DemoFeature::Value& value = attribute.values.first();
            if (std::ranges::count(values, value.id, &DemoFeature::Value::id) == 0) values.append(value);
        }
    }
    return byId.values();
}

QStringList DemoCatalog::warehousesOf(const DemoProducts& products) {
    // This list also sets the order of the answer. A warehouse counts as soon as the stock has an
    // entry for it, even one of 0.
    QStringList codes{"CN", "UK", "USA", "HK", "FR", "AU"};
    codes.removeIf([&](const QString& code) {
        return std::ranges::none_of(products,
                                    [&](const DemoProduct* product) { return product->stock.contains(code); });
    });
    return codes;
}
