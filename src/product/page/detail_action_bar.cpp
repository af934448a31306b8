/*
 * Builds a bar with the wish button in its left half and the share buttons in its right, and
 * carries out the share that was tapped. A tap goes through tapShareInline(), which plays the
 * click effect, and 0.1 seconds later reaches share(). There the channel is logged and its
 * conditions are checked before the ShareHandler takes over. That handler is made at the first
 * share and used again for later ones.
 */
#include "product/page/detail_action_bar.h"

#include "analytics/kq_analytics.h"
#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/util/app_utils.h"
#include "home/wishes/wish_button.h"
#include "platform/queues/main_queue.h"
#include "product/page/detail_flow.h"
#include "routing/share/share_handler.h"
#include "toolkit/overlays/mail_composer.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/touch/gestures.h"
#include "ui/base/alert_utils.h"
#include "ui/style/decoration.h"
#include "ui/widgets/ui_util.h"
#include "user/kq_user.h"
#include "user/login/login_view_controller.h"

DetailActionBar::DetailActionBar(const Json& product, double y, bool isPredraw)
    : View(QRectF(0, y, Decoration::screenWidth(), DetailFlow::rowHeight)), product_(product) {
    // A predrawn bar is only to be looked at: it takes no touches, and its wish button gets no
    // identifier.
    setUserInteraction(!isPredraw);
    // Cut to a whole number, and the right half takes the rest: a width of 375 gives 187 and 188.
    const double half = std::trunc(width() / 2);
    const auto heart = addSubview(WishButton::insideDetail({0, 0, half, height()}, product));
    heart->setCellProd(product);
    if (!isPredraw) heart->setIdentifier("ProdWishBtn");

    const auto box = addSubview(make<View>(QRectF(half, 0, width() - half, height())));
    box->setCss("#f4f4f4");
    addShareButton(*box, Channel::WhatsApp, "swhatsapp");
    addShareButton(*box, Channel::Facebook, "sfacebook");
    // Where no mail can be sent the button is left out, and the system one moves up into its
    // place.
    if (MailComposer::canSend()) addShareButton(*box, Channel::Mail, "semail");
    addShareButton(*box, Channel::System, "ssys");
    // Mirrors the buttons inside the box; the call on the bar itself further down mirrors the two
    // halves.
    box->rtlChilds();

    addSubview(make<View>(QRectF(half, 5, 1, 35)))->setCss("#dedde2");
    rtlChilds();
    addLineUpDown();
}

void DetailActionBar::addShareButton(View& box, Channel channel, const QString& shareKey) {
    const double side = IContext::getCtx()->envs->isIPhoneBig ? 40 : 38;
    // The place follows from the number of buttons already in the box, so the order of calls is
    // the order on screen, and any other child added before would shift them. With a side of 38
    // the third button starts at 5 + 38 * 2 = 81.
    const auto button = box.addSubview(make<View>(QRectF(5 + side * box.subviews().size(), 0, side, height())));
    button->setIdentifier(shareKey);
    button->addIcon(shareKey, 30, 6);
    button->onTap(this, [this, channel](Recognizer& tap) { tapShareInline(channel, tap.view()); });
}

void DetailActionBar::tapShareInline(Channel channel, const Ref<View>& button) {
    UIUtil::aniClickDown(button);
    MainQueue::after(0.1, this, [this, channel, button] { share(channel, button); });
}

void DetailActionBar::share(Channel channel, const Ref<View>& button) {
    const Ref<ViewController> page = controller();
    // The bar may have left its page during the delay; then nothing is logged or shared.
    if (!page || !page->navigationController()) return;
    if (!shareHandler_) shareHandler_ = make<ShareHandler>(product_);
    switch (channel) {
        case Channel::Facebook:
            KQAnalytics::logEvent(DetailFlow::analyPage, "Share_Facebook");
            // The app is looked for before the login, so nobody is asked to log in for a share
            // that cannot go ahead. If she is not logged in, the tap opens the login page and
            // shares nothing yet.
            if (!AppUtils::isFacebookInstalled())
                AlertUtils::error(KQLanguage::get("ERRMSG.SHARE.NOFACEBOOK"));
            else if (IContext::getCtx()->user->isLogined)
                shareHandler_->shareToFacebook(page);
            else
                page->navigationController()->push(LoginViewController::withAutoBack());
            break;
        case Channel::WhatsApp:
            KQAnalytics::logEvent(DetailFlow::analyPage, "Share_Whatsapp");
            if (AppUtils::isWhatsAppInstalled())
                shareHandler_->shareToWhatsApp();
            else
                AlertUtils::error(KQLanguage::get("ERRMSG.SHARE.NOWHAT"));
            break;
        case Channel::Mail:
            KQAnalytics::logEvent(DetailFlow::analyPage, "Share_Mail");
            shareHandler_->shareByEmail();
            break;
        case Channel::System:
            KQAnalytics::logEvent(DetailFlow::analyPage, "Share_SysMethod");
            shareHandler_->shareBySys(sharedImage(), button);
            break;
    }
}
