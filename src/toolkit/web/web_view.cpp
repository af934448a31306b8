#include "toolkit/web/web_view.h"

#include <QApplication>
#include <QWidget>

#include "platform/device/device.h"
#include "platform/net/web_address.h"
#include "platform/queues/main_queue.h"
#include "platform/store/resources.h"
#include "toolkit/controls/control_look.h"
#include "toolkit/controls/control_words.h"
#include "toolkit/screens/view_controller.h"
#include "toolkit/text/text_input.h"
#include "toolkit/view/button.h"
#include "toolkit/web/web_page.h"
#include "toolkit/web/web_page_picture.h"
#include "toolkit/web/web_plugin.h"
#include "toolkit/window/window.h"

namespace {

constexpr double smallestZoom = 0.25;
// Within the bar of the engine's PDF viewer, beside its menu.
constexpr double saveTop = 12, saveHeight = 32, saveEnd = 64;

// The page's own height too, since what scrolls is never lower than the view.
constexpr auto measuresScript = R"((() => {
    const root = document.documentElement, scroller = document.scrollingElement || root;
    const styles = [...document.querySelectorAll('link[rel~=stylesheet i]')];
    const forPhones = 'meta[name=viewport i]:is([content*=device-width i], [content*="initial-scale=1" i])';
    return root && {width: scroller.scrollWidth, height: Math.max(scroller.scrollHeight, root.offsetHeight),
                    shownWidth: innerWidth, x: scrollX, y: scrollY,
                    isStyled: document.readyState == 'complete' || styles.every(link => link.sheet),
                    isForPhones: !!document.querySelector(forPhones),
                    isPdf: !!document.querySelector('body > embed[type="application/pdf"]:only-child')};
})())";

constexpr auto elementScript = R"((() => {
    const box = document.querySelector(%1).getBoundingClientRect();
    return {x: box.left + scrollX, y: box.top + scrollY, width: box.width, height: box.height};
})())";

QRectF rectOf(const Json& box, double zoom) {
    return {QPointF(box["x"].toFloat(), box["y"].toFloat()) * zoom,
            QSizeF(box["width"].toFloat(), box["height"].toFloat()) * zoom};
}

}  // namespace

// The engine's codes: refused, name not found, offline, unreachable, refused by an HTTP proxy or by a SOCKS proxy
// (two), proxy out of reach, name server out of reach.
bool WebError::isUnsent() const {
    return QList{-102, -105, -106, -109, -111, -120, -121, -130, -137}.contains(code);
}

WebView::WebView(QRectF frame) : HostView(frame) {
    setIdentifier("WebView");
    setBackground(Qt::white);
}

void WebView::beginAnew() {
    if (WebPlugin::isLoaded()) WebPlugin::get().beginAnew();
}

WebPage* WebView::page() const {
    return windows() ? &windows()->front() : nullptr;
}

WebPage& WebView::openPage() {
    if (!widget()) {
        windows_ = &WebPlugin::get().openWindows(*this);
        setWidget(windows_->widget());
        setIndicators(showsIndicators_);
    }
    return *page();
}

// Only a web address can be loaded again.
void WebView::replacePage(const QUrl& shown) {
    setWidget(nullptr);
    if (shown.scheme().startsWith(u"http")) load(shown.toString(QUrl::FullyEncoded));
}

void WebView::load(const QString& address, const HttpHeaders& headers, WebWish wish) {
    openPage().loadAddress(urlAsWritten(address), headers, WebNavigation::Other, wish);
}

void WebView::loadInstead(const QString& address) {
    if (page()) page()->loadInstead(urlAsWritten(address));
}

void WebView::loadLocal(const QString& fileName, const QString& anchor) {
    openPage().loadFile(Resources::path(fileName), anchor);
}

void WebView::loadHtml(const QString& html, const QString& baseAddress) {
    openPage().loadText(html, urlAsWritten(baseAddress), false);
}

void WebView::loadFetched(const QString& html, const QString& address) {
    openPage().loadText(html, urlAsWritten(address), true);
}

void WebView::setForPayment() {
    isForPayment_ = true;
    setWidget(nullptr);
    openPage();
    windows()->renewCookies();
    MainQueue::every(60, this, [this] {
        if (windows()) windows()->renewCookies();
    });
}

void WebView::reload(const Callback<>& orElse) {
    if (page()) page()->loadAgain(orElse);
}

void WebView::stop() {
    if (page()) page()->stopLoading();
}

void WebView::goBack() {
    if (canGoBack()) page()->moveInHistory(-1);
}

void WebView::goForward() {
    if (canGoForward()) page()->moveInHistory(1);
}

bool WebView::leaveWindow() {
    return windows() && windows()->leaveWindow();
}

void WebView::awaitAnswer() {
    if (windows()) windows()->awaitAnswer();
}

bool WebView::awaitsAnswer() const {
    return windows() && windows()->awaitsAnswer();
}

void WebView::readAnswer(WebAnswer answer) {
    if (windows()) windows()->readAnswer(answer);
}

bool WebView::takeTap() {
    return windows() && windows()->takeTap();
}

void WebView::endAlerts() {
    if (windows()) windows()->endAlerts();
}

bool WebView::isInFront() const {
    // Such as that of a page which wants a file. It would stand over what the page opens next.
    if (QApplication::activeModalWidget()) return false;
    const Ref<Window> shownIn = window();
    const Ref<ViewController> own = controller();
    if (!shownIn || !own || !shownIn->root()) return bool(shownIn);
    // What floats above the screens stands in the stack's own view.
    const Ref<View> front = shownIn->root()->frontScreen()->view();
    return isInside(front) || front->isInside(own->view());
}

bool WebView::canGoBack() const {
    return page() && page()->canMoveInHistory(-1);
}

bool WebView::canGoForward() const {
    return page() && page()->canMoveInHistory(1);
}

bool WebView::isLoading() const {
    return page() && page()->isUnderWay();
}

bool WebView::isBlank() const {
    return page() && page()->isBlank();
}

QUrl WebView::url() const {
    return page() ? page()->shownUrl() : QUrl();
}

QString WebView::title() const {
    return page() ? page()->ownTitle() : QString();
}

int WebView::errorStatus() const {
    return page() ? page()->errorStatus() : 0;
}

void WebView::run(const QString& script, Callback<void(const Json&)> completion) {
    if (page()) return page()->run(script, completion);
    MainQueue::post([completion] { completion({}); });
}

QString WebView::scriptText(const QString& text) {
    QString literal;
    for (const QChar each : text) {
        const bool isPlain = each.unicode() < 128 && (each.isLetterOrNumber() || each == u' ');
        literal += isPlain ? QString(each) : QString("\\u%1").arg(int(each.unicode()), 4, 16, QChar('0'));
    }
    return '"' + literal + '"';
}

void WebView::elementRect(const QString& selector, Callback<void(QRectF)> completion) {
    run(QString(elementScript).arg(scriptText(selector)),
        [completion, zoom = zoom()](const Json& box) { completion(rectOf(box, zoom)); });
}

void WebView::scrollTo(QPointF offset, bool animated) {
    const QPointF to = offset / zoom();
    run(QString("scrollTo({left: %1, top: %2, behavior: '%3'})")
            .arg(to.x())
            .arg(to.y())
            .arg(animated ? "smooth" : "instant"));
    measure();
}

double WebView::zoom() const {
    return page() ? page()->zoom() : 1;
}

void WebView::setIndicators(bool shown) {
    showsIndicators_ = shown;
    if (windows()) windows()->setIndicators(shown);
}

Image WebView::picture() {
    widgetDidChange();
    return picture(Device::current().drawingScale());
}

void WebView::pagePicture(Callback<void(const Image&)> completion) {
    WebPagePicture::take(this, completion);
}

void WebView::setFrame(QRectF frame) {
    const bool isResized = frame.size() != size();
    HostView::setFrame(frame);
    if (isResized && page()) measure();
}

// The delegate hears of the end once the size is known.
void WebView::fit(Callback<> tell) {
    needsFitting_ = scalesToFit_;
    measure(tell);
}

// The page chooses the field that she types into first.
void WebView::didGoLive() {
    if (!TextInput::current()) widget()->setFocus();
}

void WebView::didPaint() {
    if (!isLive()) widgetDidChange();
}

// By script, since a page that cannot be seen tells nothing by itself.
void WebView::measure(Callback<> then) {
    run(measuresScript, {this, [this, then](const Json& measures) {
                             if (measures.isDict()) takeMeasures(measures);
                             then();
                         }});
}

double WebView::fittedZoom(const Json& measures) const {
    if (measures["isForPhones"].toBool()) return 1;
    // What is wider still has hidden something far beside itself, as Arabic pages do on the left.
    const double whole = width() / measures["width"].toFloat();
    const bool isTooWide = measures["width"].toFloat() * zoom() > width() + 1;
    return isTooWide && whole > smallestZoom ? whole : zoom();
}

void WebView::takeMeasures(const Json& measures) {
    offerToSave(measures["isPdf"].toBool());
    const QRectF now = rectOf(measures, zoom());
    // A page hears of a new zoom a little later, and is measured again then.
    const bool knowsZoom = std::abs(measures["shownWidth"].toFloat() * zoom() - width()) < 2;
    // Without its style sheets a page is often far wider, and once it is made smaller it fills that width.
    const bool mayFit = knowsZoom && measures["isStyled"].toBool() && page() && !page()->isZoomedByHer();
    if (mayFit && needsFitting_) {
        const double fitted = fittedZoom(measures);
        // At once, and again for what comes later, but not whenever something slides in.
        needsFitting_ = isLoading() && fitted == zoom();
        if (fitted != zoom()) return page()->setZoom(fitted), measure();
    }
    if (std::exchange(contentSize_, now.size()) != now.size()) onContentSize(contentSize_);
    if (std::exchange(offset_, now.topLeft()) != now.topLeft()) onOffset(offset_);
}

// The engine's viewer can't.
void WebView::offerToSave(bool isPdf) {
    if (saveButton_) saveButton_->setHidden(!isPdf);
    if (saveButton_ || !isPdf) return;
    saveButton_ = addSubview(
        ControlLook::filledButton(ControlWords::save(), ControlLook::ink, ControlLook::fill, {this, [this] {
                                                                                                  if (page())
                                                                                                      page()->savePdf();
                                                                                              }}));
    saveButton_->setFont(Font::bold(14));
    const double buttonWidth = saveButton_->sizeThatFits({}).width();
    const bool isMirrored = direction() == Direction::RightToLeft;
    saveButton_->setFrame({isMirrored ? saveEnd : width() - saveEnd - buttonWidth, saveTop, buttonWidth, saveHeight});
    saveButton_->setAutoresizing(isMirrored ? FlexibleRight : FlexibleLeft);
}
