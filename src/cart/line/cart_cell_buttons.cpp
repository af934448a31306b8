/*
 * Implements the edit, wish and remove buttons of a cart line. A button holds the line it was last
 * given, and the cell hands it another when it is reused, so work that outlasts a tap keeps hold
 * of the line or product it began with. The line records which work is under way, and the base
 * class turns that into the waiting look. Hearts follow notifications, so they also change when
 * the wish was made elsewhere.
 */
#include "cart/line/cart_cell_buttons.h"

#include "app/core/crash_handler.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/net/shop_change.h"
#include "cart/cart_look.h"
#include "cart/cart_requests.h"
#include "home/wishes/wish_handler.h"
#include "product/options/quick_option_selector_view_controller.h"
#include "toolkit/overlays/alert.h"
#include "toolkit/overlays/form_sheet.h"
#include "ui/base/alert_utils.h"
#include "ui/base/closing.h"
#include "ui/base/errands.h"
#include "ui/popups/pop_win_handler.h"
#include "ui/style/decoration.h"
#include "ui/widgets/ui_util.h"
#include "user/kq_user.h"

namespace {

constexpr QChar pencil(0xf044), heart(0xf004), heartOutline(0xf08a), trashCan(0xf014);
constexpr QColor resting(0xb7, 0xb7, 0xb7);

// The cart is held weakly, as it may be closed while the selector is open. If it is not in front
// when the edit succeeds, an empty reply is posted, which makes `postEdited` ask the shop for the
// cart.
void openSelector(const Json& product, const CartRow& row, const Weak<ViewController>& cart) {
    const auto selector =
        make<QuickOptionSelectorViewController>(product["options"], product, row.productForEditing(), true);
    selector->setOnCartEditSuccess([cart](const Json& reply) {
        // Over the cart may stand an order from before the edit.
        CartRequests::postEdited(isInFront(cart.ref()) ? reply : Json());
    });
    PopWinHandler::popFromBottom(selector, selector->dialogHeight());
}

// Logs each missing value by itself, since both may be absent, and then records one error that is
// not fatal. The customer sees no message.
void reportMissingParameter(const Json& product, const QString& deviceId) {
    if (product.kq_productId().isEmpty()) CrashHandler::log("Save wish product is nil");
    if (deviceId.isEmpty()) CrashHandler::log("device is nil");
    CrashHandler::logNotFatalError("Wish", "Some parameter is nil");
}

}  // namespace

CartCellButton::CartCellButton(double x, const char* identifier, QChar glyph, CartLine::Work work)
    : View({x, 0, side, side}), work_(work) {
    setIdentifier(identifier);
    glyph_ = Decoration::addGlyph(*this, bounds(), glyph, 16, resting);
    glyph_->setAlignment(Alignment::Center);
}

// Must run before a tap, because the handlers of the buttons use `line_` without a check. It also
// runs again for the same line when its work begins or ends.
void CartCellButton::updateCellModel(const Ref<CartLine>& line) {
    line_ = line;
    CartLook::showWaiting(*this, line->isBusy(work_));
}

CartCellProdEditButton::CartCellProdEditButton(double x)
    : CartCellButton(x, "CartEdit", pencil, CartLine::Work::Editing) {
    onTap(this, &CartCellProdEditButton::tapEditProd);
}

void CartCellProdEditButton::tapEditProd() {
    CartLook::log("Product_Edit");
    UIUtil::aniTextColor(glyph_, CartLook::lit);
    // `begin` is called while the callback is being built, so the editing has begun before the
    // request goes out. The reply ends it first, ahead of the check for an error, so a refusal
    // does not leave the line waiting.
    const auto finish = [line = line_.get(), screen = Weak<ViewController>(controller()),
                         done = line_->begin(CartLine::Work::Editing)](const Json& reply) {
        done();
        if (!reply.isOK()) return (void)AlertUtils::error(reply.errorMsg());
        // By now the order may stand over the cart, with amounts that an edit would make untrue.
        if (isBare(screen.ref())) openSelector(reply.result(), line->row(), screen);
    };
    KQCloud::getProdJson(line_->product().kq_productId(), {line_, finish});
}

CartCellProdWishButton::CartCellProdWishButton(double x)
    : CartCellButton(x, "CartWish", heartOutline, CartLine::Work::Wishing) {
    onTap(this, &CartCellProdWishButton::tapWish);
    // The observers are set once and outlive the change from line to line, so each compares the
    // announced product with the line shown now. The three messages differ in what they carry: a
    // product, an id, or either of them.
    Notifications::observe(Notify::wishProductAdded, this, [this](const Json& product) {
        if (shows(product.kq_productId())) setIsAddedWishList(true);
    });
    Notifications::observe(Notify::wishProductReset, this, [this](const QString& productId) {
        if (shows(productId)) setIsAddedWishList(true);
    });
    Notifications::observe(Notify::wishProductRemoved, this, [this](const ProductOrId& product) {
        if (shows(product.id())) setIsAddedWishList(false);
    });
    Notifications::observe(Notify::userLogout, this, [this] { setIsAddedWishList(false); });
}

// The same line keeps its heart: a bare id that was announced has not reached the set of wished products.
void CartCellProdWishButton::updateCellModel(const Ref<CartLine>& line) {
    // The comparison has to come before the call of the base class, which stores the new line.
    // After it the two would always be equal, and a reused button would keep the heart of the line
    // before.
    if (line != line_) setIsAddedWishList(WishHandler::isProdInWish(line->product().kq_productId()));
    CartCellButton::updateCellModel(line);
}

void CartCellProdWishButton::setIsAddedWishList(bool saved) {
    isAddedWishList_ = saved;
    glyph_->setText(saved ? heart : heartOutline);
    glyph_->setColor(saved ? CartLook::lit : resting);
}

// The wish asked for is the opposite of what the heart shows. The heart itself is left alone here:
// the shop's consent is announced, and the observers set in the constructor then change it. The
// announcement uses copies of the product and the direction, so it stays right if the button has
// moved to another line by then.
void CartCellProdWishButton::tapWish() {
    const bool saves = !isAddedWishList_;
    CartLook::log(saves ? "Wish_Save" : "Wish_UnSave");
    const Json product = line_->product();
    const QString deviceId = IContext::getCtx()->user->deviceId;
    if (saves && (product.kq_productId().isEmpty() || deviceId.isEmpty()))
        return reportMissingParameter(product, deviceId);

    // After a lost answer another tap asks for the same, which the shop does once.
    KQCloud::change(saves ? "/index.php?com=customer&t=addWishlist" : "/index.php?com=customer&t=deleteWishlist",
                    {{"products_id", product.kq_productId()}, {"device_id", deviceId}},
                    {.done = [=] { WishHandler::announceChange(product, saves); },
                     .refused = tellRefusal,
                     .unknown = tellAnswerLost,
                     .always = line_->begin(CartLine::Work::Wishing)});
}

bool CartCellProdWishButton::shows(const QString& productId) const {
    // An announcement can arrive before the first line has been set, so `line_` may still be null
    // here.
    return line_ && line_->product().kq_productId() == productId;
}

CartCellProdDelButton::CartCellProdDelButton(double x)
    : CartCellButton(x, "CartDelete", trashCan, CartLine::Work::Removing) {
    onTap(this, &CartCellProdDelButton::tapRemoveProd);
}

// By the time of the answer the button may stand for another line.
void CartCellProdDelButton::tapRemoveProd() {
    CartLook::log("Product_Remove");
    UIUtil::aniTextColor(glyph_, CartLook::lit);
    Alert::show("", KQLanguage::getQuestion("REMOVE"), KQLanguage::get("CANCEL"), {KQLanguage::get("OK")},
                [line = line_](int choice) {
                    // Choice 1 is OK. Any other is logged as a cancel and leaves the line as it
                    // is.
                    CartLook::log(choice == 1 ? "Product_Remove_Popup_OK" : "Product_Remove_Popup_Cancel");
                    if (choice == 1) line->remove();
                });
}
