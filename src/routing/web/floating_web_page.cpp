/*
 * Moves one web page between full size, a round button and the close button's corner, and covers
 * its loading with a spinner. The three movements share springTo(), which ends typing and leaves
 * any window of the page first. The subclass must call addPage() and set the three buttons before
 * it moves anything, since the movements use them unchecked.
 */
#include "routing/web/floating_web_page.h"

#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "platform/queues/main_queue.h"
#include "toolkit/controls/draggable.h"
#include "toolkit/controls/spinner.h"
#include "toolkit/motion/animation.h"
#include "ui/style/decoration.h"
#include "ui/style/shop_look.h"

namespace {

QRectF fullFrame() {
    const AppEnvs& envs = *IContext::getCtx()->envs;
    return QRectF(0, envs.topStatusBarVersionHeight, envs.screenWidth,
                  envs.screenHeight - envs.topStatusBarVersionHeight);
}

}  // namespace

FloatingWebPage::FloatingWebPage() : View(fullFrame()) {
    // Attached but off, as the page starts at full size; shrink() turns it on.
    Draggable::attach(this)->setEnabled(false);
    setClips(true);
    setBackground(Qt::white);
}

QRectF FloatingWebPage::closeButtonFrame() {
    // Counted from the page's own corner: on a screen 390 wide, x is 390 - 44 = 346.
    return cornerButton.translated(fullFrame().width() - buttonSide, 0);
}

Ref<Label> FloatingWebPage::addButton(View& parent, const char* identifier, char16_t glyph, const Action& action,
                                      int size, QColor color) {
    const auto button = Decoration::addGlyph(parent, cornerButton, QChar(glyph), size, color);
    button->setAlignment(Alignment::Center);
    button->setIdentifier(identifier);
    button->onTap(action);
    return button;
}

void FloatingWebPage::addPage(QRectF frame, QPointF spinnerCenter) {
    webView_ = addSubview(make<WebView>(frame));
    webView_->setDelegate(this);
    indicator_ = addSubview(make<Spinner>(SpinnerStyle::Black));
    indicator_->setCenter(spinnerCenter);
    hidePage();
}

void FloatingWebPage::hidePage() {
    webView_->setAlpha(0);
    indicator_->setAlpha(1);
    indicator_->start();
}

void FloatingWebPage::revealPage(const Callback<>& finish) {
    const auto reveal = [this] {
        webView_->setAlpha(1);
        indicator_->setAlpha(0);
    };
    const auto revealed = [this, finish] {
        indicator_->stop();
        finish();
    };
    // The page gets a second to settle, then fades in over another. The spinner turns until the
    // fade is over, and finish runs last.
    MainQueue::after(1, this, [=, this] { animate(1, reveal, {this, revealed}); });
}

void FloatingWebPage::shrink() {
    // A frame never remembered is empty. On a screen 844 high the button then goes to x 10, y 744;
    // the size set next makes the frame count as remembered from then on.
    if (lastIconFrame_.isEmpty()) lastIconFrame_.moveTo(10, IContext::getCtx()->envs->screenHeight - 100);
    lastIconFrame_.setSize(cornerButton.size());
    Draggable::of(this)->setEnabled(true);
    // Half the side as the corner radius makes a circle.
    springTo(lastIconFrame_, buttonSide / 2, 4);
    popBorderColor(ShopLook::faint);
    btnMinus_->popAlphaHide();
    btnMax_->popAlphaShow();
}

void FloatingWebPage::grow() {
    springTo(fullFrame(), 0, 0);
    btnMinus_->popAlphaShow();
    btnMax_->popAlphaHide();
}

void FloatingWebPage::shrinkIntoCloseButton(const Callback<>& finish) {
    // The frame is in the parent's terms, so y comes from fullFrame(), not from
    // closeButtonFrame(), whose y is 0.
    springTo({closeButtonFrame().x(), fullFrame().y(), 40, 40}, 20, 4, finish);
    popBorderColor(ShopLook::rule);
    btnMinus_->popAlphaHide();
    // The view clips, so the button would vanish if it kept its place far to the right.
    btnClose_->popFrame(cornerButton);
}

void FloatingWebPage::springTo(QRectF frame, double cornerRadius, double borderWidth, Callback<> finish) {
    endTyping();
    // Nothing else leads back from a window of the page's, such as the service's terms.
    webView_->leaveWindow();
    popFrame(frame, finish);
    popCorner(cornerRadius);
    popBorderWidth(borderWidth);
}
