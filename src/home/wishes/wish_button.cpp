/*
 * Runs the heart button: a tap asks the shop to save or remove the product, and a spinner covers
 * the heart until the outcome is known. Success is announced for the product rather than set on
 * the button, and the notification handlers here update each heart that shows it. A refusal puts
 * the tapped heart back to its former state. Guests may save only a few products before they are
 * asked to log in.
 */
#include "home/wishes/wish_button.h"

#include "analytics/kq_analytics.h"
#include "analytics/product_tracker.h"
#include "analytics/recommend_tracker.h"
#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/net/shop_change.h"
#include "home/wishes/wish_handler.h"
#include "platform/core/notifications.h"
#include "platform/core/saturated.h"
#include "platform/device/device.h"
#include "toolkit/controls/spinner.h"
#include "toolkit/screens/navigation_controller.h"
#include "ui/base/alert_utils.h"
#include "ui/base/errands.h"
#include "user/kq_user.h"
#include "user/login/login_view_controller.h"

namespace {

constexpr int mostGuestSaves = 5;
// Marks the spinner, so that the logout handler can tell whether a change is still under way.
constexpr int spinnerTag = -7;

KQUser& user() {
    return *IContext::getCtx()->user;
}

// A guest with 4 saved products may add a fifth. With 5 the answer is no, until a login lifts the
// limit.
bool maySaveMore() {
    return user().isLogined || user().saveWishCount < mostGuestSaves;
}

void offerLogin() {
    AlertUtils::confirm(KQLanguage::get("WISH.LOGIN"),
                        [] { IContext::getCtx()->rootNavController->push(LoginViewController::withAutoBack()); });
}

}  // namespace

Ref<WishButton> WishButton::insideCard() {
    return make<WishButton>(Kind::Card, QRectF(0, 20, 40, Device::current().isPad() ? 75 : 60));
}

Ref<WishButton> WishButton::insideRow(QRectF frame) {
    return make<WishButton>(Kind::Row, frame);
}

Ref<WishButton> WishButton::insideDetail(QRectF frame, const Json& product) {
    const auto button = make<WishButton>(Kind::Detail, frame, product.safeIntKeyPath("wishlistAmount"));
    button->setCss("#f4f4f4");
    return button;
}

Ref<WishButton> WishButton::afterProdDesc(QRectF frame, const Json& product) {
    return make<WishButton>(Kind::AfterProdDesc, frame, product.safeIntKeyPath("wishlistAmount"));
}

WishButton::WishButton() : WishButton(Kind::Plain, QRectF(0, 0, IContext::getCtx()->envs->prodCardWidth / 2, 33)) {}

WishButton::WishButton(Kind kind, QRectF frame, int savedCount) : View(frame), kind_(kind), savedCount_(savedCount) {
    onTap(this, &WishButton::tapWishSave);
    Notifications::observe(Notify::wishProductAdded, this, &WishButton::onNotifyWishProductAdded);
    Notifications::observe(Notify::wishProductRemoved, this, &WishButton::onNotifyWishProductRemoved);
    Notifications::observe(Notify::wishProductReset, this, &WishButton::onNotifyWishProductReset);
    Notifications::observe(Notify::userLogout, this, &WishButton::onNotifyUserLogout);
}

void WishButton::setCellProd(const Json& product) {
    prodInfo_ = product;
    // The group belonged to the former product. Whoever needs one sets it again after this call.
    groupId_.clear();
    // Goes through finishChange so that a button reused for another product doesn't stay locked by
    // an add begun for the last one.
    finishChange(WishHandler::isProdInWish(prodId()));
}

void WishButton::setIsAddedWishList(bool saved) {
    isAddedWishList_ = saved;
    drawIt();
}

void WishButton::tapWishSave() {
    if (isActioning_) return;
    const bool saves = !isAddedWishList_;
    if (kind_ == Kind::Detail) KQAnalytics::logEvent("Product_Detail", saves ? "Top_Wish_Save" : "Top_Wish_Unsave");
    // Checked before the spinner and the tracking, so a guest over the limit leaves the heart as
    // it was. Removing is never held back.
    if (saves && !maySaveMore()) return offerLogin();
    showSpinner();
    isActioning_ = saves;
    // Counts the intention to save: it is reported at the tap, whatever the shop answers.
    if (saves) reportAdding();
    sendChange(saves);
}

void WishButton::showSpinner() {
    // The children are only made transparent, which keeps the button's size and content while the
    // spinner turns.
    for (const Ref<View>& child : subviews()) child->setAlpha(0);
    const auto spinner = addSubview(make<Spinner>());
    spinner->setCenter({width() / 2, height() / 2 + (kind_ == Kind::Card ? 10 : 0)});
    spinner->setTag(spinnerTag);
    spinner->start();
}

void WishButton::reportAdding() const {
    const QString cateId = QString::number(prodInfo_["cate_id"].toInt());
    RecommendTracker::sharedInstance()->increaseCateRanksCountGCD(cateId, TrackSave);
    ProductTracker::sharedInstance()->markGCD(prodInfo_.intValueForKey("products_id"), TrackSave);
    KQAnalytics::saveWishlist(prodInfo_);
}

// The reply is about the product that was tapped: by then the button may show another one, or be gone.
void WishButton::sendChange(bool saves) {
    // Copied now, since prodInfo_ may belong to another product when the reply comes.
    const QString productId = prodId();
    // The heart is restored only if the button still exists and shows the same product, but the
    // user is told of the refusal in either case.
    const auto showFormer = [button = weak(this), productId](const Json& failure) {
        if (button && button->shows(productId)) button->finishChange(button->isAddedWishList_);
        tellRefusal(failure);
    };
    // Touches no button. It passes on the product as it was at the tap, even if this heart has
    // moved on to another.
    const auto didChange = [product = prodInfo_, saves] { WishHandler::announceChange(product, saves); };
    // When it isn't known whether the change reached the shop, the wish is looked up: if the
    // change was made it counts as done, otherwise as refused with a general HTTP error.
    const auto lookAgain = [=] {
        WishHandler::lookUp(productId, saves,
                            [=](bool isMade) { isMade ? didChange() : showFormer(KQCloud::errorHttpJson()); });
    };
    KQCloud::change(saves ? "/index.php?com=customer&t=addWishlist" : "/index.php?com=customer&t=deleteWishlist",
                    WishHandler::deviceParams().set("products_id", productId),
                    {.done = didChange, .refused = showFormer, .unknown = lookAgain});
}

void WishButton::finishChange(bool saved) {
    isActioning_ = false;
    setIsAddedWishList(saved);
}

void WishButton::onNotifyWishProductAdded(const Json& product) {
    if (!shows(product.kq_productId())) return;
    // Counted only when the heart was not yet saved: 7 becomes 8, and a second notice for the same
    // product leaves 8. This must precede finishChange, which overwrites the flag. The sum stops
    // at the limit of int.
    if (!isAddedWishList_) savedCount_ = saturatedSum(savedCount_, 1);
    finishChange(true);
}

// Whoever posts a bare id leaves the set of wished products to the buttons.
void WishButton::onNotifyWishProductRemoved(const ProductOrId& product) {
    if (!shows(product.id())) return;
    if (product.isBareId()) {
        // Uses the button's own id, as the posted one may differ in upper and lower case.
        WishHandler::removeProdId(prodId());
        WishHandler::saveWishListToCache();
    }
    // The same guard as for adding: a repeated notice doesn't count twice, and the number doesn't
    // fall below 0.
    if (isAddedWishList_ && savedCount_ > 0) --savedCount_;
    finishChange(false);
}

void WishButton::onNotifyWishProductReset(const QString& productId) {
    // Sets the heart without touching the count or the mark of an add under way.
    if (shows(productId)) setIsAddedWishList(true);
}

// Whoever logs in next may still have the page open. A change under way draws its own end.
void WishButton::onNotifyUserLogout() {
    // Cleared even while the spinner turns. If that change is then refused, the heart falls back
    // to this value and is drawn as not saved.
    isAddedWishList_ = false;
    if (!childWithTag(spinnerTag)) drawIt();
}

bool WishButton::shows(const QString& productId) const {
    // A button without a product matches nothing, so a notice with an empty id can't change it.
    return prodInfo_.isDict() && productId.compare(prodId(), Qt::CaseInsensitive) == 0;
}
