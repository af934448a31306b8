/*
 * Shows a page above a bar that holds its history arrows, CLOSE and the spinner. viewDidLoad()
 * builds the web view, then the bar under it, and only then loads, because the spinner and the
 * arrow colours need the bar. Each finished load colours the arrows anew.
 */
#include "routing/web/full_screen_web_view_controller.h"

#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "routing/web/web_pages.h"
#include "toolkit/controls/spinner.h"
#include "ui/style/decoration.h"
#include "ui/style/shop_look.h"
#include "ui/widgets/ui_util.h"

namespace {

constexpr int bottomBarHeight = 40;
constexpr int arrowWidth = 60;
constexpr QColor active{0x0e, 0x81, 0xff};

}  // namespace

void FullScreenWebViewController::viewDidLoad() {
    WebScreen::viewDidLoad();
    // On a screen 844 high the page takes 804, and the bar starts at its bottom edge.
    addWebView(QRectF(0, 0, ctx->envs->screenWidth, ctx->envs->screenHeight - bottomBarHeight));
    drawBottomToolbar();
    loadURL(link());
    WebPages::reportVisit(url());
}

void FullScreenWebViewController::drawBottomToolbar() {
    const double width = ctx->envs->screenWidth;
    bottomBar_ = view()->addSubview(make<View>(QRectF(0, webView()->bottom(), width, bottomBarHeight)));
    bottomBar_->setCss("#f3f3f3");
    bottomBar_->addLineUp();

    const auto close = bottomBar_->addLabel({0, 0, 0, bottomBarHeight}, "14,#0e81ff,center", KQLanguage::get("CLOSE"));
    // The label starts with no width, so it is fitted to its text before its right edge is set.
    // The mirroring for right-to-left comes after both.
    close->fitWidth(15);
    close->setRight(width);
    close->rtlToParent();
    close->onTap(this, &FullScreenWebViewController::tapClose);

    // Right-to-left, the pair moves to the other end but keeps its order: at width 390 the arrows
    // stand at 270 and 330 instead of 0 and 60.
    const double left = bottomBar_->isRTL() ? width - 2 * arrowWidth : 0;
    const auto addArrow = [&](double x, QChar glyph, const char* identifier) {
        const auto arrow =
            Decoration::addGlyph(*bottomBar_, {x, 0, arrowWidth, bottomBarHeight}, glyph, 24, ShopLook::faint);
        arrow->setAlignment(Alignment::Center);
        arrow->setIdentifier(identifier);
        return arrow;
    };
    btnPrev_ = addArrow(left, Glyph::angleLeft, "WebPrev");
    btnPrev_->onTap(this, &FullScreenWebViewController::tapPrev);
    btnNext_ = addArrow(left + arrowWidth, Glyph::angleRight, "WebNext");
    btnNext_->onTap(this, &FullScreenWebViewController::tapNext);
}

void FullScreenWebViewController::viewDidAppear(bool animated) {
    WebScreen::viewDidAppear(animated);
    // After a login a page that already shows its answer is reloaded for the customer; otherwise
    // the first link is loaded again.
    if (isBackFromLogin()) showsAnswer() ? reloadForCustomer() : loadURL(link());
}

void FullScreenWebViewController::showPageLoading(double) {
    // Any earlier spinner goes first, so there is one at most. The offset is not used, as the
    // spinner has its fixed place in the bar.
    removePageLoading();
    indicator_ = bottomBar_->addSubview(make<Spinner>(SpinnerStyle::Black));
    indicator_->setCenter(bottomBar_->bounds().center());
    indicator_->start();
}

void FullScreenWebViewController::removePageLoading() {
    // The member is emptied as it is read, so a second call finds nothing to remove.
    if (const auto spinner = std::exchange(indicator_, nullptr)) spinner->removeFromSuperview();
}

void FullScreenWebViewController::didFinishLoad(WebView& view) {
    WebScreen::didFinishLoad(view);
    // The colour is only a hint: a faint arrow can still be tapped.
    btnPrev_->setColor(view.canGoBack() ? active : ShopLook::faint);
    btnNext_->setColor(view.canGoForward() ? active : ShopLook::faint);
}

void FullScreenWebViewController::tapPrev() {
    UIUtil::aniClick(btnPrev_);
    if (webView()) webView()->goBack();
}

void FullScreenWebViewController::tapNext() {
    UIUtil::aniClick(btnNext_);
    if (webView()) webView()->goForward();
}
