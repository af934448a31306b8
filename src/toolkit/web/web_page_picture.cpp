/*
 * Scrolls the page to its top, lays a strip just below the part to be taken, enlarges the widget
 * and grabs it once the strip is seen in its place. `take` starts the time limit and has the page
 * measured, `enlarge` prepares it, and each paint after that runs `lookForStrip`. Success, a view
 * that cannot be seen and the time limit all end in `finish`, which undoes the changes and posts
 * the picture, or an empty one.
 */
#include "toolkit/web/web_page_picture.h"

#include <QWidget>

#include "toolkit/web/web_page.h"

namespace {

constexpr int highestPage = 16'000;
constexpr int stripHeight = 4;
constexpr QColor stripColor(0x13, 0xf7, 0x9b);
constexpr double longestWait = 8;

constexpr auto addStrip = R"((() => {
    const strip = document.documentElement.appendChild(document.createElement('page-end'));
    strip.style = 'position: fixed; left: 0; right: 0; top: %1px; height: 100px; z-index: 2147483647; background: %2';
})())";
// The page can scroll again only once it has heard of its former size.
constexpr auto restore = R"((() => {
    document.querySelectorAll('page-end').forEach(strip => strip.remove());
    const scrollBack = () => scrollTo(%1, %2);
    innerHeight > %3 ? addEventListener('resize', scrollBack, {once: true}) : scrollBack();
})())";

}  // namespace

WebPagePicture::WebPagePicture(const Ref<WebView>& view, Completion completion)
    : view_(view), completion_(completion) {}

void WebPagePicture::take(const Ref<WebView>& view, Completion completion) {
    const auto taker = make<WebPagePicture>(view, completion);
    taker->timeLimit_ = MainQueue::after(longestWait, [taker] { taker->finish({}); });
    view->measure({taker, &WebPagePicture::enlarge});
}

void WebPagePicture::enlarge() {
    if (!view_->widget() || !view_->widget()->isVisible() || view_->contentSize().isEmpty()) return finish({});
    offset_ = view_->contentOffset();
    height_ = std::min(int(std::ceil(view_->contentSize().height())), highestPage);
    view_->windows()->onPaint.add(this, &WebPagePicture::lookForStrip);
    view_->scrollTo({0, 0});
    // The script counts in the page's own pixels: at zoom 0.5 a height of 3000 puts the strip at
    // 6000.
    view_->run(QString(addStrip).arg(height_ / view_->zoom()).arg(stripColor.name()));
    view_->widget()->resize(view_->widget()->width(), height_ + stripHeight);
}

void WebPagePicture::lookForStrip() {
    QWidget& widget = *view_->widget();
    const QImage strip = widget.grab(QRect(widget.width() / 2, height_ + stripHeight / 2, 1, 1)).toImage();
    if (strip.isNull() || strip.pixelColor(0, 0) != stripColor) return;
    QImage pixels = widget.grab(QRect(0, 0, widget.width(), height_)).toImage();
    pixels.setDevicePixelRatio(1);
    finish(Image(pixels, widget.devicePixelRatioF()));
}

void WebPagePicture::finish(const Image& picture) {
    // Still 0 when `enlarge` gave up or has not run: then nothing was changed, and nothing is put
    // back.
    if (height_ > 0 && view_->windows()) {
        view_->windows()->onPaint.remove(this);
        view_->widget()->resize(view_->size().toSize());
        view_->run(QString(restore)
                       .arg(offset_.x() / view_->zoom())
                       .arg(offset_.y() / view_->zoom())
                       .arg(height_ / view_->zoom()));
    }
    MainQueue::post([completion = completion_, picture] { completion(picture); });
    busy_.release();
    // Last, since the timer's closure holds this object: after the cancel it may be gone.
    timeLimit_.cancel();
}
