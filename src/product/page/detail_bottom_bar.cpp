/*
 * Builds the bar that stays at the bottom of the product page and keeps its buy button and cart
 * count up to date. The constructor adds the parts, subscribes to changes of the cart and slides
 * the bar into view. Afterwards the page drives the button through the update methods and learns
 * of taps through onBuy, while the count is read anew from the user at each notification. Taps on
 * the menu and the cart are logged before they lead elsewhere.
 */
#include "product/page/detail_bottom_bar.h"

#include "analytics/kq_analytics.h"
#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "platform/device/device.h"
#include "product/page/cart_flight.h"
#include "product/page/detail_flow.h"
#include "routing/route_handler.h"
#include "search/search_handler.h"
#include "toolkit/motion/animation.h"
#include "toolkit/overlays/popup_menu.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/text/label.h"
#include "ui/style/decoration.h"
#include "ui/style/shrunk_to_fit.h"
#include "user/kq_user.h"

namespace {

constexpr QColor buyOrange{0xfd, 0x52, 0x00};

void report(const char* label) {
    KQAnalytics::logEvent(DetailFlow::analyPage, label);
}

void tapGoCart() {
    report("Bottom_Cart");
    RouteHandler::goShopcart();
}

void tapBottomHome() {
    report("Back_Home");
    IContext::getCtx()->rootNavController->popToRoot(true);
}

void tapBottomSearch() {
    report("Search");
    IContext::getCtx()->searchHandler->show();
}

void tapBottomMe() {
    report("My_Account");
    RouteHandler::loginThenGo("MyAccountViewController");
}

void tapBottomWishlist() {
    report("Wishlist");
    RouteHandler::openWishListRight();
}

}  // namespace

// The frame starts right below the screen, and the spring at the end lifts it by its own height:
// on a screen 667 high, from 667 to 617.
DetailBottomBar::DetailBottomBar(const QString& productUrl, const QString& buyText)
    : View(QRectF(0, IContext::getCtx()->envs->screenHeight, Decoration::screenWidth(), barHeight)),
      productUrl_(productUrl) {
    setBackground(QColor::fromRgbF(1, 1, 1, 0.9f));
    addLineUp();
    addMenuButtons();
    addBuyButton();
    // Needs the label that addBuyButton has just made.
    setBuyText(buyText);
    addCart();
    rtlChilds();
    // Subscribed last, when the count's label exists for updateCartNum to write to.
    Notifications::observe(Notify::cartNumChanged, this, &DetailBottomBar::updateCartNum);
    spring(this, "POPAnimation", Animated::Frame, frame().translated(0, -barHeight));
}

// A phone gets one glyph that opens a popup menu; a tablet has room for the targets side by side.
// The two sets differ: the account is only in the tablet's, the live chat only in the phone's.
void DetailBottomBar::addMenuButtons() {
    if (!Device::current().isPad()) {
        addGlyphButton(50, QChar(0xf0c9), {this, &DetailBottomBar::tapBottomOption})
            ->setIdentifier("DetailBottomOption");
        return;
    }
    addGlyphButton(50, QChar(0xf015), &tapBottomHome);
    addGlyphButton(100, QChar(0xf002), &tapBottomSearch);
    addGlyphButton(150, QChar(0xf007), &tapBottomMe);
    addGlyphButton(200, QChar(0xf0db), &tapBottomWishlist);
}

Ref<View> DetailBottomBar::addGlyphButton(double x, QChar glyph, const Action& action) {
    const auto button = addSubview(make<View>(QRectF(x, 0, 50, barHeight)));
    Decoration::addGlyph(*button, {-1, 7, 36, 36}, glyph, 14, Qt::black)->setAlignment(Alignment::Center);
    // Mirrors the glyph inside its button; the constructor's own call deals with the buttons
    // inside the bar.
    button->rtlChilds();
    button->onTap(action);
    return button;
}

void DetailBottomBar::addBuyButton() {
    const int buttonWidth = IContext::getCtx()->envs->isIPhoneBig ? 170 : 140;
    // Five points right of the middle. The integer division keeps the edge on a whole point: with
    // a width of 375 and a button of 140, 235 / 2 gives 117, so x is 122.
    btnAddToCart_ = addSubview(make<View>(QRectF((int(width()) - buttonWidth) / 2 + 5, 0, buttonWidth, barHeight)));
    btnAddToCart_->setIdentifier("DetailAddToCart");
    // The lambda reads onBuy at the moment of the tap, so the owner may set it after construction.
    btnAddToCart_->onTap(this, [this] { onBuy(); });
    btnAddToCartLabel_ = btnAddToCart_->addLabel(QRectF(0, 7, buttonWidth, 36), {16, "white", buyOrange, "center", 2});
    btnAddToCartLabel_->setIdentifier("DetailAddToCartLabel");
}

void DetailBottomBar::addCart() {
    const auto cart = addSubview(make<View>(QRectF(width() - 70, 0, 70, barHeight)));
    cart->setIdentifier("DetailGoCart");
    cart->onTap(&tapGoCart);
    cartIcon_ = cart->addIcon("ic_cart2", {26, 10, 35, 35});
    lbCartNumber_ = cart->addLabel({40, 4, 20, 12}, "b9,white,6,center,hide");
    lbCartNumber_->setIdentifier("DetailCartNumber");
    lbCartNumber_->setBackground(QColor(0xfc, 0x67, 0x00, 0xcc));
    cart->rtlChilds();
    updateCartNum();
}

// The text is set before the font, which is fitted to it. Fitting starts from bold 9 each time, so
// the digits regain their size when a long number becomes short. At zero the label is made
// transparent, not removed, and can return with the next notification.
void DetailBottomBar::updateCartNum() {
    const int count = IContext::getCtx()->user->shopcartNum;
    lbCartNumber_->setText(QString::number(count));
    lbCartNumber_->setFont(shrunkToFit(Font::bold(9), lbCartNumber_->text(), lbCartNumber_->width()));
    lbCartNumber_->setAlpha(count > 0 ? 1 : 0);
}

void DetailBottomBar::setBuyText(const QString& text) {
    btnAddToCartLabel_->setText(text);
    // Fitted from size 16 anew for each text. The 12 points held back leave 6 on either side of
    // the centred words.
    btnAddToCartLabel_->setFont(shrunkToFit(Font(16), text, btnAddToCartLabel_->width() - 12));
}

// Repaints the button but leaves its text alone. After a pre-order or pre-sale state the caller
// has to restore the words with setBuyText.
void DetailBottomBar::updateBuyCartState(bool enabled) {
    btnAddToCart_->setUserInteraction(enabled);
    btnAddToCartLabel_->setBackground(enabled ? buyOrange : QColor(0xdd, 0xdd, 0xdd));
}

void DetailBottomBar::updateBuyCartStatePreOrder() {
    updateBuyCartState(true);
    setBuyText(KQLanguage::get("PREORDER"));
}

void DetailBottomBar::updateBuyCartStatePreSell() {
    updateBuyCartState(true);
    // Must follow updateBuyCartState, which would paint it orange again.
    btnAddToCartLabel_->setBackground(QColor(0x3b, 0xc6, 0xa5));
    setBuyText(KQLanguage::get("ALERT.ME"));
}

// The flight gets updateCartNum as a callback, so that it can refresh the count itself.
void DetailBottomBar::aniGoodToCart(const QString& imageUrl, const QString& accProdImgs) {
    CartFlight{superview(), cartIcon_, lbCartNumber_, {this, &DetailBottomBar::updateCartNum}}.start(imageUrl,
                                                                                                     accProdImgs);
}

void DetailBottomBar::tapBottomOption() {
    report("Bottom_Option");
    const QString chat = KQLanguage::get(IContext::getCtx()->envs->isIPhoneBig ? "LIVE.CHAT" : "CHAT");
    PopupMenu::show({{KQLanguage::get("MENU.HOME"), &tapBottomHome},
                     {KQLanguage::get("SEARCH"), &tapBottomSearch},
                     {KQLanguage::get("PAGE.TITLE.RIGHT.WISH"), &tapBottomWishlist},
                     {chat, {this, &DetailBottomBar::tapBottomLiveChat}}},
                    {isRTL() ? width() - 93 : 43, y(), 50, barHeight}, superview());
}

void DetailBottomBar::tapBottomLiveChat() {
    report("Live_Chat");
    RouteHandler::openLiveChatView(productUrl_);
}
