/*
 * Turns an order record into the lines of its total and draws a line as a row. allOf gathers them
 * in the order shown: subtotal, shipping, cash-on-delivery fee, discounts, insurances. Texts come
 * formatted from the record, while plain amounts or counts decide in several cases whether a line
 * appears. The grand total is made separately, so a caller can place it itself.
 */
#include "checkout/segments/price_line.h"

#include "app/core/kq_language.h"
#include "platform/json/amount.h"
#include "toolkit/text/label.h"
#include "ui/base/alert_utils.h"
#include "ui/style/decoration.h"
#include "ui/style/shop_look.h"
#include "ui/style/shrunk_to_fit.h"

#include "checkout/page/place_order_record.h"

namespace {

constexpr QColor green{0x5a, 0xbf, 0x41};
constexpr QColor orange{0xfc, 0x67, 0x00};
constexpr QChar infoGlyph{0xf05a};

QList<PriceLine> discountsOf(const PlaceOrderRecord& record) {
    const Json& json = record.json;
    QList<PriceLine> lines;
    // A text that is empty or only spaces leaves the line out. Otherwise a minus is put before the
    // shop's own text, so "$5.00" is shown as "-$5.00".
    const auto addIfGiven = [&](const QString& nameKey, const char* key) {
        if (!json.safeStringTrim(key).isEmpty()) lines.append({nameKey, u'-' + json.safeString(key), green});
    };
    // Gift card and coupon share one amount, so at most one of the two lines appears.
    addIfGiven(json.intValueForKey("is_giftcard") == 1 ? "GIFT.CARD.DISCOUNT" : "COUPON.DISCOUNT",
               "format_coupon_discount");
    if (record.usedPoints() != 0)
        lines.append({"KQ.POINTS.DISCOUNT", u'-' + json.safeString("format_points_discount"), green});
    addIfGiven("BUNDLE.DISCOUNT", "format_bundle_discount");
    addIfGiven("DROPSHIP.DISCOUNT", "format_dropship_discount");
    addIfGiven(PriceLine::wholesaleKey, "format_wholesale_discount");
    return lines;
}

// The explanations differ when the record has none: insurance falls back on a general text,
// whereas the tariff line keeps an empty one. Its name then still gets the sign, but a tap on it
// shows nothing.
QList<PriceLine> insurancesOf(const Json& json) {
    QList<PriceLine> lines;
    if (!isFree(json["unsigned_insurance_total"])) {
        const QString tips = json.safeStringTrim("insurance_tips");
        lines.append({.nameKey = "INSURANCE",
                      .value = json.safeString("format_insurance_total"),
                      .explanation = tips.isEmpty() ? KQLanguage::get("INSURANCE.DESC.NEW") : tips});
    }
    if (!isFree(json["tariff_total"]))
        lines.append({.nameKey = "TARI.INSURANCE",
                      .value = json.safeString("format_tariff_insurance_total"),
                      .explanation = json.safeStringTrim("tariff_insurance_tips")});
    return lines;
}

void tapInsuranceInfo(const QString& text) {
    if (!text.isEmpty()) AlertUtils::alert(text);
}

}  // namespace

QList<PriceLine> PriceLine::allOf(const PlaceOrderRecord& record) {
    QList<PriceLine> lines{{"ORDER.SUBTOTAL", record.json.safeString("product_total_price")}};
    // Shipping is listed even when it costs nothing, with a green text in place of the price.
    if (const QString price = record.json.safeString("ship_cost"); isFree(record.json["unsigned_ship_cost"], price))
        lines.append({"SHIPPING.FEE", KQLanguage::get("FREE.SHIPPING"), green});
    else
        lines.append({"SHIPPING.FEE", price});
    if (!record.codFee().isEmpty()) lines.append({codFeeKey, record.codFee()});
    return lines + discountsOf(record) + insurancesOf(record.json);
}

PriceLine PriceLine::grandTotalOf(const PlaceOrderRecord& record) {
    return {"GRAND.TOTAL", record.cartAmount(), orange, orange};
}

Ref<View> PriceLine::addTo(View& parent, double y) const {
    const auto row = parent.addSubview(make<View>(QRectF(0, y, parent.width(), height)));
    row->setIdentifier("Total-" + nameKey);
    const auto name = row->addLabel({10, 0, 200, height}, {14, nameColor}, KQLanguage::getColon(nameKey));
    // Shrunk against the fixed width of 200, so this must precede fitWidth, which gives the label
    // the width of its text.
    name->setFont(shrunkToFit(name->font(), name->text(), name->width()));
    row->addLabel({row->width() - 170, 0, 160, height}, {14, valueColor, "right"}, value);
    if (!explanation) return row;

    // Now that the name is only as wide as its text, the sign can stand right behind it.
    name->fitWidth();
    const auto sign = Decoration::addGlyph(*row, {name->right(), 1, 25, height}, infoGlyph, 14, ShopLook::faint);
    sign->setAlignment(Alignment::Center);
    // The text is copied into the handler, as the row outlives the line: PlaceOrderTotal draws
    // from a temporary list.
    for (const auto& label : {name, sign}) label->onTap([text = *explanation] { tapInsuranceInfo(text); });
    return row;
}
