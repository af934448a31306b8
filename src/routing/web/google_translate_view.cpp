/*
 * Runs a translation page that can be shrunk, closed and used again without a new load. The
 * constructor starts the load, and text_ keeps the words until the page is revealed and a script
 * enters them. A later text comes through switchToMaxWithText, which also undoes a close. isMinus_
 * and isClosed_ decide which taps and late callbacks still take effect.
 */
#include "routing/web/google_translate_view.h"

#include "app/core/i_context.h"
#include "app/util/text_util.h"
#include "platform/store/settings.h"
#include "routing/web/web_pages.h"
#include "toolkit/motion/animation.h"
#include "toolkit/web/site_label.h"

GoogleTranslateView::GoogleTranslateView(const QString& text) : text_(text) {
    drawIt();
}

GoogleTranslateView::~GoogleTranslateView() {
    IContext::debugLog("////// GoogleTranslateView dealloc");
}

void GoogleTranslateView::drawIt() {
    addPage(bounds(), {width() / 2, (height() + buttonSide) / 2});
    // The last number brings the bottom edge up to buttonSide: at a height of 600 and a side of 40
    // it moves by -560.
    site_ = addSubview(make<SiteLabel>(bounds().adjusted(buttonSide, 0, -buttonSide, buttonSide - height())));
    HttpHeaders headers;
    headers.lines.append({"Referer", WebPages::mobileSite().toUtf8()});
    webView_->load(Settings::text("web.translationPage"), headers);
    drawTopBarMenus();
}

void GoogleTranslateView::drawTopBarMenus() {
    btnMinus_ = addButton(*this, "TranslateMinus", 0xf066, {this, &GoogleTranslateView::tapMinus});
    btnClose_ = addButton(*this, "TranslateClose", 0xf00d, {this, &GoogleTranslateView::tapClose});
    btnClose_->setFrame(closeButtonFrame());
    // It only takes the tap: the round button shows the corner of the page.
    btnMax_ = addButton(*this, "TranslateMax", ' ', {this, &GoogleTranslateView::tapMax});
    btnMax_->setAlpha(0);
}

void GoogleTranslateView::didArrive(WebView&, const QString& host) {
    const bool isElsewhere = host != QUrl(Settings::text("web.translationPage")).host();
    site_->setText(isElsewhere ? host : QString());
    QRectF page = webView_->frame();
    // Moves the top edge alone, so the page gives up height to the label and its bottom stays.
    page.setTop(isElsewhere ? buttonSide : 0);
    webView_->setFrame(page);
}

void GoogleTranslateView::didFinishLoad(WebView&) {
    // Reads text_ when it runs, so a text that came in during the load is the one filled in.
    const auto fillIn = [this] {
        if (TextUtil::isNotEmpty(text_)) setDefaultText(text_);
    };
    revealPage({this, fillIn});
}

void GoogleTranslateView::setDefaultText(const QString& text) {
    const QString words = TextUtil::killNewlineStringJoinSpace(TextUtil::killHtmlTags(TextUtil::trim(text)));
    webView_->run("document.getElementById('source').value = " + WebView::scriptText(words));
}

void GoogleTranslateView::switchToMaxWithText(const QString& text) {
    // Cleared first: a fadeOut still pending from tapClose then finds the view open and leaves it
    // visible.
    isClosed_ = false;
    removeAnimations(this);
    removeAnimations(btnClose_);
    setAlpha(1);
    btnClose_->setFrame(closeButtonFrame());
    switchToMax();
    // Kept as well as entered, because the page may still be loading and didFinishLoad then needs
    // it.
    text_ = text;
    setDefaultText(text);
    webView_->scrollTo({0, 0}, true);
}

void GoogleTranslateView::tapMinus() {
    if (!isClosed_ && !std::exchange(isMinus_, true)) shrink();
}

void GoogleTranslateView::tapMax() {
    switchToMax();
}

void GoogleTranslateView::switchToMax() {
    // The place is noted before grow(), and just when the view was shrunk.
    if (std::exchange(isMinus_, false)) rememberIconPlace();
    grow();
}

void GoogleTranslateView::tapClose() {
    isClosed_ = true;
    const auto fadeOut = [this] {
        if (isClosed_) popAlphaHide();
    };
    shrinkIntoCloseButton({this, fadeOut});
}
