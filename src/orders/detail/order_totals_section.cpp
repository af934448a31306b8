/*
 * Builds an order's price breakdown from its JSON, then the grand total and, where the order has a
 * "parcelas" dictionary, the instalment text. Each part moves nextY on, so the order of the calls
 * is the order on the screen, and finish has to close it. The instalment text is HTML, and a tap
 * on one of its links hands the order id to onOrderLink.
 */
#include "orders/detail/order_totals_section.h"

#include <QRegularExpression>

#include "app/core/kq_language.h"
#include "app/util/text_util.h"
#include "platform/json/amount.h"
#include "platform/text/html.h"
#include "toolkit/controls/html_label.h"

namespace {

constexpr QColor saving{0x5a, 0xbf, 0x41};
constexpr QColor strong{0xfc, 0x67, 0x00};

QString linkTo(const QString& orderId) {
    return format("<a href=\"%@\">%@</a>", Html::escape(orderId), Html::escape(orderId));
}

// In one pass and for whole numbers only, since one id can be part of another.
QString withLinks(const QString& message, QStringList orderIds) {
    // The expression takes the first alternative that fits, so longer ids go first: with 12 before
    // 12-3, the text 12-3 would be linked only at its 12. Escaping comes after the sort, so that
    // added backslashes do not count as length.
    std::ranges::sort(orderIds, std::greater(), &QString::size);
    for (QString& id : orderIds) id = QRegularExpression::escape(id);
    // The id 123 is not found inside 51234, as digits stand on both sides. The list must not be
    // empty, or the expression would match the empty string at many places; instalmentText returns
    // before that.
    const QRegularExpression anyId("(?<![0-9])(?:" + orderIds.join(u'|') + ")(?![0-9])");
    QString linked;
    qsizetype done = 0;
    for (const QRegularExpressionMatch& match : anyId.globalMatch(message)) {
        linked += message.mid(done, match.capturedStart() - done) + linkTo(match.captured());
        done = match.capturedEnd();
    }
    return linked + message.mid(done);
}

}  // namespace

OrderTotalsSection::OrderTotalsSection(const OrderRecord& order) : OrderSection("ORDER.TOTAL") {
    addAmounts(order.json);
    addLine(nextY, 10);
    nextY += 10;
    addRow("ORDER.GRAND.TOTAL", order.total(), strong, true).caption->setColor(strong);
    if (TextUtil::isDictionaryNoNULL(order.json["parcelas"])) addInstalments(order.json["parcelas"]);
    finish();
}

void OrderTotalsSection::addAmounts(const Json& order) {
    const auto text = [&](const char* field) { return order.safeString(field); };
    const auto isZero = [&](const char* field) { return order[field].toFloat() == 0; };
    // A row whose text is empty is left out, while the subtotal and the shipping fee have a row in
    // each case.
    const auto addUnlessEmpty = [&](const char* key, const char* field) {
        if (TextUtil::isNotEmpty(text(field))) addRow(key, text(field));
    };
    addUnlessEmpty("PAYMENT.METHOD", "payment_name");
    addRow("ORDER.SUBTOTAL", text("format_sub_total"));
    addUnlessEmpty("LABEL.COD.TOTAL", "format_cod_fee");
    if (isFree(order["ship_total"], text("format_ship_total")))
        addRow("SHIPPING.FEE", KQLanguage::get("FREE.SHIPPING"), saving);
    else
        addRow("SHIPPING.FEE", text("format_ship_total"));
    // The raw number decides whether there is a row; the formatted text is only shown.
    if (!isZero("coupon_discount")) addRow("COUPON.DISCOUNT", text("format_coupon_discount"), saving);
    if (!isZero("gift_discount")) addRow("GIFT.CARD.DISCOUNT", text("format_gift_discount"), saving);
    if (!isZero("dropship_discount")) addRow("DROPSHIP.DISCOUNT", text("format_dropship_discount"));
    addUnlessEmpty("ACCESSORIES.DISCOUNT", "format_accessories_discount");
    addUnlessEmpty("KQ.POINTS.DISCOUNT", "format_points_discount");
    addUnlessEmpty("WHOLESALE.DISCOUNT", "format_wholesale_discount");
    addUnlessEmpty("INSURANCE", "format_insurance_total");
    if (!isFree(order["tariff_insurance_total"])) addRow("TARI.INSURANCE", text("format_tariff_insurance_total"));
}

void OrderTotalsSection::addInstalments(const Json& parcelas) {
    addLine(nextY);
    const auto caption =
        addLabel({10, nextY + 10, 0, 17}, "14,#757575,fitWidth", KQLanguage::getColon("ORDER.DETAIL.PARCELAS"));
    // The text takes the width that the caption leaves: with a caption ending at 110 in a width of
    // 320, it starts at 120 and is 190 wide.
    const double left = caption->right() + 10;
    const auto text = addSubview(make<HtmlLabel>(QRectF(left, caption->y(), width() - 10 - left, 0)));
    text->setIdentifier("OrderInstalments");
    text->setCss("14,#3D464A,line0,interaction");
    text->setLinkCss(14, strong, Qt::blue);
    text->setHtml(instalmentText(parcelas));
    text->fitHtmlHeight();
    text->onLink = {this, [this](Label&, const QString& orderId) {
                        if (!orderId.isEmpty()) onOrderLink(orderId);
                    }};
    // The text's height is known only once its HTML is set and fitted, so nextY follows from its
    // bottom edge, rounded up to a whole number.
    nextY = std::ceil(text->bottom()) + 10;
}

// Without order ids the result is the plan and the tax note. With ids, a message in the reply
// replaces both, and its ids become links; without a message the links are listed after the plan.
// Two ids give "11,12." with a full stop, a single one gives "11" without.
QString OrderTotalsSection::instalmentText(const Json& parcelas) {
    const QString taxNote = "(Taxa IOF não incluída neste valor total.)";
    const QString plan = format("%@ de %@(%@)", parcelas.safeString("installment"), parcelas.safeString("avg_amount"),
                                parcelas.safeString("total_amount"));
    QStringList orderIds = parcelas.safeArray("split_orders_ids").toTexts();
    // An empty id would add an alternative that matches the empty string, and a link with nothing
    // to tap.
    orderIds.removeAll(QString());
    if (orderIds.isEmpty()) return plan + taxNote;
    if (const QString message = parcelas.safeString("parcelasMessage"); TextUtil::isNotEmpty(message))
        return withLinks(message, orderIds);

    QStringList links;
    for (const QString& id : orderIds) links.append(linkTo(id));
    const QString listed = links.join(u',') + (links.size() > 1 ? "." : "");
    return format("%@%@ %@ %@", plan, "Este valor inclui o(s) pedido(s) ", listed, taxNote);
}
