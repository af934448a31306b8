#include "demo/records/stock.h"

#include "demo/pictures/addresses.h"
#include "demo/records/cards.h"
#include "demo/records/customers.h"
#include "demo/records/language.h"
#include "demo/records/money.h"
#include "demo/records/product_shipping.h"

namespace {

using Choice = DemoProduct::Choice;

QString stockText(const DemoRequest& request, const DemoProduct& product, int pieces) {
    const char* text = product.isPresale    ? "On sale soon"
                       : pieces == 0        ? "Sold out"
                       : product.isPreorder ? "Pre-order, ships in 3 weeks"
                                            : "In stock";
    return translated(text, request);
}

Json warehouses(const DemoProduct& product) {
    Json rows = Json::list({Json{{"warehouse", DemoProduct::mainWarehouse}}});
    for (const QString& code : product.stock.keys())
        if (code != DemoProduct::mainWarehouse) rows.append({{"warehouse", code}});
    return rows;
}

// The app adds the currency's symbol.
Json tierPrices(const DemoRequest& request, const DemoProduct& product, const Choice& choice) {
    const DemoCurrency& currency = DemoCurrency::of(request);
    Json prices;
    for (const DemoProduct::Tier& tier : product.tiers)
        prices.set(QString::number(tier.from),
                   currency.format(product.unitPrice(choice, tier.from, 0)).remove(currency.symbol));
    return prices;
}

int piecesInCart(DemoCall& request, const DemoProduct& product) {
    int sum = 0;
    if (const DemoCustomer* customer = customerOf(request))
        for (const DemoCartRow& row : customer->cart.rows())
            if (row.productId == product.id) sum += row.quantity;
    return sum;
}

Json vipInfo(DemoCall& request, const DemoProduct& product, const Choice& choice) {
    if (!product.vipOffer) return {};
    const DemoProduct::VipOffer& offer = *product.vipOffer;
    return {{"level", offer.level},
            {"levelName", QString("VIP%1").arg(offer.level)},
            {"customer_level", vipLevelOf(request)},
            {"is_show_growth_price", int(product.hasVipPriceFor(vipLevelOf(request)))},
            {"format_products_growth_price", priceText(request, product.vipPrice(choice))},
            {"format_products_final_price", priceText(request, product.finalPrice(choice))},
            {"vip_is_sold_out", 0},
            {"vip_limit_num", offer.limit},
            {"product_cart_num", piecesInCart(request, product)},
            {"limit_qty_tips", translated("The VIP price holds for %1 pieces at most.", request).arg(offer.limit)},
            {"limit_cart_tips",
             translated("With those in your cart these are more than %1 pieces.", request).arg(offer.limit)}};
}

Json accessories(DemoCall& request, const DemoProduct& product) {
    Json rows;
    for (const DemoProduct::Accessory& accessory : product.accessories) {
        const DemoProduct* other = request.state<DemoCatalog>().find(accessory.productId);
        if (!other) continue;
        rows.append(productCard(request, *other)
                        .set("accesory_prodcuts_attr_id", accessory.id)
                        .set("small_image", pictureAddress(request, other->picturePath()))
                        .set("is_bind", int(accessory.isTicked))
                        .set("is_gift", int(accessory.price == 0))
                        .set("format_final_price", priceText(request, accessory.price)));
    }
    return rows.isList() ? Json{{"accesoryProducts", rows}} : Json();
}

}  // namespace

Json productStock(DemoCall& request, const DemoProduct& product, const Choice& choice) {
    const QString warehouse = product.warehouseFor(request.param("warehouse"));
    const int pieces = product.stockOf(choice, warehouse);
    return Json{{"cur_warehouse", warehouse},
                {"warehouse", warehouses(product)},
                {"stocks", pieces},
                {"msg", stockText(request, product, pieces)},
                {"hideBuy", int(pieces == 0)},
                {"ispreSell", int(product.isPresale)},
                {"ispreOrder", int(product.isPreorder)},
                {"qtyLimit", product.isPreorder ? DemoProduct::preorderLimit : 0},
                {"poa_clear_stock", int(product.isClearance)},
                {"discount", product.discount},
                {"poa_price", product.finalPrice(choice)},
                {"format_poa_price", priceText(request, product.finalPrice(choice))},
                {"format_poa_ori_price", priceText(request, product.listPriceOf(choice))}}
        .set("wsPrice", tierPrices(request, product, choice))
        .set("vip_info", vipInfo(request, product, choice))
        .set("shipmentInfo", shipmentInfo(request, product, warehouse))
        .set("accesories", accessories(request, product));
}
