/*
 * Reduces HTML to text, or to HTML with few tags, in two ways. The skip functions describe what is
 * to survive as rules for TagStripper and trim its result. The others edit the text itself by
 * patterns and lists of tags, without building a tree.
 */
#include "app/util/html_reading.h"
#include "app/util/tag_stripper.h"
#include "app/util/text_util.h"
#include "routing/web/html_util.h"

namespace {

using Links = TagStripper::Links;
using Images = TagStripper::Images;
using Quotes = TagStripper::Quotes;

// Callers name just the rules that matter to them; the others keep the defaults of Rules. Trimming
// follows the stripping, because a removed tag can leave a blank at the end, as in "a </p>".
QString stripped(const QString& html, const TagStripper::Rules& rules) {
    return TextUtil::trim(TagStripper::strip(html, rules));
}

}  // namespace

QString TextUtil::skipHTMLTag(const QString& html) {
    return stripped(html, {});
}

QString TextUtil::skipHTMLTagExceptLink(const QString& html, const QString& baseUrl) {
    return stripped(html, {.links = Links::Absolute, .baseUrl = baseUrl});
}

QString TextUtil::skipHTMLTagExceptLinkAndStrong(const QString& html) {
    return stripped(html, {.links = Links::AsWritten, .keepsStrong = true});
}

QString TextUtil::skipHTMLTagExceptLinkAndImgs(const QString& html, const QString& baseUrl) {
    return stripped(html, {.links = Links::Absolute, .images = Images::Absolute, .baseUrl = baseUrl});
}

QString TextUtil::skipHTMLTagExceptImgs(const QString& html) {
    return stripped(html, {.images = Images::AsWritten});
}

QString TextUtil::skipHTMLTagExceptBlockQuotes(const QString& html) {
    return stripped(html, {.quotes = Quotes::Frame});
}

QString TextUtil::skipHTMLTagRemoveAllBlockQuotes(const QString& html) {
    const QString text = TagStripper::strip(html, {.quotes = Quotes::Remove});
    // "&nbsp;" goes before the line breaks are reduced, so that breaks with nothing else between
    // them become neighbours.
    return trim(withSingleLineBreaks(withPlainQuotes(text).remove("&nbsp;")));
}

QString TextUtil::killHtmlTags(const QString& html) {
    // "[^>]" matches line breaks too, so a tag spread over several lines is removed as one. An
    // empty "<>" stays.
    static const QRegularExpression tag("<[^>]+>");
    return QString(html).remove(tag);
}

// Replaces the listed spellings, which carry no attributes: "<p>a</p>b<br>c" becomes "a", "b" and
// "c" on lines of their own.
QString TextUtil::toText(const QString& html) {
    return withReplaced(withReplaced(html, {"<p>", "<P>"}, ""), {"</p>", "</P>", "<br>", "<br/>", "<br />", "<BR>"},
                        "\n");
}

QString TextUtil::fixText(const QString& html) {
    QString text = html;
    // The order counts, as each selector works on what the one before has left.
    for (const char* selector : {"@script", "@SCRIPT", "div", "DIV", "span", "SPAN", "font", "FONT", "p", "P",
                                 "/blockquote", "ul", "li", "!--", "table", "tr", "td"})
        text = HtmlUtil::killTag(text, selector);
    for (const char* selector : {"@a", "@A"}) text = HtmlUtil::killLinkNoHref(text, selector);
    text = withReplaced(text,
                        {"</b>", "</ul>", "</li>", "<strong>", "</strong>", "</div>", "</DIV>", "</font>", "</FONT>",
                         "</span>", "</SPAN>", "</td>", "</tr>", "</table>"},
                        "");
    // Paragraph ends and breaks are not in the list above, so that those still present can become
    // line breaks here.
    return trimHead(toText(text));
}
