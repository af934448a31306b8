#pragma once

#include "demo/records/product.h"
#include "demo/request.h"

using DemoProducts = QList<const DemoProduct*>;

// What a list asks for. Whatever is left empty does not narrow it.
struct DemoQuery {
    // By the numbers of the parameter "sort".
    enum class Sort { Popular, Reviews, Newest, PriceRising, PriceFalling, Discount = 7 };

    // From "cate_id", "keyword", "brand_id", "sort", "warehouse", "pfrom", "pto", "filter", "clearance",
    // "catDiscount", "catShip24hours", "catPreorder" and the keywords of the activities.
    static DemoQuery of(const DemoRequest& request);

    bool matches(const DemoProduct& product) const;

    // Any of them, with all that lies below.
    QStringList categoryIds;
    // Every word of it stands in the name, the SKU or the name of its category, in any language.
    QString keyword;
    QString brandId;
    QString warehouse;
    std::optional<double> leastDollars;
    std::optional<double> mostDollars;
    // By attribute, the values of which the product must have one.
    QMap<QString, QStringList> attributeValues;
    QStringList activityIds;
    bool onlyDiscounted = false;
    bool onlyClearance = false;
    bool onlyShippedInADay = false;
    bool onlyPreorders = false;
    bool onlyFlashDeals = false;
    Sort sort = Sort::Popular;
};

// The products on sale, as `request.state<DemoCatalog>()`: the models of data/products.json, each in three editions.
class DemoCatalog {
public:
    DemoCatalog();

    // Starts afresh with that many products; further editions make up the number.
    void resize(int count);

    const QList<DemoProduct>& products() const { return products_; }
    DemoProduct* find(const QString& id);
    DemoProducts search(const DemoQuery& query = {}) const;

    // Pages count from 1; one beyond the end is empty.
    static DemoProducts page(const DemoProducts& found, int number, int size = pageSize);
    static constexpr int pageSize = 10;

    // The attributes of these products, each with all the values that occur.
    static QList<DemoFeature> attributesOf(const DemoProducts& products);
    static QStringList warehousesOf(const DemoProducts& products);

private:
    QList<DemoProduct> products_;
};
