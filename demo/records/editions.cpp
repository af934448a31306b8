/*
 * Makes the products of the demo shop from the models in products.json. productAt turns a place in
 * the catalog into a model and an edition, then the setters fill in price, features, marks, offer,
 * stock and popularity. Whatever should look like chance comes from scatter, which depends on its
 * arguments alone, so a place gives the same product each time. The JSON files are read once, at
 * the first call of data().
 */
#include "demo/records/editions.h"

#include "demo/records/files.h"
#include "demo/records/money.h"

namespace {

struct Data {
    Json models = demoJson("products.json");
    Json features = demoJson("features.json");
    Json reviews = demoJson("reviews.json");
    Json offers = demoJson("offers.json");
};

const Data& data() {
    static const Data files;
    return files;
}

// A number below `limit` that looks like chance, and differs with `purpose`.
int scatter(int place, int purpose, int limit) {
    // Unsigned, so that the products wrap around instead of overflowing. The result runs from 0 to
    // limit - 1, and `limit` must be above 0.
    quint32 bits = (place + 1) * 2654435761u + purpose * 40503u;
    bits = (bits ^ bits >> 15) * 2246822519u;
    return (bits ^ bits >> 13) % limit;
}

// A value that has a "colour" keeps its key as the colour; for others it stays empty, by which
// optionRecord knows that there is no picture.
DemoFeature feature(const QString& key, const QStringList& valueKeys) {
    const Json record = data().features[key];
    DemoFeature result{record["id"].toText(), record["name"]};
    for (const QString& valueKey : valueKeys) {
        const Json value = record["values"][valueKey];
        result.values.append({value["id"].toText(), value["name"], value.has("colour") ? valueKey : QString(),
                              value["surcharge"].toFloat()});
    }
    return result;
}

// Editions 1 to 3 become "Plus", "Lite" and "Mk 3". The word is the same in each language.
Json editionName(const Json& modelName, int edition) {
    if (edition == 0) return modelName;
    const QString word = edition == 1 ? "Plus" : edition == 2 ? "Lite" : QString("Mk %1").arg(edition);
    Json name;
    for (const auto& [language, text] : modelName.entries()) name.set(language, text.toText() + " – " + word);
    return name;
}

// Odd editions cost more than the model, even ones less. A model of 20 gives 20 * 1.22 = 24.40 for
// edition 1, rounded up to 25 and then set to 24.99. The discount is a whole-number division: 30
// becomes 10 in edition 1 and 7 in edition 2.
void setPrice(DemoProduct& product, const Json& model, int edition) {
    const double price = model["price"].toFloat();
    const double factor = edition % 2 ? 1.2 + 0.02 * edition : 0.8;
    product.listPrice = edition == 0 ? price : roundedToCents(std::ceil(price * factor) - 0.01);
    product.discount = edition == 0 ? model["discount"].toInt() : model["discount"].toInt() / (edition + 2);
}

// Only a first edition comes in several colours.
void setFeatures(DemoProduct& product, const Json& model, int edition) {
    const QStringList colours = model["colours"].toTexts();
    // Editions go through the colours in turn: of three colours, edition 4 gets the second. A
    // model needs at least one colour, or this divides by zero.
    product.colour = colours[edition % colours.size()];
    product.attributes.append(feature("colour", {product.colour}));
    for (const auto& [key, value] : model["attributes"].entries())
        product.attributes.append(feature(key, {value.toText()}));

    if (edition == 0) product.options.append(feature("colour", colours));
    // Takes all values in the order of keys(). That order decides which one is the first choice,
    // and whether descriptionFields sees sizes.
    if (const QString key = model["option"].toText(); !key.isEmpty())
        product.options.append(feature(key, data().features[key]["values"].keys()));
}

void setMarks(DemoProduct& product, const Json& marks, int edition) {
    product.hasTallPictures = marks.contains("tallPictures");
    product.shipsInADay = marks.contains("shipsInADay");
    product.isClearance = marks.contains("clearance");
    // What follows is for first editions only; the marks above hold for every edition of the
    // model.
    if (edition > 0) return;
    product.isFlashDeal = marks.contains("flashDeal");
    product.isPreorder = marks.contains("preorder");
    // Needs the colour, so setFeatures must have run before.
    if (marks.contains("video")) product.videoIds.append(product.drawing + '-' + product.colour);
    for (const DemoActivity& activity : DemoActivity::all())
        if (marks.contains(activity.badge)) product.activityId = activity.id;
}

void setOffer(DemoProduct& product, const Json& offer) {
    product.soldOutChoices = offer["soldOut"].toTexts();
    // The keys are texts that hold the quantity from which the percentage counts.
    for (const auto& [from, percentOff] : offer["tiers"].entries())
        product.tiers.append({from.toInt(), int(percentOff.toInt())});
    if (const Json vip = offer["vip"]; vip.isDict())
        product.vipOffer = {int(vip["level"].toInt()), int(vip["percentOff"].toInt()), int(vip["limit"].toInt())};
    for (const Json& accessory : offer["accessories"])
        product.accessories.append({accessory["id"].toText(), accessory["product"].toText(),
                                    accessory["price"].toFloat(), accessory["ticked"].toBool()});
    product.isPresale = offer["presale"].toBool();
    // Having the entry is what counts, so a snap-up with 0 seconds to go is still one.
    product.isSnapUp = offer.has("secondsToSnapUp");
    product.secondsToSnapUp = offer["secondsToSnapUp"].toInt();
    product.cannotShip = offer["cannotShip"].toBool();
}

void setStock(DemoProduct& product, int place) {
    // Every 41st place is sold out, but never a first edition.
    const bool isSoldOut = place >= modelCount() && place % 41 == 0;
    product.stock[DemoProduct::mainWarehouse] = isSoldOut ? 0 : 20 + scatter(place, 1, 180);
    // A sold-out product gets no entry for the other warehouses either.
    if (isSoldOut) return;
    // A warehouse has each product whose place divides by its number: place 6 is in "UK" and
    // "USA", place 0 in all five. The number also serves as the purpose for scatter, so that the
    // amounts, 3 to 42, differ between warehouses.
    const std::pair<const char*, int> everyNth[] = {{"UK", 2}, {"USA", 3}, {"HK", 5}, {"FR", 7}, {"AU", 11}};
    for (const auto& [warehouse, n] : everyNth)
        if (place % n == 0) product.stock[warehouse] = 3 + scatter(place, n, 40);
}

void setPopularity(DemoProduct& product, int place) {
    // Falls with the place: 10,000 sold at place 0, 900 at place 91.
    product.sold = 90000 / (place + 9);
    product.wished = product.sold / 7;
    product.daysOnSale = 1 + scatter(place, 20, 400);
    const Json& reviews = data().reviews;
    // First editions get from 3 reviews up to all in the file, which must hold at least 3; later
    // editions get 0 to 3. With no more than the file has, none comes twice for one product.
    const int count = place < modelCount() ? 3 + scatter(place, 21, reviews.count() - 2) : scatter(place, 21, 4);
    for (int i = 0; i < count; ++i) {
        const Json review = reviews.at((place + i) % reviews.count());
        // Each review is nine days older than the one before. At place 4 they begin on 6 March,
        // then 25 February.
        product.reviews.append({review["author"].toText(), review["country"].toText(), int(review["stars"].toInt()),
                                review["text"].toText(), QDate(2017, 3, 10).addDays(-9 * i - place % 9)});
    }
}

}  // namespace

int modelCount() {
    return data().models.count();
}

// With 24 models, place 50 would be edition 2 of the model at index 2. The first round of places
// holds the models themselves, as edition 0.
DemoProduct productAt(int place) {
    const Json model = data().models.at(place % modelCount());
    const int edition = place / modelCount();
    DemoProduct product{.id = QString::number(firstProductId + place),
                        .sku = QString("SKU%1").arg(firstProductId + place, 6, 10, QChar('0')),
                        .name = editionName(model["name"], edition),
                        .categoryId = model["category"].toText(),
                        .brandId = model["brand"].toText(),
                        .drawing = model["drawing"].toText()};
    setPrice(product, model, edition);
    setFeatures(product, model, edition);
    setMarks(product, model["marks"], edition);
    setOffer(product, data().offers[product.id]);
    setStock(product, place);
    setPopularity(product, place);
    return product;
}
