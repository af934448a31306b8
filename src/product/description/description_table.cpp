#include "product/description/description_table.h"

#include "platform/queues/main_queue.h"
#include "routing/web/web_pages.h"
#include "toolkit/lists/scroll_view.h"
#include "toolkit/window/window.h"

namespace {

constexpr double guessedRowHeight = 30;

}  // namespace

DescriptionTable::DescriptionTable(double width, const QString& html)
    : WebView(QRectF(0, 0, width, guessedRowHeight * std::max(int(html.count(u"<tr", Qt::CaseInsensitive)), 1))),
      html_(html) {
    if (isRTL()) html_.replace("<html>", "<html dir=rtl>");
    setIndicators(false);
    setDelegate(this);
}

void DescriptionTable::didMoveToWindow() {
    WebView::didMoveToWindow();
    for (Ref<View> above = superview(); above; above = above->superview())
        if (const auto scroller = above.as<ScrollView>()) scroller->onOffset.add(this, [this] { loadWhenInSight(); });
    // By then it has been put in its place.
    MainQueue::post(this, &DescriptionTable::loadWhenInSight);
}

void DescriptionTable::loadWhenInSight() {
    if (html_.isEmpty() || !window()) return;
    // Only the height counts, since the page may be sliding in from the side.
    const QRectF place = convert(bounds());
    if (place.top() > window()->height() || place.bottom() < 0) return;
    for (Ref<View> above = superview(); above; above = above->superview())
        if (above->clips() && above->height() == 0) return;
    loadHtml(std::exchange(html_, {}), WebPages::mobileSite());
}

bool DescriptionTable::shouldLoad(WebView&, const QUrl& url, WebNavigation kind, bool) {
    if (kind == WebNavigation::Link) onLink(QString(url.toEncoded()));
    return kind != WebNavigation::Link;
}

void DescriptionTable::didFinishLoad(WebView&) {
    elementRect("table", {this, [this](QRectF table) {
                              setHeight(std::ceil(table.bottom()));
                              onResize();
                          }});
}
