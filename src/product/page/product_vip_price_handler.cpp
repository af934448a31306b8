/*
 * Chooses the sentence a customer reads about a product's VIP price and fills it from the stock
 * reply. When the reply carries a dictionary of prices by level, explanation() hands over to
 * getVipPriceDate(); otherwise it builds one offer with an optional first line. Both ask about the
 * login first, but then explanation() looks at the level before the stock and getVipPriceDate() at
 * the stock before the level. The results contain "<br>", so they have to be shown as HTML.
 */
#include "product/page/product_vip_price_handler.h"

#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "platform/text/format.h"
#include "user/kq_user.h"

namespace {

constexpr int topLevel = 5;

bool isLoggedIn() {
    return IContext::getCtx()->user->isLogined;
}

// An equal level is enough: level 3 for an offer of level 3 is not too low.
bool isLevelTooLow(const Json& vip) {
    return vip["customer_level"].toInt() < vip["level"].toInt();
}

// The price and the level that it needs, under a first line when there is one.
QString offerText(const Json& vip, const QString& firstLineKey, const QString& offerKey) {
    const QString offer =
        format(KQLanguage::get(offerKey), vip.safeString("format_products_growth_price"), vip.safeString("levelName"));
    return firstLineKey.isEmpty() ? offer : KQLanguage::get(firstLineKey) + "<br>" + offer;
}

QString nextLevelText(const Json& vip) {
    const Json prices = vip["level_price_list"];
    const double price = vip["products_growth_price"].toFloat();
    QStringList levels = prices.keys();
    levels.sort();

    // The first level in ascending order with a strictly lower price. At a price of 9.5 and the
    // list 1: 10, 2: 9.5, 3: 9, this finds "3".
    const auto cheaper =
        std::ranges::find_if(levels, [&](const QString& level) { return prices[level].toFloat() < price; });
    if (cheaper != levels.end()) {
        const QString priceText = vip["format_level_price_list"].safeString(*cheaper);
        if (!priceText.isEmpty())
            return format(KQLanguage::get("VIP.PRICE.NEXT.LEVEL"), KQLanguage::get("VIP") + *cheaper, priceText);
    }

    int level = vip.intValueForKey("customer_level");
    if (price == double(prices[QString::number(topLevel)].toInt())) {
        const auto first =
            std::ranges::find_if(levels, [&](const QString& each) { return prices[each].toFloat() == price; });
        if (first != levels.end()) level = first->toInt();
    }
    if (level == topLevel) return KQLanguage::get("VIP.FIVE.LEVEL.MIN.PRICE");
    return format(KQLanguage::get("VIP.LEVEL.MIN.PRICE"), KQLanguage::get("VIP") + QString::number(level));
}

}  // namespace

QString ProductVipPriceHandler::explanation(const Json& vipInfo) {
    if (vipInfo["level_price_list"].isDict()) return getVipPriceDate(vipInfo);
    // The first match wins, so a customer who is not logged in reads about the login even when the
    // offer is sold out.
    const char* firstLine = !isLoggedIn()                               ? "VIP.PRICE.UNLOGIN"
                            : isLevelTooLow(vipInfo)                    ? "VIP.PRICE.LOWLEVEL"
                            : vipInfo.intValueForKey("vip_is_sold_out") ? "VIP.PRICE.SOLDOUT"
                                                                        : "";
    return offerText(vipInfo, firstLine, "VIP.PRICE.DESC");
}

QString ProductVipPriceHandler::getVipPriceDate(const Json& vipInfo) {
    const bool isOnePrice = vipInfo.intValueForKey("level_price_list_equal") != 0;
    const auto offerKey = [](bool isPlain) { return isPlain ? "VIP.PRICE.DESC" : "VIP.DIFFERENT.PRICE.DESC"; };
    if (!isLoggedIn()) return offerText(vipInfo, "VIP.PRICE.UNLOGIN", offerKey(isOnePrice));
    if (vipInfo.intValueForKey("vip_is_sold_out")) return KQLanguage::get("VIP.PRICE.SOLDOUT");
    if (isLevelTooLow(vipInfo))
        return offerText(vipInfo, "VIP.PRICE.UPGRADE.LEVEL",
                         offerKey(isOnePrice && vipInfo.intValueForKey("level") != topLevel));
    // Here she is logged in and her level suffices. With one price for each level there is no
    // better one to point to, hence the empty text.
    return isOnePrice ? QString() : nextLevelText(vipInfo);
}
