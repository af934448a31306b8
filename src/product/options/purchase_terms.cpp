/*
 * Turns a stock reply into the limits, quantity and button of the option selector, and checks
 * quantities against the VIP limit. The steps in of() run from general to special, and later ones
 * overrule earlier ones: stock, then pre-order, then presale, then the "hideBuy" flag, which
 * touches the button alone.
 */
#include "product/options/purchase_terms.h"

namespace {

constexpr int usualPreorderLimit = 10;

std::optional<PurchaseTerms::Vip> vipOf(const Json& info) {
    if (info.safeIntKeyPath("is_show_growth_price") == 0 || info.safeIntKeyPath("vip_is_sold_out") != 0) return {};
    return {{info["format_products_growth_price"].toText(), info.safeIntKeyPath("vip_limit_num"),
             info.safeIntKeyPath("product_cart_num"), info["limit_qty_tips"].toText(),
             info["limit_cart_tips"].toText()}};
}

}  // namespace

PurchaseTerms PurchaseTerms::of(const Json& stock, bool isClearStock, bool isLoggedIn, int quantity) {
    const auto is = [&](const char* key) { return stock.safeIntKeyPath(key) == 1; };
    const int pieces = stock.safeIntKeyPath("stocks");
    // Whatever is no clearance is ordered again, so its stock sets no limit.
    const bool isClearance = isClearStock || is("poa_clear_stock");

    PurchaseTerms terms{.isPresale = is("ispreSell")};
    if (pieces > 0) {
        // A clearance with 3 pieces turns a wish for 5 into 3; other products keep the quantity up
        // to 9999.
        terms.maximum = isClearance ? pieces : unlimited;
        terms.quantity = std::clamp(quantity, 1, terms.maximum);
    } else {
        terms.minimum = terms.maximum = terms.quantity = 0;
        if (isClearance || is("isOversea")) terms.button = Button::SoldOut;
    }

    // A clearance that has run out gets neither pre-order nor presale, so it stays at 0 and sold
    // out.
    const bool isGoneForGood = pieces < 1 && isClearance;
    if (!isGoneForGood && is("ispreOrder")) {
        const int limit = stock.safeIntKeyPath("qtyLimit");
        terms.maximum = limit <= 0 ? usualPreorderLimit : limit;
        terms.button = Button::PreOrder;
    }
    if (!isGoneForGood && terms.isPresale) {
        terms.maximum = 1;
        terms.button = Button::PreSell;
    }

    // Pre-order and presale may have lowered the maximum since the quantity was set: 5 wanted in a
    // presale become 1.
    terms.quantity = std::min(terms.quantity, terms.maximum);
    if (stock.safeIntKeyPath("hideBuy") == 8) terms.button = Button::Buyable;
    if (is("hideBuy")) terms.button = Button::SoldOut;
    if (isLoggedIn) terms.vip = vipOf(stock["vip_info"]);
    return terms;
}

std::optional<QString> PurchaseTerms::vipObjection(int quantity, bool isEdit) const {
    if (!vip) return {};
    if (quantity > vip->limit) return vip->limitTips;
    // With a limit of 5 and 3 in the cart, adding 3 makes 6 and is refused, while editing to 3
    // passes. The sum is taken in 64 bits so that it can't overflow.
    if (!isEdit && qint64(vip->inCart) + quantity > vip->limit) return vip->cartLimitTips;
    return {};
}
