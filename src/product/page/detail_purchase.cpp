/*
 * Keeps the price, shipping, accessories, stock line and buy button of the product page in step
 * with the shop's latest stock answer. A question goes from initPropertiesByPOA through askStock
 * to takeReplies, which asks again if the choice or the session has changed meanwhile, and
 * otherwise spreads the answer over the blocks. A snap-up needs a second answer, about its start;
 * updateRudiroInfo has to run after updatePropertyByPoa, because it overrides the button and text
 * set there. The buy button opens the option selector for a usual product and places the order
 * directly for a snap-up.
 */
#include "product/page/detail_purchase.h"

#include "analytics/kq_analytics.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/net/shop_change.h"
#include "product/options/quick_option_selector_view_controller.h"
#include "product/options/quick_option_view.h"
#include "product/options/unbeat_package_view.h"
#include "product/page/detail_bottom_bar.h"
#include "product/page/detail_price_row.h"
#include "product/page/detail_rows.h"
#include "product/page/detail_shipping_flow.h"
#include "product/page/detail_title_block.h"
#include "product/page/prod_detail_new_view_controller.h"
#include "product/page/snap_up_order.h"
#include "product/product_handler.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/screens/navigation_controller.h"
#include "ui/base/alert_utils.h"
#include "ui/popups/pop_win_handler.h"
#include "user/kq_user.h"
#include "user/login/login_view_controller.h"

namespace {

bool isLoggedIn() {
    return IContext::getCtx()->user->isLogined;
}

Json accessoriesOf(const Json& record) {
    // Anything but a dictionary becomes an empty Json, so isDict() on the result is enough to tell
    // whether there are accessories.
    const Json node = record["accesories"];
    return node.isDict() ? node : Json();
}

}  // namespace

// The product's own record gives the first state. lastAccNode_ is declared before
// isHasAccNodeOnce_, which reads it here; swapping the two in the header would read it before it
// is built.
DetailPurchase::DetailPurchase(const Weak<ProdDetailNewViewController>& page, const Json& product, int session,
                               const Blocks& blocks)
    : page_(page),
      product_(product),
      session_(session),
      blocks_(blocks),
      currentWarehouse_(product.safeString("cur_warehouse")),
      lastAccNode_(accessoriesOf(product)),
      isHasAccNodeOnce_(lastAccNode_.isDict()),
      isProdPreorderState_(product.intValueForKey("isBookingProduct") == 1),
      isProdPresellState_(product.intValueForKey("isPresell") == 1) {
    blocks_.title->setPriceAlertViewCurrentWarehouse(currentWarehouse_);
    blocks_.bar->onBuy = {this, isRudiro(product) ? &DetailPurchase::tapRudiroRushToBuy : &DetailPurchase::tapAddCart};
    // A snap-up stays closed until its first answer says that it has started.
    if (isRudiro(product) || blocks_.shipping->isCanNotShip()) blocks_.bar->updateBuyCartState(false);
    // The timer stands still while the device sleeps, the countdown does not.
    if (isRudiro(product)) blocks_.title->priceRow()->onCountdownEnd = {this, &DetailPurchase::onRudiroTimeReach};
}

void DetailPurchase::start() {
    // A usual product passes its own record off as a stock reply, which saves a request.
    // followLogin then asks only if the session count has moved since the product was fetched.
    if (isRudiro(product_)) return initPropertiesByPOA(false, true);
    updatePropertyByPoa({{"code", "00"}, {"result", product_}});
    page_->resetAllHeights();
    followLogin();
}

void DetailPurchase::followLogin() {
    // askStock stores the new count in session_, so one login leads to one question however often
    // this is called.
    if (page_->isShown() && session_ != IContext::getCtx()->user->sessionCount) initPropertiesByPOA(false, false);
}

void DetailPurchase::stop() {
    rudiroTimer_.cancel();
    hideHUD();
}

void DetailPurchase::onUpdateWarehouse(const QString& warehouse) {
    // Stored before asking: if a request is already running, the call below starts nothing, but
    // takeReplies sees that the warehouse differs and asks again.
    currentWarehouse_ = warehouse;
    blocks_.title->setPriceAlertViewCurrentWarehouse(warehouse);
    initPropertiesByPOA(false, true);
}

// A snap-up is bought as it is chosen on the page, so its price and stock must be those of that choice.
QString DetailPurchase::combination() const {
    const bool isChosenHere = isRudiro(product_) && blocks_.options && product_["options_poa"].count() > 0;
    if (isChosenHere) return blocks_.options->getSelectedPOAS();
    // The default combination comes first, the product's SKU stands in when there is none. If both
    // are empty, initPropertiesByPOA reports no stock without asking.
    const QString usual = product_.safeString("def_poa");
    return usual.isEmpty() ? product_.kq_productSku() : usual;
}

void DetailPurchase::initPropertiesByPOA(bool showsHUD, bool getsShipment) {
    // The overlay comes before the check for a running request, so a tap during a silent question
    // still shows that something is going on. The answer to that earlier question takes it away.
    if (showsHUD && !hud_) hud_ = page_->showHUD();
    if (isUpdatingPOA_) return;
    if (combination().isEmpty()) {
        hideHUD();
        blocks_.stockLine->setText(KQLanguage::get("MSG.NO.STOCKS"));
        return updateBuyCartState(false);
    }
    isUpdatingPOA_ = true;
    blocks_.stockLine->showChecking();
    askStock(getsShipment);
}

void DetailPurchase::askStock(bool getsShipment) {
    const QString productId = page_->getProdId();
    // These parameters are also the memory of what was asked: takeReplies compares them with the
    // choice at the time of the answer. Once accessories have been seen, selectWarehouse stays 1
    // for later questions, even if getsShipment is false.
    const Json params{{"poa", combination()},
                      {"products_id", productId},
                      {"pid", productId},
                      {"warehouse", currentWarehouse_},
                      {"selectWarehouse", int(getsShipment || isRudiro(product_) || isHasAccNodeOnce_)}};
    // For a snap-up the second request starts when the first has answered, and isUpdatingPOA_
    // stays set across both. The two replies are then handled together, so the page never mixes
    // the stock of one choice with the start of another.
    const auto takeStock = [this, params](const Json& stockReply) {
        if (!isRudiro(product_)) return takeReplies(params, stockReply, {});
        page_->httpGet("/index.php?com=detail&t=getPoaInfoRudiro&is_json=1", params,
                       {this, [=, this](const Json& rudiroReply) { takeReplies(params, stockReply, rudiroReply); }});
    };
    // Taken when the question leaves, so that a login before the answer shows up as a difference.
    session_ = IContext::getCtx()->user->sessionCount;
    page_->httpGet("/index.php?com=ajax&t=getStock", params, {this, takeStock});
}

void DetailPurchase::takeReplies(const Json& params, const Json& stockReply, const Json& rudiroReply) {
    // Has to be cleared before asking again, or initPropertiesByPOA would return at once. For
    // example, asked for warehouse "CN" and answered after a switch to "US", the reply is dropped
    // and "US" is asked for. The overlay, if shown, stays up meanwhile.
    isUpdatingPOA_ = false;
    if (params.safeString("warehouse") != currentWarehouse_ || params.safeString("poa") != combination() ||
        session_ != IContext::getCtx()->user->sessionCount)
        return initPropertiesByPOA(false, true);
    // Remembered for tapRudiroRushToBuy, which asks again instead of ordering with a price and
    // shipping that this reply did not confirm.
    hasStockFailed_ = !stockReply.isOK() || !stockReply["result"].isDict();
    hideHUD();
    updatePropertyByPoa(stockReply);
    if (isRudiro(product_)) updateRudiroInfo(rudiroReply);
    page_->resetAllHeights();
}

void DetailPurchase::hideHUD() {
    // hud_ is emptied before hiding, so a second call finds nothing to do and the next question
    // can show a new overlay.
    if (const Ref<ProgressOverlay> hud = std::exchange(hud_, nullptr)) hud->hide();
}

void DetailPurchase::updatePropertyByPoa(const Json& reply) {
    blocks_.stockLine->setText({});
    // After a failure the prices, shipping and accessories of the last good reply stay on the
    // page; only the stock line is emptied.
    if (!reply.isOK()) {
        AlertUtils::error(reply.errorMsg());
        return;
    }
    const Json stock = reply["result"];
    blocks_.stockLine->setText(stock.safeString("msg"));
    isProdPreorderState_ = stock.intValueForKey("ispreOrder") == 1;
    isProdPresellState_ = stock.intValueForKey("ispreSell") == 1;
    blocks_.bar->setBuyText(KQLanguage::get(isProdPreorderState_  ? "PREORDER"
                                            : isProdPresellState_ ? "ALERT.ME"
                                                                  : "LABEL.DETAIL.TOCART"));
    if (!stock.isDict()) {
        AlertUtils::error(reply.errorMsg());
        return;
    }

    blocks_.title->priceRow()->showStock(stock);
    // A reply without shipping information leaves the methods already drawn. This comes before
    // updateBuyButton, which needs the new isCanNotShip().
    if (!stock["shipmentInfo"].isNothing()) blocks_.shipping->drawShipping(stock);
    updateBuyButton(stock);
    drawAccPackage(accessoriesOf(stock));
}

void DetailPurchase::updateBuyButton(const Json& stock) {
    const bool isOffered = stock.intValueForKey("hideBuy") != 1;
    // The order matters: the general state first, then the look of a preorder or presale, and last
    // the shipping, which overrules both. The good colour also has to follow updateBuyCartState,
    // since that sets the colour of the line itself.
    updateBuyCartState(isOffered);
    if (isOffered && isProdPreorderState_) blocks_.bar->updateBuyCartStatePreOrder();
    if (isOffered && isProdPresellState_) blocks_.bar->updateBuyCartStatePreSell();
    if (blocks_.shipping->isCanNotShip()) {
        blocks_.stockLine->setText(KQLanguage::get("WH.NOT.SHIP.LOC"));
        updateBuyCartState(false);
    } else if (isProdPreorderState_) {
        blocks_.stockLine->setColor(DetailStockLine::good);
    }
}

void DetailPurchase::updateBuyCartState(bool enabled) {
    blocks_.bar->updateBuyCartState(enabled);
    blocks_.stockLine->setColor(enabled ? DetailStockLine::plain : DetailStockLine::bad);
}

void DetailPurchase::drawAccPackage(const Json& node) {
    // Stays true once accessories have been seen, while lastAccNode_ follows the latest reply and
    // may become empty again.
    isHasAccNodeOnce_ = isHasAccNodeOnce_ || node.isDict();
    lastAccNode_ = node;
    blocks_.accessories->updateAccNode(node);
}

// A refusal means "not now", and may say in how many seconds the snap-up starts. Without an answer the countdown goes
// on, and the button asks again.
void DetailPurchase::updateRudiroInfo(const Json& reply) {
    // With a refusal and a left_time of 90, the countdown and the timer both run for 90 seconds.
    // An accepted reply gives 0, which removes the countdown and leaves no timer.
    const int secondsToStart = reply.isOK() ? 0 : reply.intValueForKey("left_time");
    isStartUnknown_ = !reply.isOK() && secondsToStart <= 0 && isUnanswered(reply);
    // Returns before the countdown and the timer are touched, so both go on. isStartUnknown_ turns
    // the button into a reload for tapRudiroRushToBuy.
    if (isStartUnknown_) {
        updateBuyCartState(true);
        blocks_.bar->setBuyText(KQLanguage::get("RELOAD"));
        return blocks_.stockLine->setText(reply.errorMsg());
    }
    blocks_.title->priceRow()->setCountdown(secondsToStart);
    // The old timer goes first, so that a reply with another start time does not leave two waits
    // behind.
    rudiroTimer_.cancel();
    if (secondsToStart > 0) rudiroTimer_ = MainQueue::after(secondsToStart, this, &DetailPurchase::onRudiroTimeReach);
    if (!reply.isOK()) {
        updateBuyCartState(false);
        return blocks_.stockLine->setText(reply.errorMsg());
    }
    // A snap-up that has started still cannot be bought where it cannot be shipped, so the text
    // and button are not switched to buying.
    if (blocks_.shipping->isCanNotShip()) return;

    updateBuyCartState(true);
    blocks_.stockLine->setText(KQLanguage::get(isLoggedIn() ? "RUSH.BUY.NOW.INFO" : "MSG.MUST.LOGIN"));
    // Set after updateBuyCartState, which has just made the line plain.
    blocks_.stockLine->setColor(isLoggedIn() ? DetailStockLine::good : DetailStockLine::bad);
    blocks_.bar->setBuyText(KQLanguage::get(isLoggedIn() ? "RUSH.TO.BUY" : "MENU.LOGIN"));
}

void DetailPurchase::tapAddCart() {
    KQAnalytics::logEvent(DetailFlow::analyPage, "Add_To_Cart");
    // Preorders and presales need a login here; a usual product goes on to the selector without
    // one.
    if ((isProdPresellState_ || isProdPreorderState_) && !isLoggedIn()) return openLogin();
    if (isProdPresellState_) return ProductHandler::showAlertMeDialog(product_);

    // A copy carries the current warehouse, accessories and ticks to the selector, while product_
    // stays as the page received it.
    Json product = product_;
    product.set("cur_warehouse", currentWarehouse_.isEmpty() ? Json() : Json(currentWarehouse_));
    product.set("accesories", lastAccNode_);
    if (const QStringList ticked = blocks_.accessories->getCheckedAttrIds(); !ticked.isEmpty())
        product.set("checkedAccAttrIds", ticked);
    const auto selector = make<QuickOptionSelectorViewController>(product["options"], product);
    PopWinHandler::popFromBottomCareStatusBar(selector, selector->dialogHeight());
    // Held weakly, so onDealEnd finds nothing once the selector is gone.
    selector_ = selector;
}

void DetailPurchase::onDealEnd() {
    if (const auto selector = selector_.ref()) selector->initPropertiesByPOA(0);
}

void DetailPurchase::tapRudiroRushToBuy() {
    // Comes before the login check, so a customer who is not logged in can reload the start too.
    if (isStartUnknown_) return initPropertiesByPOA(true, true);
    if (!isLoggedIn()) return openLogin();
    // Price and shipping on the screen may still be those of the choice before.
    if (isUpdatingPOA_ || hasStockFailed_) return initPropertiesByPOA(true, true);
    SnapUpOrder::place(*page_.ref(), product_,
                       {.warehouse = currentWarehouse_,
                        .shipping = blocks_.shipping->defShip(),
                        .options = blocks_.options ? blocks_.options->getSelectedCartFormat() : QString()});
}

void DetailPurchase::openLogin() {
    IContext::getCtx()->rootNavController->push(LoginViewController::withAutoBack());
}
