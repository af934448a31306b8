#include "demo/records/details.h"

#include "demo/pictures/addresses.h"
#include "demo/records/cards.h"
#include "demo/records/language.h"
#include "demo/records/money.h"
#include "demo/reply.h"

namespace {

constexpr int dealSeconds = 5 * 3600;

Json optionRecord(const DemoCall& request, const DemoProduct& product, const DemoFeature& option) {
    Json values = Json::list();
    for (const DemoFeature::Value& value : option.values) {
        Json record{{"options_id", option.id},
                    {"options_values_id", value.id},
                    {"value_name", inLanguage(value.name, request)}};
        if (!value.colour.isEmpty()) record.set("image_path", product.picturePath(DemoProduct::Choice{value}));
        values.append(record);
    }
    return {{"option_id", option.id}, {"name", inLanguage(option.name, request)}, {"values", values}};
}

// The colour comes first and has the lowest ids, so they rise as the app expects.
QString combinationKey(const DemoProduct::Choice& choice) {
    QStringList ids;
    for (const DemoFeature::Value& value : choice) ids.append(value.id);
    return ids.join('.');
}

QString combinationCode(const DemoProduct::Choice& choice) {
    return choice.isEmpty() ? QString() : "POA" + combinationKey(choice).remove('.');
}

Json priceRange(const DemoProduct& product) {
    double most = product.finalPrice();
    for (const DemoProduct::Choice& choice : product.choices()) most = std::max(most, product.finalPrice(choice));
    return {{"min", product.finalPrice()}, {"max", most}};
}

QString stockText(const DemoRequest& request, int pieces) {
    static const Json inStock{{"en", "In stock"}, {"de", "Auf Lager"}, {"ja", "在庫あり"}, {"ar", "متوفر"}};
    static const Json soldOut{{"en", "Sold out"}, {"de", "Ausverkauft"}, {"ja", "売り切れ"}, {"ar", "نفدت الكمية"}};
    return inLanguage(pieces > 0 ? inStock : soldOut, request);
}

}  // namespace

Json productDescription(const DemoCall& request, const DemoProduct& product) {
    Json pictures = Json::list();
    for (int view = 1; view <= DemoProduct::viewCount; ++view)
        pictures.append(pictureAddress(request, product.picturePath(view)));
    return productCard(request, product)
        .merge(productOptions(request, product))
        .set("image_list", pictures)
        .set("reviewAmount", {{"amount", int(product.reviews.size())}, {"average", product.averageStars()}});
}

Json productOffer(const DemoCall& request, const DemoProduct& product) {
    const QString warehouse = product.warehouseFor(request.param("warehouse"));
    const int pieces = product.stock[warehouse];
    Json offer{{"products_id", product.id},
               {"cur_warehouse", warehouse},
               {"stocks", pieces},
               {"msg", stockText(request, pieces)},
               {"hideBuy", int(pieces == 0)},
               {"ispreOrder", int(product.isPreorder)},
               {"clear_stock", int(product.isClearance)},
               {"products_price", product.listPrice},
               {"final_price", product.finalPrice()},
               {"discount", product.discount},
               {"poa_price", product.finalPrice()},
               {"format_poa_price", priceText(request, product.finalPrice())},
               {"attrRange", priceRange(product)}};
    if (product.isFlashDeal) offer.set("superdeals_expires_date", dealSeconds);
    return offer;
}

Json productOptions(const DemoCall& request, const DemoProduct& product) {
    Json options = Json::list();
    for (const DemoFeature& option : product.options) options.append(optionRecord(request, product, option));

    Json codes = Json::dict();
    Json available = Json::dict();
    const QList<DemoProduct::Choice> choices = product.choices();
    for (const DemoProduct::Choice& choice : choices) {
        if (choice.isEmpty()) continue;
        codes.set(combinationKey(choice), combinationCode(choice));
        available.set(combinationCode(choice), int(product.totalStock() > 0));
    }
    return {{"options", options},
            {"options_poa", codes},
            {"options_poa_isdisplay", available},
            {"def_poa", combinationCode(choices.first())}};
}

Json aboutProduct(DemoCall& request, const QString& id, Json (*tell)(const DemoCall&, const DemoProduct&)) {
    const DemoProduct* product = request.state<DemoCatalog>().find(id);
    return product ? success(tell(request, *product)) : noSuchProduct();
}

Json noSuchProduct() {
    return refusal("This product is not on sale.");
}
