// The lines of the cart, and those saved for later.

#include "demo/records/cart_cards.h"
#include "demo/records/cart_group.h"
#include "demo/records/checkout.h"
#include "demo/records/customers.h"
#include "demo/records/language.h"
#include "demo/routes.h"

namespace {

// The same text goes out twice, in the refusal itself and as error_tips.
Json noSuchLine(const DemoRequest& request) {
    const QString text = translated("This item is no longer in your cart.", request);
    return refusal(text).set("error_tips", text);
}

Json notThatMany(const DemoCall& request) {
    return refusal(translated("We do not have that many in stock.", request));
}

// Called after a change, so that the record is built from the new state. An is_cart of "1" asks
// for the order record, anything else for the cart record.
DemoReply changedCart(DemoCall& request) {
    if (request.param("is_cart") == u"1") return success(placeOrderRecord(request));
    return success(cartRecord(request));
}

// The lines named by "cart_ids"; none when one of them is unknown.
QStringList namedLines(DemoCall& request) {
    // An empty result also stands for a call that names no line, so callers turn both cases into
    // noSuchLine with one test. As they ask before they change anything, a list with one unknown
    // id leaves the whole cart as it was.
    const QStringList ids = request.listParam("cart_ids");
    const bool areKnown = std::ranges::all_of(ids, [&](const QString& id) { return cartOf(request).find(id); });
    return areKnown ? ids : QStringList();
}

DemoReply getCartProduct(DemoCall& request) {
    // An empty cart is answered with an empty list instead of a cart record, and without the
    // notice.
    if (cartOf(request).rows().isEmpty()) return success(Json::list());
    const QString content = translated("Items in your cart are not reserved. Check out while stock lasts.", request);
    const Json notice{{"notices_id", "1"}, {"content", content}, {"tapThenHide", "1"}};
    return success(cartRecord(request).set("notics", Json::list({notice})));
}

DemoReply changeSelected(DemoCall& request) {
    const QStringList ids = namedLines(request);
    if (ids.isEmpty()) return noSuchLine(request);
    // A "selected" of 1 selects the named lines; another number deselects them.
    for (const QString& id : ids) cartOf(request).select(id, request.intParam("selected") == 1);
    return changedCart(request);
}

DemoReply updateCartQty(DemoCall& request) {
    DemoCart& cart = cartOf(request);
    const DemoCartRow* row = cart.find(request.param("cart_id"));
    // The call has to name the line's own warehouse too, or the line counts as missing.
    if (!row || row->warehouse != request.param("warehouse")) return noSuchLine(request);
    if (!cart.setQuantity(request.param("cart_id"), request.intParam("quantity"), request.state<DemoCatalog>()))
        return notThatMany(request);
    return changedCart(request);
}

DemoReply removeCartItem(DemoCall& request) {
    const QStringList ids = namedLines(request);
    if (ids.isEmpty()) return noSuchLine(request);
    for (const QString& id : ids) cartOf(request).remove(id);
    return changedCart(request);
}

DemoReply submitEditCartAttr(DemoCall& request) {
    DemoCart& cart = cartOf(request);
    const DemoCartRow* row = cart.find(request.param("cart_id"));
    const DemoProduct* product = request.state<DemoCatalog>().find(request.param("products_id"));
    // An edit may change the options, warehouse and quantity of a line, but not its product.
    if (!row || !product || row->productId != product->id) return noSuchLine(request);

    QStringList pairs;
    // An option with the id 12 reads its value from the parameter "attrs_id[12]"; a value of 34
    // makes the pair "12-34". Two options join to a text such as "12-34|13-56", which
    // product->choice turns into a choice.
    for (const DemoFeature& option : product->options)
        pairs.append(option.id + '-' + request.param("attrs_id[" + option.id + ']'));
    const std::optional<DemoProduct::Choice> choice = product->choice(pairs.join('|'));
    if (!choice) return refusal(translated("Please choose one of each option.", request));
    const QString warehouse = product->warehouseFor(request.param("warehouse"));
    if (cart.replace(request.param("cart_id"), *product, *choice, warehouse, request.intParam("quantity")).isEmpty())
        return notThatMany(request);
    // Accessories follow after the line has been replaced, so a refused edit adds none. They come
    // in the same quantity as the product.
    cart.addAccessories(*product, request.listParam("accessories"), request.intParam("quantity"),
                        request.state<DemoCatalog>());
    return changedCart(request);
}

// What a guest's device remembers. A line that the cart holds already is left as it is.
DemoReply pushShopcart(DemoCall& request) {
    DemoCart& cart = cartOf(request);
    // A line whose product or choice is unknown is passed over, and the loop goes on with the
    // others.
    for (const Json& line : Json::parse(request.param("shopcart_info"))) {
        const QString id = line["cart_id"].toText();
        // An id such as "1001{12}34{13}56@x" loses the part from "@" on and splits into "1001",
        // "12}34" and "13}56". The first names the product; the others become "12-34|13-56" below,
        // the same form that submitEditCartAttr builds.
        const QStringList parts = id.section('@', 0, 0).split('{');
        const DemoProduct* product = request.state<DemoCatalog>().find(parts.first());
        if (!product || cart.find(id)) continue;
        if (const auto choice = product->choice(parts.mid(1).join('|').replace('}', '-')))
            cart.add(*product, *choice, product->warehouseFor(line["warehouse"].toText()), int(line["qty"].toInt()));
    }
    // Counts the whole cart after the merge, not just the lines that came with this call.
    return success(Json{{"cart_products_num", cart.pieces()}});
}

DemoReply getSaveProducts(DemoCall& request) {
    return success(savedProductCards(request));
}

DemoReply moveTempToCart(DemoCall& request) {
    DemoCart& cart = cartOf(request);
    // The same move as in moveToCart below, but the id comes as "cart_id" and the answer is a
    // message with the new count.
    if (!cart.moveBack(request.param("cart_id"), request.state<DemoCatalog>())) return notThatMany(request);
    return success(translated("Moved to your cart.", request)).set("shopcart_num", cart.pieces());
}

// The one-page cart names one line at a time.
DemoReply removeItem(DemoCall& request) {
    // The removal is the condition, so groupReply runs after it and can show the cart without the
    // line.
    return cartOf(request).remove(request.param("cart_id")) ? groupReply(request) : noSuchLine(request);
}

DemoReply saveForLater(DemoCall& request) {
    // Setting a line aside needs a login, which is checked before the cart is touched.
    if (!customerOf(request)) return loginFirst(request);
    return cartOf(request).saveForLater(request.param("cart_ids[]")) ? groupReply(request) : noSuchLine(request);
}

DemoReply clearTempProducts(DemoCall& request) {
    return cartOf(request).removeSaved(request.param("cart_ids[]")) ? groupReply(request) : noSuchLine(request);
}

DemoReply moveToCart(DemoCall& request) {
    // The move is done before the reply is chosen, so groupReply describes the cart with the line
    // back in it.
    const bool isMoved = cartOf(request).moveBack(request.param("cart_ids[]"), request.state<DemoCatalog>());
    return isMoved ? groupReply(request) : notThatMany(request);
}

const ComRoutes onePageRoutes("shopcart",
                              {{"getGroupResult", [](DemoCall& request) -> DemoReply { return groupReply(request); }},
                               {"removeItem", removeItem},
                               {"saveForLater", saveForLater},
                               {"clearTempProducts", clearTempProducts},
                               {"moveToCart", moveToCart}});
const ComRoutes routes("shopcart", {{"getCartProduct", getCartProduct},
                                    {"changeSelected", changeSelected},
                                    {"updateCartQty", updateCartQty},
                                    {"removeCartItem", removeCartItem},
                                    {"submitEditCartAttr", submitEditCartAttr},
                                    {"pushShopcart", pushShopcart},
                                    {"moveTempToCart", moveTempToCart}});
// The saved lines are asked for under "customer", although the calls that change them belong to
// "shopcart".
const ComRoutes savedRoutes("customer", {{"getSaveProducts", getSaveProducts}});

}  // namespace
