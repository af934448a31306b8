/*
 * Lays out one split order from top to bottom and sends the changes made to its insurances. The
 * constructor draws notices or a gray band, then header, products, shipping box and insurances,
 * each placed by lastSubviewBottom, so the order of these calls is the order on the page. Only the
 * shipping box reports a new height later; the insurances then move with it and the page stacks
 * its blocks anew. A tap on an insurance changes nothing in the row itself: the request goes
 * through the page, which redraws from the reply.
 */
#include "cart/older/cart_order_view.h"

#include "analytics/kq_analytics.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/net/kq_cloud.h"
#include "app/util/text_util.h"
#include "cart/cart_look.h"
#include "cart/older/cart_group.h"
#include "cart/older/cart_product_row.h"
#include "cart/older/cart_shipping_box.h"
#include "checkout/page/place_order_segment_view.h"
#include "platform/text/html.h"
#include "toolkit/controls/html_label.h"
#include "toolkit/screens/navigation_controller.h"
#include "ui/style/decoration.h"
#include "ui/style/shop_look.h"
#include "user/currency/currency_handler.h"
#include "user/currency/currency_view_controller.h"

CartOrderView::CartOrderView(const SplitOrder& order, int orderIdx, const PlaceOrderRecord& cart, const Page& page)
    : CartBlock(page), order_(order) {
    // The first order opens with the notices for the whole cart, the others with a band that parts
    // them from the order above. The cast gives both branches the type void.
    orderIdx == 0 ? drawNotices(cart) : void(addGrayBand(0));
    drawHeader(orderIdx);
    drawProducts();

    // The position is read before the box is added, since the box would then be the last subview
    // itself.
    const double shippingY = lastSubviewBottom();
    const auto shipping = addSubview(make<CartShippingBox>(order, page));
    shipping->setY(shippingY);
    const auto insurances = drawInsurances();
    setHeight(insurances->bottom());
    mirror();

    // The box is captured as a plain pointer so that its own callback doesn't keep it alive. The
    // new height must be set before reorderFlows, which places the blocks below by this view's
    // bottom.
    shipping->onHeightChange = {this, [this, shipping = shipping.get(), insurances] {
                                    insurances->setY(shipping->bottom());
                                    setHeight(insurances->bottom());
                                    this->page->reorderFlows();
                                }};
}

CartOrderView::~CartOrderView() {
    IContext::debugLog("////// CartOrderView dealloc");
}

void CartOrderView::drawNotices(const PlaceOrderRecord& cart) {
    addLineUp();
    // The notice about the split makes sense from two orders on; a single order gets none.
    if (cart.orderNum() >= 2)
        addLabel({10, 10, width() - 20, 0}, "14,#quiet,line0,fit",
                 format(KQLanguage::get("LABEL.SHOPCART.SPLIT"), cart.orderNum()));
    if (cart.json.intValueForKey("show_promo_tips") != 0) drawTips(cart.couponPromoTips());
    drawTips(cart.json.safeString("append_tag_tips"));
}

void CartOrderView::drawTips(const QString& tips) {
    // An empty tip leaves no box behind, so the next part moves up.
    if (TextUtil::isEmpty(tips)) return;
    const auto box = addSubview(make<View>(QRectF(10, lastSubviewBottom() + 10, width() - 20, 30)));
    box->setCss("#fbfac7");
    box->border(Decoration::hairline(), {0xc8, 0xc6, 0x8c}, 2);
    // The box follows its text with 5 free above and below: text 40 high ends at 45 and makes the
    // box 50 high.
    box->setHeight(addHtmlLabel(*box, {10, 5, box->width() - 20, 10}, "14,#9a876e,line0,fitHeight", tips)->bottom() +
                   5);
}

void CartOrderView::drawHeader(int orderIdx) {
    const auto header = addSubview(make<View>(QRectF(0, lastSubviewBottom(), width(), 40)));
    // Only the part before the first underscore is shown: "A_B" becomes "A", and a name without an
    // underscore stays whole.
    const QString warehouse = order_.json.safeString("warehouseName").section(u'_', 0, 0);
    addHtmlLabel(
        *header, {10, 10, width() - 20, 20}, "14,black,line0",
        format("<b>%@ %i</b> <font color='#aaaaaa' size='12'>(%@ %@)</font>", KQLanguage::get("LABEL.SHOPCART.ORDER"),
               orderIdx + 1, Html::escape(warehouse), KQLanguage::get("DIRECT")));
    header->addLine(header->height(), 10);
    // The currency holds for the whole cart, so its button appears once, in the first header.
    if (orderIdx == 0) drawCurrencyButton(*header);
}

// The tap area is 80 by 40, larger than the outlined box of 70 by 20 inside it, which makes it
// easier to hit.
void CartOrderView::drawCurrencyButton(View& header) {
    const auto button = header.addSubview(make<View>(QRectF(width() - 80, 0, 80, 40)));
    button->setIdentifier("CartCurrency");
    button->onTap(this, &CartOrderView::tapCurrency);
    const auto box = button->addSubview(make<View>(QRectF(0, 10, 70, 20)));
    box->setBorder(Decoration::hairline(), ShopLook::accent);
    box->addLabel({0, 0, 55, 20}, "12,#accent,center", CurrencyHandler::currency().icon);
    Decoration::addGlyph(*box, {55, 0, 15, 20}, QChar(0xf0d7), 12, ShopLook::accent);
}

void CartOrderView::drawProducts() {
    Ref<View> above;
    for (const Json& product : order_.products()) {
        // Entries that aren't dictionaries are skipped without a row or a line.
        if (!product.isDict()) continue;
        const double y = lastSubviewBottom();
        // A line is drawn only between two rows, just above y, so the first product has none over
        // it.
        if (above) addLine(y - Decoration::hairline(), 10);
        above = addSubview(make<CartProductRow>(product, page));
        above->setY(y);
    }
}

Ref<View> CartOrderView::drawInsurances() {
    // The container is added even when no insurance is offered, because the constructor takes the
    // order's height from its bottom.
    const auto container = addSubview(make<View>(QRectF(0, lastSubviewBottom(), width(), 0)));
    if (order_.offersInsurance())
        drawInsurance(*container, {"ORDER.INSURANCE", order_.insurancePrice(), order_.usesInsurance(), "setInsurance",
                                   "useInsurance"});
    else
        container->addSubview(make<View>(QRectF(0, 0, width(), 10)));
    if (order_.offersTariff())
        drawInsurance(*container, {"TARI.INSURANCE", order_.tariffPrice(), order_.usesTariff(), "setTariffInsurance",
                                   "useTariffInsurance"});

    if (IContext::debugLevel() > 10) {
        const int count = order_.json.intValueForKey("itemTotal");
        addHtmlLabel(
            *container, {35, container->lastSubviewBottom(), width() - 45, 20}, "14,black,line0,left",
            format("<font color='#999999' size='11'>%i %@ -</font> <font color='#fc6700' size='12'>%@</font>", count,
                   KQLanguage::get(count >= 2 ? "LABEL.SHOPCART.ITEMS" : "LABEL.SHOPCART.ITEM"), order_.total()));
    }
    // The container began with no height and takes that of its rows only after the last one is in.
    container->resizeHightToFitSubviews();
    return container;
}

void CartOrderView::drawInsurance(View& container, const Insurance& insurance) {
    const auto row = container.addSubview(make<View>(QRectF(0, container.lastSubviewBottom(), width(), 35)));
    // The warehouse is part of the identifier, because several orders can each have a row for the
    // same field.
    row->setIdentifier(insurance.field + u'-' + order_.warehouse());
    const auto holder = row->addSubview(make<View>(QRectF(0, 0, 35, 35)));
    const auto square = holder->addSubview(make<View>(QRectF(10, 10, 15, 15)));
    square->border(1, insurance.isUsed ? ShopLook::accent : ShopLook::faint, 2);
    if (insurance.isUsed)
        Decoration::addGlyph(*square, square->bounds(), Glyph::check, 14, ShopLook::accent)
            ->setAlignment(Alignment::Center);

    const QString html =
        format("%@ <font color='#ff6601'>%@</font>", KQLanguage::get(insurance.nameKey), insurance.price);
    // A text that wraps makes the row higher: text 34 high starts at 10, ends at 44 and gives a
    // row of 54.
    row->setHeight(addHtmlLabel(*row, {35, 10, width() - 45, 35}, "14,black,line0,fitHeight", html)->bottom() + 10);
    row->onTap(this, [this, insurance, holder] { tapInsurance(insurance, holder); });
}

void CartOrderView::tapInsurance(const Insurance& insurance, const Ref<View>& holder) {
    // A request needs the warehouse to name its order. The running spinner marks one that is still
    // out, so a second tap is ignored.
    if (order_.warehouse().isEmpty() || holder->isHasRunningSpin()) return;
    CartLook::showWaiting(*holder, true);
    // The holder is captured by Ref, so it still exists when the reply comes, even if the page has
    // been redrawn meanwhile.
    const auto stopSpinner = [holder] { CartLook::showWaiting(*holder, false); };
    // The value sent is the opposite of what was drawn: "0" for an insurance in use, "1" for one
    // that isn't. The wait is in the background, as the spinner in the row already shows it.
    KQCloud::changeByGet(CartGroup::path(insurance.action),
                         {{insurance.field, insurance.isUsed ? "0" : "1"}, {"warehouse", order_.warehouse()}},
                         page->actionThenRedraw(stopSpinner, CartPageDelegate::Wait::InBackground));
}

void CartOrderView::tapCurrency() {
    KQAnalytics::logEvent("Place_OrderV5", "Currency");
    IContext::getCtx()->rootNavController->push(CurrencyViewController::initWithShopcart());
}
