/*
 * Lists the cart lines that block the order under a header that folds and unfolds them. A new
 * record rebuilds the rows and the title, while isClosed_ keeps its state from one record to the
 * next. Links in each row's notice arrive in followLink, which leads to an edit, a removal or the
 * address list. Edits and removals go to the server, and foldOrUnfold sets the heights after a
 * redraw as well as after a tap.
 */
#include "checkout/segments/place_order_error_item.h"

#include <numbers>

#include "analytics/kq_analytics.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "cart/cart_requests.h"
#include "checkout/segments/order_product_row.h"
#include "product/options/quick_option_selector_view_controller.h"
#include "routing/route_handler.h"
#include "toolkit/controls/html_label.h"
#include "toolkit/motion/animation.h"
#include "toolkit/overlays/progress_overlay.h"
#include "ui/base/alert_utils.h"
#include "ui/base/closing.h"
#include "ui/popups/pop_win_handler.h"
#include "ui/style/shop_look.h"
#include "ui/widgets/ui_util.h"

namespace {

void logTap(const QString& what) {
    KQAnalytics::logEvent("Place_OrderV5", "Error_Items_" + what);
}

}  // namespace

void PlaceOrderErrorItem::drawIt() {
    setBackground(Qt::white);
    // The header and band stay in place when there are no such lines. Clipping is what hides them
    // at height 0.
    setClips(true);
    header_ = addSubview(make<View>(QRectF(0, 0, width(), 45)));
    header_->setIdentifier("InvalidItems");
    header_->onTap(this, &PlaceOrderErrorItem::tapHeader);
    addIconBox(*header_, {0, 0, 40, 45}, "ico_order_warn.png", {20, 20});
    title_ = header_->addLabel({40, 10, width() - 80, 45}, "12,#e92420,line0");
    arrow_ = UIUtil::addArrowDown20Center(header_);
    header_->rtlChilds();

    contents_ = addSubview(make<View>(QRectF(0, header_->bottom(), width(), 0)));
    contents_->setClips(true);
    band_ = drawGrayBand(*this);
    band_->addLineDown();
}

void PlaceOrderErrorItem::onNewPlaceOrderJson() {
    contents_->removeAllSubviews();
    // The old rows are already gone here, so none is left over when the last faulty line has been
    // dealt with.
    if (!isHasErrProds()) return setHeight(0);

    const Json products = record().getErrorProducts();
    updateTitleCount(products.count());
    for (const Json& product : products) drawErrProd(product);
    contents_->reorderSubviews();
    foldOrUnfold();
    // Only while folded, when the title alone tells of the lines. The delayed call is tied to this
    // segment.
    if (isClosed_) MainQueue::after(0.6, this, [this] { title_->popTextColorTwice(Qt::black); });
}

// The title may wrap, so the header grows with it: a title at 10 that is 30 high ends at 40, which
// makes the header 50 high and starts the rows at 50.
void PlaceOrderErrorItem::updateTitleCount(int count) {
    title_->text("%lu %@\n%@", count, KQLanguage::get("ORDER.PRODUCTS.ERRS"),
                 KQLanguage::get(count == 1 ? "FIX.ERROR.ITEM" : "FIX.ERROR.ITEMS"));
    title_->fitSizeHeight();
    header_->setHeight(title_->bottom() + 10);
    contents_->setY(header_->bottom());
}

// The notice starts where the product row ends, so the row's height is read before it is enlarged.
// A row of 90 with a notice of 34 ends up 134 high, with 10 below the text.
void PlaceOrderErrorItem::drawErrProd(const Json& product) {
    const auto row = contents_->addSubview(make<OrderProductRow>(width(), product));
    row->addLineUp();
    row->onImageTap = [product] { RouteHandler::openProdDetailFromJson(product); };

    const auto notice = addHtmlLabel(*row, {10, row->height(), width() - 20, 0}, "14,black,line0,lh1.4,interaction",
                                     KQLanguage::get("PLACEORDER.ITEM.NOTACTIVE.NEW"));
    notice->setIdentifier("InvalidNotice-" + product.kq_productId());
    notice->setLinkCss(14, ShopLook::accent, ShopLook::accent);
    notice->fitSizeHeight();
    notice->onLink = {this, [this, product](Label&, const QString& target) { followLink(product, target); }};
    row->setHeight(notice->bottom() + 10);
}

// Needs the rows to be stacked already, as the open height is the bottom of the last one. The band
// follows the rows, and the segment ends at the band.
void PlaceOrderErrorItem::foldOrUnfold() {
    contents_->setHeight(isClosed_ ? 0 : contents_->lastSubviewBottom());
    arrow_->setTransform(Transform::turned(isClosed_ ? std::numbers::pi : 0));
    band_->setY(contents_->bottom());
    setHeight(band_->bottom());
}

void PlaceOrderErrorItem::tapHeader() {
    logTap("Header");
    isClosed_ = !isClosed_;
    // The page restacks its segments inside the same animation, so those below move along with the
    // fold.
    animate(0.3, [this] {
        foldOrUnfold();
        if (delegate()) delegate()->reorderFlows();
    });
}

// Only the beginning of the link's target counts, and a target with another beginning does
// nothing. Removal asks first; the address link is answered by PlaceOrderAddress, which observes
// goAddr.
void PlaceOrderErrorItem::followLink(const Json& product, const QString& target) {
    if (target.startsWith(u"edit")) return doEdit(product);
    if (target.startsWith(u"remove"))
        return AlertUtils::confirm(KQLanguage::getQuestion("REMOVE"),
                                   {this, [this, product] { doRemove(product.safeString("cart_id")); }});
    if (!target.startsWith(u"addr")) return;
    logTap("Address");
    Notifications::post(Notify::goAddr);
}

void PlaceOrderErrorItem::doEdit(const Json& product) {
    logTap("Change_Warehouse");
    // The progress display goes before the reply is looked at, so it is gone after a failure too.
    // Whether the selector may open is tested now rather than at the tap, as the screen may have
    // changed during the wait.
    const auto finish = [this, product, hud = showPageHUD(delegate())](const Json& reply) {
        hud->hide();
        if (!reply.isOK()) return void(AlertUtils::error(reply.errorMsg()));
        if (isBare(controller())) openSelector(reply.result(), product);
    };
    KQCloud::getProdJson(product.kq_productId(), {this, finish});
}

void PlaceOrderErrorItem::openSelector(const Json& details, const Json& cartLine) {
    const auto selector = make<QuickOptionSelectorViewController>(details["options"], details, cartLine, true);
    selector->setToPlaceOrderEdit();
    // Holds the page and not this segment. A good reply to a page in view updates that page alone;
    // if the page exists but is out of view, the edit is posted as well; a failed reply is only
    // posted.
    selector->setOnCartEditSuccess([page = delegate()](const Json& reply) {
        // She may be back in the cart, which has loaded the order as it was. The page loads nothing anew while it is
        // being paid, and may not be able to once she comes back to it.
        if (!reply.isOK() || !page || !page->isSeen()) CartRequests::postEdited({});
        if (reply.isOK() && page) page->onPlaceOrderJsonUpdate(reply.result());
    });
    PopWinHandler::popFromBottom(selector, selector->dialogHeight());
}

void PlaceOrderErrorItem::doRemove(const QString& cartId) {
    logTap("Remove");
    const OrderChange change{.always = [hud = showPageHUD(delegate())] { hud->hide(); }};
    KQCloud::change("/index.php?com=shopcart&t=removeCartItem", {{"cart_ids[]", cartId}, {"is_cart", "1"}},
                    change.of(delegate()));
}
