/*
 * Draws the description block of the product page and swaps its summary for the full description
 * and back. Both are children of this view; one of them has a height at a time, and the block
 * takes that height. The mode chosen in the sheet decides whether a tap opens the text in place or
 * as a web page. Changes of height after construction go on to the page through resetAllHeights_,
 * until clearVars() drops it.
 */
#include "product/description/detail_prod_description_view.h"

#include <QUrl>

#include "analytics/kq_analytics.h"
#include "app/core/app_envs.h"
#include "app/core/app_state.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/util/app_utils.h"
#include "app/util/ex_util.h"
#include "app/util/text_util.h"
#include "platform/device/device.h"
#include "product/description/full_description_view.h"
#include "product/description/prod_desc_web_view_controller.h"
#include "product/page/detail_links.h"
#include "routing/share/share_handler.h"
#include "routing/web/tt_html.h"
#include "routing/web/web_view_controller.h"
#include "toolkit/controls/html_label.h"
#include "toolkit/overlays/action_sheet.h"
#include "toolkit/screens/navigation_controller.h"
#include "ui/base/alert_utils.h"
#include "ui/labels/kelb_hover_label.h"
#include "ui/style/decoration.h"
#include "user/kq_user.h"
#include "user/language/language_handler.h"
#include "user/login/login_view_controller.h"

namespace {

// As they are stored.
enum OpenMode { OnTap = 0, AsWebPage = 1, AtOnce = 2 };

constexpr int pointsForSharing = 20;

// Gives a reference into the shared state, so assigning to it changes the mode for the other users
// of that state too.
int& openMode() {
    return IContext::getCtx()->state->detailPageDescOpenMode;
}

void push(const Ref<ViewController>& screen) {
    IContext::getCtx()->rootNavController->push(screen);
}

void logTap(const char* what) {
    KQAnalytics::logEvent("Product_Detail", what);
}

Font bodyFont() {
    return Font(Device::current().isPad() ? 16 : 14);
}

}  // namespace

DetailProdDescriptionView::DetailProdDescriptionView(const Json& product, const Weak<KelbViewController>& controller,
                                                     const Callback<>& resetAllHeights)
    : View(QRectF(0, 0, Decoration::screenWidth(), 0)), json_(product), controller_(controller) {
    setIdentifier("ProdDescription");
    // Without a summary the height stays 0, both containers stay null and the callback is not
    // kept.
    if (TextUtil::isEmpty(json_.safeString("description"))) return;
    drawIt();
    if (openMode() == AtOnce) expand();
    // Kept only now, so that opening at once, just above, does not call the owner while this view
    // is still being constructed.
    resetAllHeights_ = resetAllHeights;
}

void DetailProdDescriptionView::drawIt() {
    setBackground(Qt::white);
    const auto summary = descShortContainer_ =
        addSubview(make<View>(QRectF(0, addGrayBandNoTopLine(0)->bottom(), width(), 0)));

    const QString title = KQLanguage::get("LABEL.DETAIL.DESCRIPTION");
    // The width follows the words, plus 30, so a tap on the rest of the row does not open the
    // sheet.
    lbDescriptionTitle_ = summary->addLabel({10, 0, TTHtml::getTextWidth(title) + 30, 33}, "14,black", title);
    lbDescriptionTitle_->onTap(this, &DetailProdDescriptionView::tapDetailOpenMode);
    lbDescriptionTitle_->rtlToParent();

    const auto text =
        summary->addSubview(make<KelbHoverLabel>(QRectF(10, lbDescriptionTitle_->bottom(), width() - 20, 0)));
    text->setFont(bodyFont());
    text->setColor({0x7b, 0x7f, 0x82});
    text->setLines(0);
    text->setText(json_.safeString("description"));
    // The height is known only once font, lines and text are set, and the label below takes its
    // place from it.
    text->fitSizeHeight();
    text->onTap(this, &DetailProdDescriptionView::tapDescriptionFull);

    const auto more = summary->addLabel({width() - 150, text->bottom() + 5, 140, 20}, "12,#accent,right",
                                        KQLanguage::get("LABEL.DETAIL.READMORE"));
    more->onTap(this, &DetailProdDescriptionView::tapDescriptionFull);
    more->rtlToParent();
    // The label is 140 wide, so the side its text keeps to has to change along with its place.
    if (isRTL()) more->setAlignment(Alignment::Left);

    summary->addSubview(makeShareBox())->setY(more->bottom() + 5);
    // The container was made 0 high and gets its height here, after its last child; the block then
    // ends where it ends.
    summary->resizeHightToFitSubviews();
    setHeight(summary->bottom());
}

// Makes a new box at each call, since the summary and the full description each hold one.
Ref<View> DetailProdDescriptionView::makeShareBox() {
    const auto box = make<View>(QRectF(0, 0, width(), 0));
    box->setIdentifier("ProdFacebookShare");
    box->setCss("#fafafa");

    const auto icon = box->addIcon("fbshare", {10, 10, 81, 29});
    icon->setIdentifier("ProdFacebookShareIcon");
    icon->onTap(this, &DetailProdDescriptionView::tapShareFacebook);

    // The icon ends at 91, so on a screen 320 wide the text starts at 101, is 209 wide and leaves
    // 10 free at the edge.
    const auto offer = box->addSubview(make<HtmlLabel>(QRectF(icon->right() + 10, 7, width() - icon->right() - 20, 0)));
    offer->setFont(bodyFont());
    offer->setColor({0xbb, 0xbb, 0xbb});
    offer->setLineHeight(1.1);
    offer->setLines(0);
    offer->setLinkStyle({.color = QColor(0x3b, 0x59, 0x99), .underline = true});
    offer->setHtml(format(KQLanguage::get("SHARE.FB.POINTS"), pointsForSharing));
    // A text lower than the icon's 29 is centred beside it; a higher one keeps its top at 7.
    if (offer->MDAutoHeight() < icon->height()) offer->setCenterY(icon->centerY());
    offer->setUserInteraction(true);
    offer->onLink = {this, [this](Label&, const QString& target) { openLink(target); }};

    box->resizeHightToFitSubviews(10);
    box->rtlChilds();
    return box;
}

bool DetailProdDescriptionView::expand() {
    if (!descFullSpContainer_) {
        // Leaves before anything has changed, so the summary stays and the caller can turn to the
        // web page.
        if (TextUtil::isEmpty(json_.safeString("desc"))) return false;
        drawFullDesc();
    }
    // Has to be set before updateDescriptionHeight(), which does nothing while the full text
    // counts as closed.
    isFullDescShowing_ = true;
    descShortContainer_->setHeight(0);
    // The full view clips its children and needs only a height of 0 to vanish; this container is
    // made transparent as well.
    descShortContainer_->setAlpha(0);
    updateDescriptionHeight();
    return true;
}

// Runs once: closing only folds the view to 0, and opening again finds its pieces still there.
void DetailProdDescriptionView::drawFullDesc() {
    descFullSpContainer_ = addSubview(make<FullDescriptionView>(json_, makeShareBox()));
    descFullSpContainer_->onClose = {this, &DetailProdDescriptionView::tapDescriptionFullClose};
    descFullSpContainer_->onResize = {this, &DetailProdDescriptionView::updateDescriptionHeight};
    descFullSpContainer_->onLink = {this, &DetailProdDescriptionView::openLink};
}

void DetailProdDescriptionView::updateDescriptionHeight() {
    // A picture or table may learn its height after the customer has closed the text; without this
    // the closed view would open up again.
    if (!isFullDescShowing_) return;
    descFullSpContainer_->arrange();
    // The order matters: arrange() settles the full view's height, this block takes it, and the
    // page is told last.
    setHeight(descFullSpContainer_->bottom());
    resetAllHeights_();
}

void DetailProdDescriptionView::tapDescriptionFull() {
    // In web page mode expand() is not even tried; in the others the web page stands in when the
    // product has no full text.
    if (openMode() == AsWebPage || !expand()) tapDescriptionByWeb();
}

void DetailProdDescriptionView::tapDescriptionFullClose() {
    // A second tap on the bar does nothing. The flag falls first, so that a late onResize finds
    // the text closed.
    if (!std::exchange(isFullDescShowing_, false)) return;
    // This also stops the loading of pictures by scrolling, since showWhatIsNear() leaves at a
    // height of 0.
    descFullSpContainer_->setHeight(0);
    descShortContainer_->setAlpha(1);
    // The children kept their frames while the container was folded, so its old height can be
    // worked out from them.
    descShortContainer_->resizeHightToFitSubviews();
    setHeight(descShortContainer_->bottom());
    resetAllHeights_();

    // Shows where the way of opening is chosen.
    lbDescriptionTitle_->popTextColor({0x00, 0x7a, 0xff},
                                      {this, [this] { lbDescriptionTitle_->popTextColor(Qt::black); }});
    if (EXUtil::isFirstTimeUse("DetailFullClose")) tapDetailOpenMode();
}

void DetailProdDescriptionView::tapDescriptionByWeb() {
    logTap("Description_Web_Detail");
    // Replacing after the address is put together turns a host given with http into https; one
    // that already has https does not match and stays as it is.
    const QString url =
        format("%@/cdn.html?com=detail&t=getDesc&pid=%@&lang=%@", IContext::getCtx()->envs->hostServer.get(),
               json_.kq_productId(), LanguageHandler::languageKey())
            .replace("http://", "https://");
    push(make<ProdDescWebViewController>(url, KQLanguage::get("LABEL.DETAIL.DESCRIPTION"), json_));
}

void DetailProdDescriptionView::tapDetailOpenMode() {
    logTap("Description_Label");
    const auto sheet = make<ActionSheet>();
    for (const auto& [key, mode] :
         {std::pair("DETAIL.AUTO", AtOnce), {"DETAIL.TAP", OnTap}, {"DETAIL.WEB", AsWebPage}}) {
        // The mode is copied into the action, which runs long after the loop has ended.
        const auto choose = [this, chosen = mode] {
            // The state counts from now on, and the same number is handed on under the key; the
            // values of OpenMode must therefore not be renumbered.
            openMode() = chosen;
            EXUtil::setKey(AppState::descOpenModeKey, QString::number(chosen));
            // The two other modes show their effect right away; opening by tap leaves the block as
            // it is.
            if (chosen != OnTap) tapDescriptionFull();
        };
        // The destructive style only marks the mode in force; nothing is deleted.
        sheet->addAction(KQLanguage::get(key), {this, choose},
                         mode == openMode() ? ActionStyle::Destructive : ActionStyle::Default);
    }
    sheet->setCancel(KQLanguage::get("CANCEL"));
    sheet->show(controller_ ? controller_->view() : nullptr);
}

void DetailProdDescriptionView::tapShareFacebook() {
    logTap("Description_Below_Facebook");
    if (!AppUtils::isFacebookInstalled()) {
        AlertUtils::error(KQLanguage::get("ERRMSG.SHARE.NOFACEBOOK"));
    } else if (!IContext::getCtx()->user->isLogined) {
        push(LoginViewController::withAutoBack());
    } else {
        // Held in a member, so that it outlives this call and serves the next tap too.
        if (!shareHandler_) shareHandler_ = make<ShareHandler>(json_);
        shareHandler_->shareToFacebook(controller_.ref());
    }
}

// Web addresses are known by their start in upper or lower case, the points link only as written
// here. Other targets are ignored.
void DetailProdDescriptionView::openLink(const QString& target) {
    if (target.startsWith(u"http", Qt::CaseInsensitive)) {
        DetailLinks::openAddress(target);
    } else if (target.startsWith(u"KQPoints")) {
        logTap("Description_Below_KQPoints");
        push(WebViewController::withLocalHtml("Pay-2", {}, "pointAnchor"));
    }
}

void DetailProdDescriptionView::suspendState() {
    if (descFullSpContainer_) descFullSpContainer_->stopDownloads();
}

void DetailProdDescriptionView::resumeState() {
    if (descFullSpContainer_) descFullSpContainer_->startDownloads();
}

// Cuts the ties to the page: the controller and the height callback go, then loading stops as it
// does when the page is covered.
void DetailProdDescriptionView::clearVars() {
    controller_ = nullptr;
    resetAllHeights_ = nullptr;
    suspendState();
    IContext::debugLog("Detail Prod desc clearvars");
}
