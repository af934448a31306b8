/*
 * Prepares texts for labels in two independent ways. unescapeHtml decodes entities, lets
 * withoutTags strip the markup, and then tidies line breaks and ends. parseEmojiText walks a text
 * from code to code and puts pictures between the pieces.
 */
#include "routing/web/kq_text_handler.h"

#include "app/core/i_context.h"
#include "app/util/html_reading.h"
#include "app/util/text_util.h"
#include "platform/core/journal.h"
#include "platform/text/format.h"
#include "platform/text/text_scanner.h"
#include "routing/web/html_util.h"
#include "toolkit/text/rich_text.h"

namespace {

QString withoutTags(QString text) {
    if (!text.contains(u'<')) return text;
    text.remove("<p>").replace("</p>", "\n");
    text = withReplaced(text, {"</span>", "</div>", "<div>", "<span>", "<strong>", "</strong>"}, "");
    text = withReplaced(text, {"<br>", "<br/>", "<br />"}, "\n");
    text = withReplaced(text, {"</>", "<ul>", "</ul>", "<li>", "</li>", "<em>", "</em>"}, "");
    for (const char* selector : {"span", "img", "@iframe"}) text = HtmlUtil::killTag(text, selector);
    // Comes last, since a link may become empty only once the spans and pictures in it are gone.
    return HtmlUtil::killLinkNoInnerText(text);
}

}  // namespace

QString KQTextHandler::unescapeHtml(const QString& html) {
    static const QRegularExpression image("<img[^>]*>", QRegularExpression::CaseInsensitiveOption);
    // The server escapes some texts again each time it stores them.
    const QString decoded = TextUtil::unescape(TextUtil::unescape(TextUtil::unescape(html)));
    if (IContext::debugLevel() > 2) log("unescapeHtml:" + decoded);

    // Decoding has to come first: "&lt;p&gt;" is a tag to remove only after it has become "<p>".
    QString text = withoutTags(withPlainQuotes(decoded).remove("&nbsp;"));
    // The pattern still catches "<img/>", which killTag passes over because its selector looks for
    // "<img" with a blank.
    return withSingleLineBreaks(text.remove("iframe").remove(image)).trimmed();
}

RichText KQTextHandler::parseEmojiText(const QString& text, int fontSize) {
    constexpr QStringView tagStart = u"[em_";
    TextScanner scanner(text);
    RichText result(scanner.readUpTo(tagStart));
    while (scanner.read(tagStart)) {
        // Without a number from 1 up just the "[em_" is dropped, so "[em_x]" leaves "x]".
        if (const qint64 number = scanner.readInt().value_or(0); number >= 1) {
            if (const Image emoticon = Image::named(format("%i.gif", number)))
                result.append(QChar(QChar::ObjectReplacementCharacter), {.font = Font(fontSize), .picture = emoticon});
            scanner.read(u"]");
        }
        result.append(scanner.readUpTo(tagStart));
    }
    return result;
}
