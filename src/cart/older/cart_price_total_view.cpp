/*
 * Lists the cart's price lines, leaving out the cash-on-delivery fee and the wholesale line, and
 * puts the grand total and memo below.
 */
#include "cart/older/cart_price_total_view.h"

#include "cart/older/cart_inputs.h"
#include "checkout/segments/price_line.h"

CartPriceTotalView::CartPriceTotalView(const PlaceOrderRecord& cart, const Page& page) : CartBlock(page) {
    addGrayBand(0);
    double y = 20;
    for (const PriceLine& line : PriceLine::allOf(cart))
        if (line.nameKey != PriceLine::codFeeKey && line.nameKey != PriceLine::wholesaleKey)
            y = line.addTo(*this, y)->bottom();

    addLine(y + 5, 10);
    PriceLine::grandTotalOf(cart).addTo(*this, y + 10);

    // The memo belongs to CartInputs and is only placed here, so its text survives this view.
    const auto memo = addSubview(page->inputs().txtCartMemo);
    memo->setFrame({10, y + 45, width() - 20, 40});
    setHeight(memo->bottom() + 10);
    mirror();
}
