/*
 * Reminds a user who is logged in, once, of products she has put aside. checkSaveLaterFirstTime
 * asks for them from the cart, and a good answer with products slides a banner up from the lower
 * edge of the window. From there she either closes it or opens a popup with the products. The
 * banner and its products are shared through reminder, because the tap handlers are static and
 * have no object of their own to keep them in.
 */
#include "cart/saved/save_later_handler.h"

#include "analytics/kq_analytics.h"
#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/util/ex_util.h"
#include "cart/saved/save_later_popup_view_controller.h"
#include "cart/saved/saved_product_list.h"
#include "platform/core/per_app.h"
#include "platform/core/visit.h"
#include "toolkit/controls/html_label.h"
#include "toolkit/motion/animation.h"
#include "toolkit/overlays/form_sheet.h"
#include "toolkit/window/window.h"
#include "ui/base/closing.h"
#include "ui/popups/pop_win_handler.h"
#include "ui/style/decoration.h"
#include "user/kq_user.h"

namespace {

constexpr auto checkedKey = "CheckCartSaveLater";
constexpr double slideSeconds = 0.3;

// The products outlast the banner, since the popup is made after the banner has been sent away.
// The banner is held weakly: the window owns it.
struct Reminder {
    Json products;
    Weak<View> banner;
};
PerApp<Reminder> reminder;

int screenHeight() {
    return IContext::getCtx()->envs->screenHeight;
}

Ref<View> makeBanner() {
    constexpr QChar cross(0xf00d);
    const double width = Decoration::screenWidth();
    // Starts just below the screen and without a height, which is known only when the text and the
    // button are laid out.
    const auto banner = make<View>(QRectF(0, screenHeight(), width, 0));
    banner->setIdentifier("SaveLaterBanner");
    banner->setBackground(QColor::fromRgbF(0, 0, 0, 0.8f));

    const auto notice = banner->addSubview(make<HtmlLabel>(QRectF(10, 10, width - 40, 0)));
    notice->setHtml(KQLanguage::get("CART.SAVE.LATER.MOVE"));
    notice->setCss("14,white,line0,lh1.2,fit");

    const auto close = Decoration::addGlyph(*banner, {width - 40, 0, 40, 40}, cross, 14, Qt::white);
    close->setIdentifier("SaveLaterClose");
    close->setAlignment(Alignment::Center);
    close->onTap(&SaveLaterHandler::tapCloseLater);

    const auto open = banner->addLabel({0, notice->bottom() + 10, 0, 30}, "14,white,fitWidth20,center,{#ffffff:1},4",
                                       KQLanguage::get("CART.SAVE.LATER.NOW"));
    open->setCenterX(width / 2);
    open->onTap(&SaveLaterHandler::showSaveLaterWin);
    banner->setHeight(open->bottom() + 10);
    banner->rtlChilds();
    return banner;
}

void takeSavedProducts(const Json& reply) {
    if (!reply.isOK()) return;
    KQAnalytics::logEvent("Save_For_Later Popup");
    if (reply.rows().count() == 0) return;
    // Added to the window and not to the cart's view, so it does not depend on that screen staying
    // open.
    const Ref<View> banner = IContext::getCtx()->rootWindow->addSubview(makeBanner());
    *reminder = {reply.rows(), banner};
    // Moves the lower edge to that of the screen: a banner of 90 on a screen of 800 goes from 800
    // up to 710.
    animate(slideSeconds, [&] { banner->setBottom(screenHeight()); });
}

}  // namespace

void SaveLaterHandler::checkSaveLaterFirstTime(const Ref<ViewController>& cart) {
    // The login is tested first, so a guest does not get as far as the key and the check still
    // waits for her.
    if (!IContext::getCtx()->user->isLogined || !EXUtil::isFirstTimeUse(checkedKey)) return;
    // The cart is held weakly, as she may leave it before the answer comes. If it is not bare by
    // then, the key is deleted, and the next cart page that loads can ask again.
    const auto take = [cart = weak(cart)](const Json& reply) {
        // It would cover the button with which she pays.
        isBare(cart.ref()) ? takeSavedProducts(reply) : EXUtil::delKey(checkedKey);
    };
    KQCloud::get(SavedProductList::loadPath, {Visit::now(), take});
}

void SaveLaterHandler::showSaveLaterWin() {
    if (reminder->products.count() == 0) return;
    // Clears only the banner from reminder; the products are still there for the next line.
    tapCloseLater();
    const auto popup = make<SaveLaterPopupViewController>(reminder->products);
    const Ref<FormSheet> sheet = PopWinHandler::popFromBottomCareStatusBar(popup, popup->dialogHeight());
    if (!sheet) return;
    // Told when the sheet closes and not for each product, so that the cart reloads once for
    // everything she moved.
    sheet->onWillDismiss = {popup, [popup = popup.get()] {
                                if (!popup->isMovedToCart()) return;
                                KQAnalytics::logEvent("Save_For_Later Moved_Cart");
                                Notifications::post(Notify::saveLaterMoved);
                            }};
}

void SaveLaterHandler::tapCloseLater() {
    // Emptied at once, so a second tap during the slide finds no banner and does not start
    // another.
    const Ref<View> banner = std::exchange(reminder->banner, {}).ref();
    if (!banner) return;
    // The last callback holds the Ref, which keeps the banner alive until the slide is over and it
    // can be removed.
    animate(
        slideSeconds, [&] { banner->setY(screenHeight()); }, [banner] { banner->removeFromSuperview(); });
}
