/*
 * Shows quantities in one line and their prices in the line below, a column for each tier.
 * updatePriceMatrix() has to come first: it fills and sorts tiers_, and drawIt() then stores in
 * each tier the labels that hightLightPriceByCount() restyles. Both the highlight and
 * getMatrixPrice() find their tier through tierOf(), so they agree on the price for a quantity.
 * The view starts closed, and clipping hides the table while its height is 0.
 */
#include "product/options/price_matrix_view.h"

#include "app/core/kq_language.h"
#include "product/options/option_look.h"
#include "toolkit/controls/stepper.h"
#include "toolkit/text/label.h"
#include "ui/base/alert_utils.h"
#include "ui/style/decoration.h"
#include "ui/style/shop_look.h"
#include "ui/style/shrunk_to_fit.h"
#include "user/currency/currency_handler.h"

namespace {

void restyle(Label& label, bool isCurrent) {
    label.setColor(isCurrent ? ShopLook::accent : OptionLook::caption);
    // The font is fitted anew from full size each time, since bold text is wider and a shrunken
    // size should not stick.
    label.setFont(shrunkToFit(isCurrent ? Font::bold(12) : Font(12), label.text(), label.width()));
}

}  // namespace

PriceMatrixView::PriceMatrixView(const Weak<Stepper>& stepper)
    : View(QRectF(0, 0, Decoration::screenWidth(), 0)), stepper_(stepper) {
    setClips(true);
}

void PriceMatrixView::updatePriceMatrix(const Json& matrix) {
    tiers_.clear();
    for (const auto& [from, price] : matrix.entries()) tiers_.append({int(Json(from).toInt()), price.toText()});
    // tierOf() relies on rising quantities, and the order of the keys need not be that of their
    // numbers.
    std::ranges::sort(tiers_, {}, &Tier::from);
    drawIt();
}

QString PriceMatrixView::getMatrixPrice(int count) const {
    const Tier* tier = tierOf(count);
    if (!tier) return {};
    const KelbCurrency currency = CurrencyHandler::currency();
    // Roubles take the symbol after the price and a space, other currencies take it directly in
    // front.
    return currency.name == "RUB" ? tier->price + ' ' + currency.icon : currency.icon + tier->price;
}

void PriceMatrixView::hightLightPriceByCount(int count) {
    const Tier* current = tierOf(count);
    // Tiers are compared by address, which works because tierOf() points into this same list.
    for (const Tier& tier : std::as_const(tiers_))
        for (const auto& label : {tier.fromLabel, tier.priceLabel}) restyle(*label, &tier == current);
}

void PriceMatrixView::expand() {
    setHeight(height() > 0 ? 0 : 60);
}

void PriceMatrixView::drawIt() {
    removeAllSubviews();
    // The headings take one column as well. With a width of 320 and three tiers a column is 75
    // wide, and the tiers start at 75, 150 and 225.
    const double column = (width() - 20) / (tiers_.size() + 1);
    for (const double y : {0, 30}) addLine(column, y, width() - column - 10, Decoration::hairline(), "#cccccc");
    addLabel({10, 2.5, column - 5, 25}, {12, OptionLook::caption}, KQLanguage::get("Qty"));
    addLabel({10, 32.5, column - 5, 25}, {12, OptionLook::caption}, CurrencyHandler::currency().icon);

    double x = 0;
    for (Tier& tier : tiers_) {
        x += column;
        const auto addCell = [&](double y, const QString& text) {
            const Ref<Label> cell = addLabel({x, y, column, 25}, "12,black,center", text);
            restyle(*cell, false);
            // Captures the quantity and not the tier, as the next update clears tiers_.
            cell->onTap(this, [this, from = tier.from] { tapLevel(from); });
            return cell;
        };
        tier.fromLabel = addCell(2.5, QString::number(tier.from));
        tier.priceLabel = addCell(32.5, tier.price);
    }
    rtlChilds();
}

// Keeps the last tier that the count reaches. With tiers from 5, 10 and 50, a count of 20 gives
// the one from 10 and a count of 3 the one from 5. The result is null without tiers, and the
// pointer holds only until tiers_ changes.
const PriceMatrixView::Tier* PriceMatrixView::tierOf(int count) const {
    const Tier* found = nullptr;
    for (const Tier& tier : tiers_)
        if (!found || tier.from <= count) found = &tier;
    return found;
}

void PriceMatrixView::tapLevel(int from) {
    if (!stepper_) return;
    // A tier beyond the stepper's maximum leaves the value as it is and tells the customer the
    // limit.
    if (from <= stepper_->maximum()) return stepper_->setValue(from);
    AlertUtils::alert(format(KQLanguage::get("LABEL.QUICK.OPTION.MAX"), int(stepper_->maximum())));
}
