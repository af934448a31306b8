#include "demo/records/product.h"

#include "demo/records/money.h"

namespace {

QString pathOf(const DemoProduct& product, const QString& colour, int view) {
    return QString("%1/%2-%3-%4.jpg")
        .arg(product.hasTallPictures ? "tall" : "square", product.drawing, colour)
        .arg(view);
}

}  // namespace

double DemoProduct::finalPrice() const {
    return roundedToCents(listPrice * (100 - discount) / 100);
}

double DemoProduct::finalPrice(const Choice& choice) const {
    double price = finalPrice();
    for (const DemoFeature::Value& value : choice) price += value.surcharge;
    return roundedToCents(price);
}

double DemoProduct::averageStars() const {
    double sum = 0;
    for (const DemoReview& review : reviews) sum += review.stars;
    return reviews.isEmpty() ? 0 : std::round(sum * 10 / reviews.size()) / 10;
}

int DemoProduct::totalStock() const {
    return std::accumulate(stock.begin(), stock.end(), 0);
}

QString DemoProduct::warehouseFor(const QString& wanted) const {
    return stock.contains(wanted) ? wanted : QString(mainWarehouse);
}

QList<DemoProduct::Choice> DemoProduct::choices() const {
    QList<Choice> all{Choice()};
    for (const DemoFeature& option : options) {
        QList<Choice> longer;
        for (const Choice& choice : std::as_const(all))
            for (const DemoFeature::Value& value : option.values) longer.append(choice + Choice{value});
        all = longer;
    }
    return all;
}

std::optional<DemoProduct::Choice> DemoProduct::choice(const QString& text) const {
    for (const Choice& candidate : choices())
        if (cartFormat(candidate) == text) return candidate;
    return {};
}

QString DemoProduct::cartFormat(const Choice& choice) const {
    QStringList pairs;
    for (qsizetype i = 0; i < choice.size(); ++i) pairs.append(options[i].id + '-' + choice[i].id);
    return pairs.join('|');
}

QString DemoProduct::picturePath(int view) const {
    return pathOf(*this, colour, view);
}

QString DemoProduct::picturePath(const Choice& choice) const {
    for (const DemoFeature::Value& value : choice)
        if (!value.colour.isEmpty()) return pathOf(*this, value.colour, 1);
    return picturePath();
}

const QList<DemoActivity>& DemoActivity::all() {
    static const QList<DemoActivity> activities{
        {"71",
         "bestsellers",
         {{"en", "Bestsellers"}, {"de", "Bestseller"}, {"ja", "ベストセラー"}, {"ar", "الأكثر مبيعًا"}},
         "hot"},
        {"72",
         "newSeason",
         {{"en", "New Season"}, {"de", "Neue Saison"}, {"ja", "新作"}, {"ar", "الموسم الجديد"}},
         "new"}};
    return activities;
}

const DemoActivity* DemoActivity::find(const QString& id) {
    const auto found = std::ranges::find(all(), id, &DemoActivity::id);
    return found == all().end() ? nullptr : &*found;
}
