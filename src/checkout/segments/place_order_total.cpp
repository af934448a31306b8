#include "checkout/segments/place_order_total.h"

#include "analytics/kq_analytics.h"
#include "app/core/app_session.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "toolkit/view/text_view.h"
#include "ui/base/alert_utils.h"
#include "ui/style/decoration.h"
#include "ui/style/shop_look.h"

namespace {

constexpr double rowHeight = 30;
constexpr QColor green{0x5a, 0xbf, 0x41};
constexpr QColor orange{0xfc, 0x67, 0x00};
constexpr QChar infoGlyph{0xf05a};

}  // namespace

void PlaceOrderTotal::drawIt() {
    setBackground(Qt::white);
    const auto header = addHeader("ic_order_totals.png", KQLanguage::get("ORDER.TOTAL"));
    header->addLineUp();
    header->rtlChilds();
    contents_ = addSubview(make<View>(QRectF(0, header->bottom(), width(), 0)));
    addLineToBottomPinned();
}

void PlaceOrderTotal::onNewPlaceOrderJson() {
    contents_->removeAllSubviews();
    addRow("ORDER.SUBTOTAL", record().json.safeString("product_total_price"));
    drawShippingFee();
    if (!record().codFee().isEmpty()) addRow("LABEL.COD.TOTAL", record().codFee());
    drawDiscounts();
    drawInsurances();
    drawGrandTotal();
}

void PlaceOrderTotal::drawShippingFee() {
    if (record().json["unsigned_ship_cost"].toFloat() == 0)
        addRow("SHIPPING.FEE", KQLanguage::get("FREE.SHIPPING"), green);
    else
        addRow("SHIPPING.FEE", record().json.safeString("ship_cost"));
}

void PlaceOrderTotal::drawDiscounts() {
    const Json& json = record().json;
    const auto addIfGiven = [&](const QString& nameKey, const char* key) {
        if (!json.safeStringTrim(key).isEmpty()) addRow(nameKey, u'-' + json.safeString(key), green);
    };
    addIfGiven(json.intValueForKey("is_giftcard") == 1 ? "GIFT.CARD.DISCOUNT" : "COUPON.DISCOUNT",
               "format_coupon_discount");
    if (record().usedPoints() != 0)
        addRow("KQ.POINTS.DISCOUNT", u'-' + json.safeString("format_points_discount"), green);
    addIfGiven("BUNDLE.DISCOUNT", "format_bundle_discount");
    addIfGiven("DROPSHIP.DISCOUNT", "format_dropship_discount");
    addIfGiven("WHOLESALE.DISCOUNT", "format_wholesale_discount");
}

void PlaceOrderTotal::drawInsurances() {
    const Json& json = record().json;
    if (json["unsigned_insurance_total"].toFloat() != 0)
        addRow("INSURANCE", json.safeString("format_insurance_total"), Qt::black,
               {this, &PlaceOrderTotal::tapInsuranceInfo});
    if (json["tariff_total"].toFloat() != 0)
        addRow("TARI.INSURANCE", json.safeString("format_tariff_insurance_total"), Qt::black,
               {this, &PlaceOrderTotal::tapTariInsuranceInfo});
}

void PlaceOrderTotal::drawGrandTotal() {
    addRow("GRAND.TOTAL", record().cartAmount(), orange)->setColor(orange);
    contents_->reorderSubviews();
    setHeight(contents_->bottom() + 5);
}

Ref<Label> PlaceOrderTotal::addRow(const QString& nameKey, const QString& value, QColor valueColor,
                                   const Action& onInfo) {
    const auto row = contents_->addSubview(make<View>(QRectF(0, 0, width(), rowHeight)));
    row->setIdentifier("Total-" + nameKey);
    const auto name = row->addLabel({10, 0, 200, rowHeight}, "14,#ink", KQLanguage::getColon(nameKey));
    row->addLabel({width() - 170, 0, 160, rowHeight}, {14, valueColor, "right"}, value);
    if (onInfo) {
        name->fitWidth();
        const auto sign = Decoration::addGlyph(*row, {name->right(), 1, 25, rowHeight}, infoGlyph, 14, ShopLook::faint);
        sign->setAlignment(Alignment::Center);
        for (const auto& label : {name, sign}) label->onTap(onInfo);
    }
    row->rtlChilds();
    return name;
}

void PlaceOrderTotal::tapInsuranceInfo() {
    const QString tips = record().json.safeStringTrim("insurance_tips");
    AlertUtils::alert(tips.isEmpty() ? KQLanguage::get("INSURANCE.DESC.NEW") : tips);
}

void PlaceOrderTotal::tapTariInsuranceInfo() {
    if (const QString tips = record().json.safeStringTrim("tariff_insurance_tips"); !tips.isEmpty())
        AlertUtils::alert(tips);
}

void PlaceOrderTotal::drawMemoInput() {
    const QString typed = getPaymentMemo();
    const auto row = contents_->addSubview(make<View>(QRectF(0, 0, width(), 35)));
    txtCartMemo_ = row->addSubview(make<TextView>(QRectF(10, 0, width() - 20, 35)));
    txtCartMemo_->border(Decoration::hairline(), Decoration::hairlineColor, 8);
    txtCartMemo_->setIdentifier("OrderMemo");
    txtCartMemo_->setFont(Font(14));
    txtCartMemo_->setColor({0xaa, 0xaa, 0xaa});
    txtCartMemo_->setPlaceholder(KQLanguage::get("CART.LEAVE.MSG"));
    txtCartMemo_->setText(typed.isEmpty() ? IContext::getCtx()->session->payComments : typed);
    txtCartMemo_->capitals = Capitals::None;
    txtCartMemo_->onBegin = [] { KQAnalytics::logEvent("Place_OrderV5", "Leave_Message"); };
    contents_->reorderSubviews();
    setHeight(contents_->bottom() + 10);
}

QString PlaceOrderTotal::getPaymentMemo() const {
    return txtCartMemo_ ? txtCartMemo_->text() : QString();
}
