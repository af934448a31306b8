/*
 * Shows options, warehouse, quantity, price tiers and accessories in one sheet and keeps the price
 * in step with the choice. A change of option or warehouse leads to initPropertiesByPOA(), which
 * asks the shop, and takeStock() turns the newest reply into terms_, from which button, tiers and
 * quantity row are set. tapBuy() checks the state of all this and then posts the choice, sends an
 * edit of the cart line or opens the alert dialog. The views must exist before stock is first
 * asked for, as both the request and its reply write to them.
 */
#include "product/options/quick_option_selector_view_controller.h"

#include "analytics/kq_analytics.h"
#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/net/shop_change.h"
#include "app/util/text_util.h"
#include "platform/core/notifications.h"
#include "product/options/option_look.h"
#include "product/options/presell_alert_me_view_controller.h"
#include "product/options/price_matrix_view.h"
#include "product/options/quantity_row.h"
#include "product/options/quick_option_view.h"
#include "product/options/selector_head.h"
#include "product/options/unbeat_package_view.h"
#include "product/options/warehouse_view.h"
#include "toolkit/controls/stepper.h"
#include "toolkit/lists/scroll_view.h"
#include "toolkit/motion/animation.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/overlays/way_back.h"
#include "toolkit/text/label.h"
#include "ui/base/alert_utils.h"
#include "ui/base/errands.h"
#include "ui/popups/pop_win_handler.h"
#include "ui/style/decoration.h"
#include "user/kq_user.h"

namespace {

using State = PurchaseTerms::Button;

constexpr int headerHeight = 40;
// The button's 40, the gap of 10 that stackBlocks() leaves above it and 10 below.
constexpr int buttonAreaHeight = 60;
// tapBuy() lets 300 pass and refuses 301.
constexpr int mostPieces = 300;

bool isClearStock(const Json& product) {
    return product.safeIntKeyPath("clear_stock") == 1;
}

// The first three states win over an edit: a cart line whose new choice is sold out reads as sold
// out, not as an update.
const char* titleKeyOf(State state, bool isEdit) {
    switch (state) {
        case State::SoldOut: return "LABEL.QUICKOPTION.SOLDOUT";
        case State::PreOrder: return "PREORDER";
        case State::PreSell: return "ALERT.ME";
        case State::Buyable: break;
    }
    return isEdit ? "UPDATE" : "CONTINUE";
}

}  // namespace

QuickOptionSelectorViewController::QuickOptionSelectorViewController(const Json&, const Json& product,
                                                                     const Json& cartLine, bool isShopcartUpdate)
    : product_(product),
      cartLine_(cartLine),
      isShopcartUpdate_(isShopcartUpdate),
      uuid_(TextUtil::generateRandomStr()),
      currentWarehouse_(cartLine["cart_warehouse"].toText()),
      isHasAccNodeOnce_(product["accesories"].isDict()) {
    // The warehouse of the cart line comes first; the product's own is taken only where the line
    // names none.
    if (currentWarehouse_.isEmpty()) currentWarehouse_ = product["cur_warehouse"].toText();
}

void QuickOptionSelectorViewController::init() {
    KelbViewController::init();
    // Called for its effect: viewDidLoad() has to make head_ and button_ before the stock request
    // below writes to them.
    view();
    initPropertiesByPOA(0);
}

void QuickOptionSelectorViewController::viewDidLoad() {
    KQAnalytics::logEvent("Product_Options");
    view()->setBackground(Qt::white);
    drawTopNaviBar();
    // The body starts without a height. stackBlocks() gives it one when all blocks are in.
    body_ = view()->addSubview(make<ScrollView>(QRectF(0, headerHeight, ctx->envs->screenWidth, 0)));
    body_->setIdentifier("SelectorBody");
    body_->setIndicators(false);
    head_ = body_->addSubview(make<SelectorHead>(product_));
    addOptions();
    addWarehouseRow();
    addQuantity();
    if (!isShopcartUpdate_) {
        accessories_ = body_->addSubview(make<UnbeatPackageView>(product_["accesories"], true));
        accessories_->setCheckedAttrIds(product_["checkedAccAttrIds"].toTexts());
    }
    addButton();
    stackBlocks();
}

void QuickOptionSelectorViewController::drawTopNaviBar() {
    const auto header = view()->addSubview(make<View>(QRectF(0, 0, ctx->envs->screenWidth, headerHeight)));
    header->addLabel(header->bounds(), "14,black,center", KQLanguage::get("LABEL.QUICKOPTION.PRODOPTS"));
    const auto cancel = header->addSubview(make<WayBack>(QRectF(0, 0, 80, headerHeight)));
    cancel->addLabel(cancel->bounds(), {14, OptionLook::buy, "center"}, KQLanguage::get("CANCEL"))
        ->autoFontSizeFix(70, 14);
    cancel->onTap(this, &QuickOptionSelectorViewController::tapCancelAddCart);
    header->rtlChilds();
    header->addLine(headerHeight);
}

void QuickOptionSelectorViewController::tapCancelAddCart() {
    close();
}

// Needs the body that viewDidLoad() makes. A body of 300 gives 40 + 300 + 60 = 400.
int QuickOptionSelectorViewController::dialogHeight() const {
    return headerHeight + int(body_->height()) + buttonAreaHeight;
}

void QuickOptionSelectorViewController::addOptions() {
    // options_ then stays null, and stockCode() falls back to the product's SKU.
    if (product_["options"].count() == 0) return;
    options_ = body_->addSubview(make<QuickOptionView>(product_["options"], product_, cartLine_, false, uuid_, false));
    // The view has made its first choice in its constructor, before anyone observes it, so the
    // picture is fetched here instead of by notification.
    if (!options_->getDefPoaImage().isEmpty()) head_->changeProductTopImage(options_->getDefPoaImage());
    // The random uuid in the names keeps a tap in one selector from changing another that is open
    // at the same time.
    Notifications::observe(Notify::productPoaChanged + uuid_, this,
                           &QuickOptionSelectorViewController::onNotifyPOAChanged);
    Notifications::observe(Notify::productSwipeImgChange + uuid_, head_.get(), &SelectorHead::changeProductTopImage);
}

void QuickOptionSelectorViewController::onNotifyPOAChanged() {
    initPropertiesByPOA(0);
}

void QuickOptionSelectorViewController::addWarehouseRow() {
    const Json warehouses = product_["warehouse"].toList();
    // With "CN" or no warehouse at all, a single entry gets no row, as there is nothing to choose.
    // With any other current warehouse one entry is enough.
    const bool isUsual = currentWarehouse_.isEmpty() || currentWarehouse_ == "CN";
    if (warehouses.count() < (isUsual ? 2 : 1)) return;

    const auto row = body_->addSubview(make<View>(QRectF(0, 0, body_->width(), 0)));
    row->addLabel({10, 15, 64, 20}, {14, OptionLook::caption}, KQLanguage::get("SHIP.FROM") + ':')->autoFontSize();
    const auto chooser = row->addSubview(make<WarehouseView>(QRectF(80, 10, row->width() - 80, 0)));
    chooser->setWarehouses(warehouses);
    chooser->setCurrentUse(currentWarehouse_);
    // The chooser takes its height first, because the row is sized from it and the line is then
    // placed at the foot of the row.
    chooser->resizeHightToFitSubviews();
    chooser->onChange = {this, &QuickOptionSelectorViewController::onUpdateWarehouse};
    chooser->rtlChilds();
    row->rtlChilds();
    row->resizeHightToFitSubviews(10);
    row->addLine(row->height() - Decoration::hairline());
}

void QuickOptionSelectorViewController::onUpdateWarehouse(const QString& code) {
    currentWarehouse_ = code;
    initPropertiesByPOA(1);
}

void QuickOptionSelectorViewController::addQuantity() {
    // Without a cart line the quantity reads as 0 and is raised to 1.
    const int quantity = std::max(1, cartLine_.safeIntKeyPath("quantity"));
    quantityRow_ =
        body_->addSubview(make<QuantityRow>(quantity, isClearStock(product_) ? 1 : PurchaseTerms::unlimited));
    quantityRow_->onTiersLink = {this, &QuickOptionSelectorViewController::tapExpandPriceMatrix};
    // Each step may reach another price tier, so the price in the head is set anew with every
    // value.
    quantityRow_->stepper()->onValue.add(this, [this](double count) { hightLightPriceByCount(int(count)); });
    tiers_ = body_->addSubview(make<PriceMatrixView>(quantityRow_->stepper()));
}

void QuickOptionSelectorViewController::addButton() {
    button_ = view()->addLabel({10, 0, body_->width() - 20, 40}, "14,white,center,2");
    button_->setIdentifier("SelectorButton");
    button_->onTap(this, &QuickOptionSelectorViewController::tapBuy);
    showButton(State::Buyable);
}

void QuickOptionSelectorViewController::stackBlocks() {
    body_->reorderScrollerSubviews();
    // The body grows with its content up to the screen height less 144. On a screen of 667 that is
    // 523: content of 400 is shown whole, content of 600 scrolls.
    body_->setHeight(std::min<double>(body_->contentSize().height(), ctx->envs->screenHeight - 144));
    // When blocks have shrunk, the old offset may lie past the new end and would leave a blank
    // stretch. The new height must be set before this is tested.
    if (body_->contentOffset().y() > body_->maxOffset().y()) body_->setContentOffset(body_->maxOffset());
    button_->setY(body_->bottom() + 10);
}

void QuickOptionSelectorViewController::resetAllHeights(bool scrollsToBottom) {
    const Ref<FormSheet> sheet = FormSheet::of(this);
    // Until the selector stands in a sheet there is nothing to resize, and the opener reads
    // dialogHeight() itself.
    if (!sheet) return stackBlocks();
    const auto resize = [&] {
        stackBlocks();
        // The lower edge stays where the opener put it.
        sheet->setTopInset(sheet->topInset().value_or(ctx->envs->screenHeightNoStatusBar - sheet->size().height()) +
                           sheet->size().height() - dialogHeight());
        // The size is set last because the inset above is reckoned from the old one. With an inset
        // of 200, a height of 400 and a new height of 450, the inset becomes 150 and the lower
        // edge stays at 600.
        sheet->setSize(QSizeF(ctx->envs->screenWidth, dialogHeight()));
    };
    animate(0.3, resize, {this, [=, this] {
                              if (scrollsToBottom) body_->scrollTo(body_->maxOffset(), true);
                          }});
}

QString QuickOptionSelectorViewController::stockCode() const {
    // With options there is no fallback to the SKU: a combination without a code gives an empty
    // text, which counts as nothing to sell.
    return options_ ? options_->getSelectedPOAS() : product_.kq_productSku();
}

void QuickOptionSelectorViewController::initPropertiesByPOA(int selectWarehouse) {
    // Counted up even when no request follows, so that a late reply for an earlier choice cannot
    // overwrite the sold-out state set below.
    const int request = ++newestStockRequest_;
    isPriceKnown_ = false;
    isUpdatingPOA_ = !stockCode().isEmpty();
    if (!isUpdatingPOA_) {
        head_->showStock({});
        return showButton(State::SoldOut);
    }
    head_->showChecking();
    // A new warehouse sends 1 and a new option 0, but once the product has shown accessories every
    // request sends 1.
    const Json params{{"selectWarehouse", isHasAccNodeOnce_ ? 1 : selectWarehouse},
                      {"poa", stockCode()},
                      {"pid", product_.kq_productId()},
                      {"warehouse", currentWarehouse_}};
    httpGet("/index.php?com=ajax&t=getStock", params, [this, request](const Json& reply) {
        if (request == newestStockRequest_) takeStock(reply);
    });
}

void QuickOptionSelectorViewController::takeStock(const Json& reply) {
    isUpdatingPOA_ = false;
    const Json stock = reply.result();
    head_->showStock(stock["msg"].toText(), stock.safeIntKeyPath("ispreOrder") == 1);
    // isPriceKnown_ stays false here, so the next tap on the button asks again instead of buying
    // on the terms of an earlier choice.
    if (!reply.isOK() || !stock.isDict()) {
        AlertUtils::error(reply.errorMsg());
        return;
    }
    isPriceKnown_ = true;
    // What is sold out sets the stepper to 0. Of the next choice she wants as many as before.
    if (const int quantity = quantityRow_->quantity(); quantity > 0) wantedQuantity_ = quantity;
    // With 3 on the stepper, a sold-out choice leaves 0 there but 3 in wantedQuantity_, and the
    // next choice is reckoned for 3 again.
    terms_ = PurchaseTerms::of(stock, isClearStock(product_), ctx->user->isLogined, wantedQuantity_);
    showButton(terms_.button);
    head_->takePrices(stock);
    // The tiers have to be updated before the lines below ask them whether this choice has tier
    // prices. A VIP price goes before the tiers, which are closed for it.
    tiers_->updatePriceMatrix(stock["wsPrice"]);
    if (!tiers_->isHasMatrixPrice() || terms_.vip) tiers_->close();
    quantityRow_->show(terms_, tiers_->isHasMatrixPrice());
    hightLightPriceByCount(terms_.quantity);
    if (accessories_) drawAccPackage(stock["accesories"]);
    // Comes last, since the blocks above may have changed their heights.
    resetAllHeights();
}

void QuickOptionSelectorViewController::drawAccPackage(const Json& node) {
    // Stays set once accessories have come, even if a later reply brings none.
    isHasAccNodeOnce_ |= node.isDict();
    accessories_->updateAccNode(node);
}

// The VIP price is the same for every count, while a tier price depends on it. With neither, the
// head keeps what takePrices() gave it.
void QuickOptionSelectorViewController::hightLightPriceByCount(int count) {
    tiers_->hightLightPriceByCount(count);
    if (terms_.vip)
        head_->showPrice(terms_.vip->price, true);
    else if (tiers_->isHasMatrixPrice())
        head_->showPrice(tiers_->getMatrixPrice(count), false);
}

// The state is kept in terms_ as well as drawn, because tapBuy() decides by terms_.button. Where
// no request is made, this is the only part of the terms that changes.
void QuickOptionSelectorViewController::showButton(State state) {
    terms_.button = state;
    button_->setBackground(state == State::SoldOut ? QColor(0xdd, 0xdd, 0xdd) : OptionLook::buy);
    button_->setText(KQLanguage::get(titleKeyOf(state, isShopcartUpdate_)));
}

void QuickOptionSelectorViewController::tapExpandPriceMatrix() {
    KQAnalytics::logEvent("Product_Options", "Expand_Price_Matrix");
    // While accessories are shown the tiers open at once, and only the change of the sheet's
    // height is animated.
    if (accessories_ && accessories_->height() > 0)
        tiers_->expand();
    else
        animate(0.3, [this] { tiers_->expand(); });
    // Follows expand(), because the new heights are read from the blocks. Afterwards the body
    // scrolls to its end.
    resetAllHeights(true);
}

void QuickOptionSelectorViewController::tapBuy() {
    // Without a code no price can ever become known. If this were not tested first, each tap would
    // ask again and the message about missing stock would never be reached.
    const bool isOffered = !stockCode().isEmpty();
    // After a failed stock request the customer sees the true price first, and agrees to it with another tap.
    if (isOffered && !isPriceKnown_ && !isUpdatingPOA_) return initPropertiesByPOA(1);
    if (isOffered && terms_.button == State::SoldOut) return;
    const int quantity = quantityRow_->quantity();
    // The order decides which answer the customer gets. A presale needs neither stock nor
    // quantity, so it comes first. The running request is tested before the VIP terms, because
    // until its reply terms_ still belongs to the previous choice.
    if (terms_.isPresale)
        showAlertMeDialog();
    else if (!isOffered)
        AlertUtils::showMessage(KQLanguage::get("MSG.NO.STOCKS"), 2);
    else if (quantity < 1)
        AlertUtils::showMessage(KQLanguage::get("MSG.QTY.INVIDATE"), 2);
    else if (quantity > mostPieces)
        AlertUtils::alert(KQLanguage::get("ITEM.300.LIMIT"));
    else if (isUpdatingPOA_)
        head_->flashStockLine();
    else if (const auto objection = terms_.vipObjection(quantity, isShopcartUpdate_))
        AlertUtils::showMessage(*objection, 5);
    else
        isShopcartUpdate_ ? submitEdit() : addToCart();
}

void QuickOptionSelectorViewController::addToCart() {
    Json item{{"pid", product_["products_id"]},
              {"warehouse", currentWarehouse_},
              {"qty", quantityRow_->quantity()},
              {"sku", product_["products_model"]},
              {"image_url", head_->imageUrl()},
              {"prodInfo", product_},
              {"poaDesc", options_ ? options_->getSelectedStringFormat() : QString()},
              {"isShopcart", cartLine_.isDict()}};
    // Left out altogether for a product without options, whereas "poaDesc" is then sent as an
    // empty text.
    if (options_) item.set("opt_value", options_->getSelectedCartFormat());
    // accessories_ can be used unchecked here: it is null only in an edit, and tapBuy() sends
    // edits to submitEdit().
    if (const QStringList ids = accessories_->getCheckedAttrIds(); !ids.isEmpty())
        item.set("accessories", ids).set("accProdImgs", accessories_->getCheckedAttrImgs().join(','));
    Notifications::post(Notify::quickAddCart, item);
    close();
}

void QuickOptionSelectorViewController::submitEdit() {
    Json form{{"cart_id", cartLine_["cart_id"].toText()},
              {"products_id", product_.kq_productId()},
              {"warehouse", currentWarehouse_},
              {"quantity", quantityRow_->quantity()},
              {"selectWarehouse", "1"}};
    // "1-107|2-203" becomes attrs_id[1] = 107 and attrs_id[2] = 203. Without options the split
    // gives one empty part, which has no two ids and adds nothing.
    for (const QString& pair : (options_ ? options_->getSelectedCartFormat() : QString()).split('|'))
        if (const QStringList ids = pair.split('-'); ids.size() == 2) form.set("attrs_id[" + ids[0] + ']', ids[1]);
    if (isPlaceOrderUpdate_) form.set("is_cart", "1");

    const Ref<ProgressOverlay> overlay = showHUD();
    // She may close the sheet meanwhile, or a link take it away, but the line below it has changed all the same.
    const auto leave = [sheet = weak(this)] {
        if (sheet && !sheet->isGone()) sheet->close();
    };
    // What she has changed since, the shop may have answered before.
    const auto takeEdit = [leave, tell = onCartEditSuccess_, changesBefore = changeCount()](const Json& reply) {
        // The edit itself accounts for the one. From 5 before, a count of 6 means that nothing
        // else has changed and the reply can be passed on; at 7 the callback gets an empty Json.
        tell(changeCount() == changesBefore + 1 ? reply : Json());
        leave();
    };
    // The line may be another by now.
    const auto showLine = [leave, tell = onCartEditSuccess_] {
        tellAnswerLost();
        tell({});
        leave();
    };
    // Held weakly, since the overlay may go before the reply comes.
    const auto endWaiting = [overlay = Weak<ProgressOverlay>(overlay)] {
        if (overlay) overlay->hide();
    };
    // A refusal only shows its message: the sheet stays open with the choice as it was, and the
    // callback is not called. The other two outcomes call it and close the sheet.
    KQCloud::change("/index.php?com=shopcart&t=submitEditCartAttr", form,
                    {.done = takeEdit,
                     .refused = [](const Json& refusal) { AlertUtils::showMessage(refusal.errorMsg(), 5); },
                     .unknown = showLine,
                     .always = endWaiting,
                     .onceFor = form.safeString("cart_id")});
}

void QuickOptionSelectorViewController::showAlertMeDialog() {
    // The product is copied into the completion, which must not depend on this controller once the
    // sheet is closed.
    close([product = product_] {
        PresellAlertMeViewController::open(product, Decoration::screenWidth(), FormSheet::Entrance::FromBottom);
    });
}

void QuickOptionSelectorViewController::close(Callback<> completion) {
    FormSheet::closeSheetOf(this, true, completion);
}
