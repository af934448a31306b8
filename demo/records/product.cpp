/*
 * Answers what a product costs, how much of it is left, which combinations it comes in and which
 * picture shows it. Prices build on each other: the discount lowers the list price, surcharges are
 * added, and a tier or VIP reduction is taken from that result. Texts and codes for a choice are
 * resolved by comparing them with every combination from choices(), so writing and reading share
 * the same format. The campaigns are a fixed table at the end.
 */
#include "demo/records/product.h"

#include "demo/records/money.h"

namespace {

QString pathOf(const DemoProduct& product, const QString& colour, int view) {
    // For the drawing "lamp" in "red", view 2 of a product without tall pictures is
    // "square/lamp-red-2.jpg".
    return QString("%1/%2-%3-%4.jpg")
        .arg(product.hasTallPictures ? "tall" : "square", product.drawing, colour)
        .arg(view);
}

double reduced(double dollars, int percent) {
    // Each reduction is rounded at once: 15 percent off 9.99 is 8.4915 and becomes 8.49.
    return roundedToCents(dollars * (100 - percent) / 100);
}

double surchargeOf(const DemoProduct::Choice& choice) {
    double sum = 0;
    for (const DemoFeature::Value& value : choice) sum += value.surcharge;
    return sum;
}

}  // namespace

double DemoProduct::unitPrice(const Choice& choice, int quantity, int vipLevel) const {
    double price = finalPrice(choice);
    // Tiers must rise, because the last one reached wins, and each is taken from the full price
    // and not from the tier before. At a final price of 20 with 5 percent off from 3 pieces and 10
    // from 10, 12 pieces cost 18 each.
    for (const Tier& tier : tiers)
        if (quantity >= tier.from) price = reduced(finalPrice(choice), tier.percentOff);
    // Beyond the limit no piece gets the VIP price, not even the first ones. Within it the
    // customer pays whichever is lower, so a good tier is not lost.
    if (hasVipPriceFor(vipLevel) && quantity <= vipOffer->limit) price = std::min(price, vipPrice(choice));
    return price;
}

double DemoProduct::vipPrice(const Choice& choice) const {
    return reduced(finalPrice(choice), vipOffer->percentOff);
}

double DemoProduct::listPriceOf(const Choice& choice) const {
    return roundedToCents(listPrice + surchargeOf(choice));
}

double DemoProduct::finalPrice() const {
    return reduced(listPrice, discount);
}

double DemoProduct::finalPrice(const Choice& choice) const {
    // The discount applies to the base price only: a list price of 20 at 10 percent off with a
    // surcharge of 2 gives 20, not 19.80.
    return roundedToCents(finalPrice() + surchargeOf(choice));
}

double DemoProduct::averageStars() const {
    double sum = 0;
    for (const DemoReview& review : reviews) sum += review.stars;
    // Rounded to one decimal: 5, 4 and 4 stars give 4.3. Without reviews the result is 0 and
    // nothing is divided.
    return reviews.isEmpty() ? 0 : std::round(sum * 10 / reviews.size()) / 10;
}

int DemoProduct::totalStock() const {
    return std::accumulate(stock.begin(), stock.end(), 0);
}

int DemoProduct::stockOf(const Choice& choice, const QString& warehouse) const {
    // A warehouse that does not keep the product counts as 0. Sold-out choices are matched by
    // text, so they must be written just as cartFormat() writes them.
    return soldOutChoices.contains(cartFormat(choice)) ? 0 : stock.value(warehouse);
}

const DemoProduct::Accessory* DemoProduct::accessory(const QString& accessoryId) const {
    const auto found = std::ranges::find(accessories, accessoryId, &Accessory::id);
    return found == accessories.end() ? nullptr : &*found;
}

QString DemoProduct::warehouseName(const QString& code) {
    return code == "UK" ? "EU" : code == "USA" ? "US" : code;
}

QString DemoProduct::warehouseFor(const QString& wanted) const {
    return stock.contains(wanted) ? wanted : QString(mainWarehouse);
}

QList<DemoProduct::Choice> DemoProduct::choices() const {
    // Starts from one empty choice and extends it by each option in turn, the last option changing
    // fastest. Two colours and three sizes give six, the first made of the first value of each. An
    // option without values would leave no choices at all.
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
    // Comparing whole texts rejects unknown ids, missing options and a different order without any
    // parsing.
    for (const Choice& candidate : choices())
        if (cartFormat(candidate) == text) return candidate;
    return {};
}

QString DemoProduct::cartFormat(const Choice& choice) const {
    QStringList pairs;
    // Values are paired with options by position, so a choice must keep the order of `options` and
    // not be longer.
    for (qsizetype i = 0; i < choice.size(); ++i) pairs.append(options[i].id + '-' + choice[i].id);
    return pairs.join('|');
}

// The colour comes first and has the lowest ids, so they rise as the app expects.
QString DemoProduct::combinationKey(const Choice& choice) {
    QStringList ids;
    for (const DemoFeature::Value& value : choice) ids.append(value.id);
    return ids.join('.');
}

QString DemoProduct::combinationCode(const Choice& choice) {
    return choice.isEmpty() ? QString() : "POA" + combinationKey(choice).remove('.');
}

std::optional<DemoProduct::Choice> DemoProduct::choiceOfCode(const QString& code) const {
    for (const Choice& candidate : choices())
        if (code == sku || code == combinationCode(candidate)) return candidate;
    return {};
}

QString DemoProduct::picturePath(int view) const {
    return pathOf(*this, colour, view);
}

QString DemoProduct::picturePath(const Choice& choice) const {
    // The first value with a colour decides; a choice without one falls back to the product's own
    // colour.
    for (const DemoFeature::Value& value : choice)
        if (!value.colour.isEmpty()) return pathOf(*this, value.colour, 1);
    return picturePath();
}

const QList<DemoActivity>& DemoActivity::all() {
    // Built once, on the first call, and kept until the program ends, so pointers from find() stay
    // valid.
    static const QList<DemoActivity> activities{{"71",
                                                 "bestsellers",
                                                 {{"en", "Bestsellers"},
                                                  {"de", "Bestseller"},
                                                  {"ja", "ベストセラー"},
                                                  {"ar", "الأكثر مبيعًا"},
                                                  {"ru", "Хиты продаж"},
                                                  {"es", "Más vendidos"},
                                                  {"it", "Più venduti"},
                                                  {"fr", "Meilleures ventes"},
                                                  {"pt", "Mais vendidos"},
                                                  {"nl", "Bestsellers"},
                                                  {"tr", "Çok Satanlar"}},
                                                 "hot"},
                                                {"72",
                                                 "newSeason",
                                                 {{"en", "New Season"},
                                                  {"de", "Neue Saison"},
                                                  {"ja", "新作"},
                                                  {"ar", "الموسم الجديد"},
                                                  {"ru", "Новый сезон"},
                                                  {"es", "Nueva temporada"},
                                                  {"it", "Nuova stagione"},
                                                  {"fr", "Nouvelle saison"},
                                                  {"pt", "Nova estação"},
                                                  {"nl", "Nieuw seizoen"},
                                                  {"tr", "Yeni Sezon"}},
                                                 "new"}};
    return activities;
}

const DemoActivity* DemoActivity::find(const QString& id) {
    const auto found = std::ranges::find(all(), id, &DemoActivity::id);
    return found == all().end() ? nullptr : &*found;
}
