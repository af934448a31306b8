/*
 * Shows one table in a web view of its own. The height is first guessed from the rows; show()
 * hands over the HTML, and the finished load puts the measured height in place of the guess.
 */
#include "product/description/description_table.h"

#include "routing/web/web_pages.h"

namespace {

constexpr double guessedRowHeight = 30;

}  // namespace

// Three rows give 90, and none still gives 30.
DescriptionTable::DescriptionTable(double width, const QString& html)
    : WebView(QRectF(0, 0, width, guessedRowHeight * std::max(int(html.count(u"<tr", Qt::CaseInsensitive)), 1))),
      html_(html) {
    if (isRTL()) html_.replace("<html>", "<html dir=rtl>");
    setIndicators(false);
    setDelegate(this);
}

void DescriptionTable::show() {
    // The exchange empties html_, so the calls that scrolling repeats load nothing more.
    if (!html_.isEmpty()) loadHtml(std::exchange(html_, {}), WebPages::mobileSite());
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
