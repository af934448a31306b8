#include "routing/web/google_translate_view.h"

#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/util/text_util.h"
#include "platform/core/main_queue.h"
#include "platform/store/settings.h"
#include "routing/web/web_pages.h"
#include "toolkit/controls/draggable.h"
#include "toolkit/controls/spinner.h"
#include "toolkit/view/animation.h"
#include "ui/style/decoration.h"
#include "ui/style/shop_look.h"

namespace {

constexpr double buttonSide = 44;
constexpr QRectF cornerButton{0, 0, buttonSide, buttonSide};

QRectF fullFrame() {
    const AppEnvs& envs = *IContext::getCtx()->envs;
    return QRectF(0, envs.topStatusBarVersionHeight, envs.screenWidth,
                  envs.screenHeight - envs.topStatusBarVersionHeight);
}

QRectF closeButtonFrame() {
    return cornerButton.translated(fullFrame().width() - buttonSide, 0);
}

}  // namespace

GoogleTranslateView::GoogleTranslateView(const QString& text) : View(fullFrame()), text_(text) {
    drawIt();
}

GoogleTranslateView::~GoogleTranslateView() {
    IContext::debugLog("////// GoogleTranslateView dealloc");
}

void GoogleTranslateView::drawIt() {
    Draggable::attach(this)->setEnabled(false);
    setClips(true);
    setBackground(Qt::white);

    translateView_ = addSubview(make<WebView>(bounds()));
    translateView_->setAlpha(0);
    translateView_->setDelegate(this);
    indicator_ = addSubview(make<Spinner>(SpinnerStyle::Black));
    indicator_->setCenter({width() / 2, (height() + buttonSide) / 2});
    indicator_->start();

    HttpHeaders headers;
    headers.lines.append({"Referer", WebPages::mobileSite().toUtf8()});
    translateView_->load(Settings::text("web.translationPage"), headers);
    drawTopBarMenus();
}

void GoogleTranslateView::drawTopBarMenus() {
    const auto addButton = [this](QRectF frame, char16_t glyph, const char* identifier, Action action) {
        const auto button = Decoration::addGlyph(*this, frame, QChar(glyph), 16, {0xaa, 0xaa, 0xaa});
        button->setAlignment(Alignment::Center);
        button->setIdentifier(identifier);
        button->onTap(action);
        return button;
    };
    btnMinus_ = addButton(cornerButton, 0xf066, "TranslateMinus", {this, &GoogleTranslateView::tapMinus});
    btnClose_ = addButton(closeButtonFrame(), 0xf00d, "TranslateClose", {this, &GoogleTranslateView::tapClose});
    // It only takes the tap: the round button shows the corner of the page.
    btnMax_ = addButton(cornerButton, ' ', "TranslateMax", {this, &GoogleTranslateView::tapMax});
    btnMax_->setAlpha(0);
}

void GoogleTranslateView::didFinishLoad(WebView&) {
    const auto reveal = [this] {
        translateView_->setAlpha(1);
        indicator_->setAlpha(0);
    };
    const auto fillIn = [this] {
        indicator_->stop();
        if (TextUtil::isNotEmpty(text_)) setDefaultText(text_);
    };
    MainQueue::after(1, this, [=, this] { animate(1, reveal, {this, fillIn}); });
}

void GoogleTranslateView::setDefaultText(const QString& text) {
    const QString words = TextUtil::killNewlineStringJoinSpace(TextUtil::killHtmlTags(TextUtil::trim(text)));
    translateView_->run("document.getElementById('source').value = " + WebView::scriptText(words));
}

void GoogleTranslateView::switchToMaxWithText(const QString& text) {
    isClosed_ = false;
    removeAnimations(this);
    removeAnimations(btnClose_);
    setAlpha(1);
    btnClose_->setFrame(closeButtonFrame());
    switchToMax();
    text_ = text;
    setDefaultText(text);
    translateView_->scrollTo({0, 0}, true);
}

void GoogleTranslateView::tapMinus() {
    isMinus_ = true;
    Draggable::of(this)->setEnabled(true);
    if (lastMinusFrame_.isEmpty()) lastMinusFrame_.moveTo(10, IContext::getCtx()->envs->screenHeight - 100);
    lastMinusFrame_.setSize(cornerButton.size());
    springTo(lastMinusFrame_, buttonSide / 2, 4);
    popBorderColor(ShopLook::faint);
    btnMinus_->popAlphaHide();
    btnMax_->popAlphaShow();
}

void GoogleTranslateView::tapMax() {
    switchToMax();
}

void GoogleTranslateView::switchToMax() {
    if (std::exchange(isMinus_, false)) lastMinusFrame_ = frame();
    springTo(fullFrame(), 0, 0);
    btnMinus_->popAlphaShow();
    btnMax_->popAlphaHide();
}

void GoogleTranslateView::tapClose() {
    isClosed_ = true;
    const auto fadeOut = [this] {
        if (isClosed_) popAlphaHide();
    };
    springTo({closeButtonFrame().x(), fullFrame().y(), 40, 40}, 20, 4, {this, fadeOut});
    popBorderColor(ShopLook::rule);
    btnMinus_->popAlphaHide();
    btnClose_->popFrame(cornerButton);
}

void GoogleTranslateView::springTo(QRectF frame, double cornerRadius, double borderWidth, Callback<> finish) {
    endEditing();
    popFrame(frame, finish);
    popCorner(cornerRadius);
    popBorderWidth(borderWidth);
}
