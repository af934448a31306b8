/*
 * Puts together what the product page shows. productDescription merges the card, options, texts,
 * reviews and related products; productOffer adds the price and stock of the moment. Both have the
 * form that aboutProduct expects: it looks up the id in the catalog and calls them only for a
 * product that exists, so they can take it by reference. relatedProducts also serves the further
 * pages of its list.
 */
#include "demo/records/details.h"

#include "demo/pictures/addresses.h"
#include "demo/records/cards.h"
#include "demo/records/categories.h"
#include "demo/records/descriptions.h"
#include "demo/records/language.h"
#include "demo/records/money.h"
#include "demo/records/reviews.h"
#include "demo/records/stock.h"
#include "demo/reply.h"
#include "platform/queues/clock.h"

namespace {

Json optionRecord(const DemoCall& request, const DemoProduct& product, const DemoFeature& option) {
    Json values = Json::list();
    for (const DemoFeature::Value& value : option.values) {
        Json record{{"options_id", option.id},
                    {"options_values_id", value.id},
                    {"value_name", inLanguage(value.name, request)}};
        // Only values with a colour of their own have a picture; a size, for example, goes
        // without.
        if (!value.colour.isEmpty()) record.set("image_path", product.picturePath(DemoProduct::Choice{value}));
        values.append(record);
    }
    return {{"option_id", option.id}, {"name", inLanguage(option.name, request)}, {"values", values}};
}

// Both ends start from the price without a choice, so a product whose choices cost no more gives
// the same number twice.
Json priceRange(const DemoProduct& product) {
    double most = product.finalPrice();
    for (const DemoProduct::Choice& choice : product.choices()) most = std::max(most, product.finalPrice(choice));
    return {{"min", product.finalPrice()}, {"max", most}};
}

}  // namespace

Json productDescription(DemoCall& request, const DemoProduct& product) {
    Json pictures = Json::list();
    for (int view = 1; view <= DemoProduct::viewCount; ++view)
        pictures.append(pictureAddress(request, product.picturePath(view)));
    return productCard(request, product)
        .merge(productOptions(request, product))
        .merge(descriptionFields(request, product))
        .set("image_list", pictures)
        .set("cate_path", DemoCategories::path(product.categoryId).join('-'))
        .merge(reviewFields(request, product))
        .set("relate", relatedProducts(request, product, 1))
        .set("reviewAmount", {{"amount", int(product.reviews.size())}, {"average", product.averageStars()}});
}

Json productOffer(DemoCall& request, const DemoProduct& product) {
    // Stock is told for the first choice, the one that productOptions names in "def_poa", so that
    // both speak of the same combination.
    Json offer = productStock(request, product, product.choices().first());
    offer.merge({{"products_id", product.id},
                 {"isPresell", int(product.isPresale)},
                 {"isBookingProduct", int(product.isPreorder)},
                 {"is_rudiro", int(product.isSnapUp)},
                 {"clear_stock", int(product.isClearance)},
                 {"products_price", product.listPrice},
                 {"final_price", product.finalPrice()},
                 {"attrRange", priceRange(product)}});
    // The value is the number of seconds left, not a date.
    if (product.isFlashDeal) offer.set("superdeals_expires_date", secondsToMidnight());
    if (product.isSnapUp) offer.set("rudiroInfo", {{"snamup_serial_id", snapUpSerial(product)}});
    return offer;
}

// Searches one category of the path after the other, from its end to its start, then the whole
// catalog. The full list is built at each call and cut into pages only at the end, so that a
// product found twice does not turn up on two pages.
Json relatedProducts(DemoCall& request, const DemoProduct& product, int page) {
    const DemoCatalog& catalog = request.state<DemoCatalog>();
    QStringList outwards = DemoCategories::path(product.categoryId);
    std::ranges::reverse(outwards);
    DemoProducts related;
    const auto take = [&](const DemoQuery& query) {
        // Keeps the first find only, so a product stays at the place of its nearest category.
        // Comparing pointers is enough, as they all come from the same catalog.
        for (const DemoProduct* other : catalog.search(query))
            if (other->id != product.id && !related.contains(other)) related.append(other);
    };
    for (const QString& category : outwards) take({.categoryIds = {category}});
    take({});
    return productCards(request, DemoCatalog::page(related, page));
}

// At 18:30 UTC, 66,600 seconds of the day have passed and 19,800 are left. At midnight itself the
// answer is 86,400, so it never is 0.
int secondsToMidnight() {
    constexpr int day = 24 * 60 * 60;
    return day - int(qint64(Clock::now()) % day);
}

// Product 1003 gets 71003. The id must be a number, or the result is 70000 for each such product.
int snapUpSerial(const DemoProduct& product) {
    return 70'000 + product.id.toInt();
}

// The combinations are told in two steps: "options_poa" leads from the key of a combination to its
// code, and "options_poa_isdisplay" from that code to 1 or 0. Both must therefore be filled with
// the same codes.
Json productOptions(const DemoCall& request, const DemoProduct& product) {
    Json options = Json::list();
    for (const DemoFeature& option : product.options) options.append(optionRecord(request, product, option));

    Json codes = Json::dict();
    Json available = Json::dict();
    const QList<DemoProduct::Choice> choices = product.choices();
    for (const DemoProduct::Choice& choice : choices) {
        // An empty choice has no combination to list, but "def_poa" below still needs a first
        // choice.
        if (choice.isEmpty()) continue;
        codes.set(DemoProduct::combinationKey(choice), DemoProduct::combinationCode(choice));
        // Sold-out choices are kept as texts in the cart's format, so the choice is turned into
        // that before the search. Without any stock, every combination gets 0.
        available.set(DemoProduct::combinationCode(choice),
                      int(product.totalStock() > 0 && !product.soldOutChoices.contains(product.cartFormat(choice))));
    }
    return {{"options", options},
            {"options_poa", codes},
            {"options_poa_isdisplay", available},
            {"def_poa", DemoProduct::combinationCode(choices.first())}};
}

Json aboutProduct(DemoCall& request, const QString& id,
                  const std::function<Json(DemoCall&, const DemoProduct&)>& tell) {
    const DemoProduct* product = request.state<DemoCatalog>().find(id);
    return product ? success(tell(request, *product)) : noSuchProduct(request);
}

Json noSuchProduct(const DemoRequest& request) {
    return refusal(translated("This product is not on sale.", request));
}
