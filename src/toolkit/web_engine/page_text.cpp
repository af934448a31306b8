/*
 * Turns HTML text into what the engine is to load: the text itself, the place where it is put and
 * the referrer told to others. For an address that is not a web address the text stays as it came
 * and gets no place.
 */
#include "toolkit/web_engine/page_text.h"

#include <QRegularExpression>

#include "toolkit/web_engine/page_address.h"

namespace {

constexpr qsizetype longest = 2 * 1024 * 1024 - 100;

// Any doctype has to stay in front. The first base counts, so a text's own one is completed there.
QString withBase(QString html, const QUrl& base) {
    static const QRegularExpression front(R"(^(\s*(<!--.*?-->|<[!?][^>]*>))*)",
                                          QRegularExpression::DotMatchesEverythingOption);
    static const QRegularExpression ownBase(R"(<base\s[^>]*?href\s*=\s*["']?([^"'\s>]*))",
                                            QRegularExpression::CaseInsensitiveOption);
    // Without a base of its own the text gets the given one. With base path /shop/ and an own
    // `href="img/"` the result is /shop/img/.
    const QUrl whole = base.resolved(QUrl(ownBase.match(html).captured(1)));
    return html.insert(front.match(html).capturedEnd(),
                       "<base href=\"" + QString(whole.toEncoded()).toHtmlEscaped() + "\">");
}

}  // namespace

PageText::PageText(const QString& text, const QUrl& address, bool isPageOfBase) : html(text), base("about:blank") {
    if (!isWebAddress(address)) return;
    base = address;
    place = outgoing(address);
    if (!html.contains(u"referrer", Qt::CaseInsensitive)) referrer = place.resolved(QUrl("/"));
    if (isPageOfBase) return;
    // The base is written while `place` is still the real address, as the next line replaces that
    // by the text's own host.
    html = withBase(html, place);
    place = place.scheme() + "://" + host;
}

bool PageText::isTooLong() const {
    // Counts the encoded form, which can be far longer than the text: "<" takes three characters,
    // and "é", two bytes in UTF-8, takes six.
    return html.toUtf8().toPercentEncoding().size() > longest;
}
