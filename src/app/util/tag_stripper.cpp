/*
 * Walks once through the HTML, copying text and deciding at each "<" what becomes of the tag.
 * readTag() drops simple tags and passes the others to readElement(), which picks a method by name
 * and rules. All of them move the same scanner and add to the same text, and a false answer ends
 * the run. A framed quote goes through a stripper of its own, one level deeper.
 */
#include "app/util/tag_stripper.h"

#include "app/util/html_reading.h"
#include "app/util/text_util.h"
#include "platform/text/format.h"
#include "routing/web/html_util.h"

namespace {

// Deeper quotes lose their frames, so that no post can exhaust the stack.
constexpr int deepestQuote = 32;

// Tag names end at a blank or ">", so a line feed would become part of the name and hide the
// element.
QString withBlankAfterNames(QString html) {
    return html.replace("<a\n", "<a ").replace("<img\n", "<img ").replace("<p\n", "<p ");
}

QString closingTag(const QString& name) {
    return "</" + name + '>';
}

}  // namespace

QString TagStripper::strip(const QString& html, const Rules& rules) {
    return TagStripper(html, rules, 0).run();
}

// The rules are held by reference and must outlive the stripper. The last blank is looked up in
// the scanner's text, so that member has to stay declared after the scanner.
TagStripper::TagStripper(const QString& html, const Rules& rules, int quoteDepth)
    : rules_(rules), quoteDepth_(quoteDepth), scanner_(withBlankAfterNames(html)) {
    if (rules.quotes != Quotes::Strip) scanner_.setSkipped("");
}

QString TagStripper::run() {
    do text_ += scanner_.readUpTo(u"<");
    while (scanner_.read(u"<") && readTag());
    return text_;
}

// The name runs up to the next blank. So a tag without attributes is dropped unseen, unless it stands in the last word.
bool TagStripper::readTag() {
    const qsizetype start = scanner_.start();
    const QString name = scanner_.readUpToAnyOf(u" >");
    const qsizetype end = start + name.size();
    // The order matters: with a blank still ahead, the name stops inside the text and `end` is a
    // valid index.
    if (start > lastBlank_ || scanner_.text()[end] == u' ') return readElement(name);

    const bool isQuote = rules_.quotes != Quotes::Strip && name == u"blockquote";
    // For "<b>" this lands just past the ">". A quote stays in front of it, because readQuote()
    // reads it.
    scanner_.setPosition(end + (isQuote ? 0 : 1));
    return !isQuote || readQuote(name);
}

bool TagStripper::readElement(const QString& name) {
    const QString kind = name.toLower();
    // The comparison ignores case, but the name is handed on as written, so "<A" is closed by
    // "</A>".
    if (kind == u"a" && rules_.links != Links::Strip) return keepLink(name);
    if (kind == u"strong" && rules_.keepsStrong) return keepStrong(name);
    if (kind == u"img" && rules_.images != Images::Strip) return keepImage();
    if (kind == u"blockquote" && rules_.quotes != Quotes::Strip) return readQuote(name);
    skipAttributes();
    return true;
}

bool TagStripper::keepLink(const QString& name) {
    // Holds the attributes, the ">" and the content, from which the whole element is put together
    // again for HtmlUtil.
    const std::optional<QString> rest = readUntil(closingTag(name));
    if (!rest) return false;
    const Json link = HtmlUtil::getTag("/a", format("<a %@</a>", *rest));
    // An element that gives no link is dropped, and the text goes on after it.
    if (link.isAbsent()) return true;

    QString address = link["href"].toText();
    if (rules_.links == Links::Absolute) address = TextUtil::getAbsUrl(address, rules_.baseUrl);
    text_ += format(R"(<a href="%@">%@</a>)", address, link["innerText"]);
    return true;
}

bool TagStripper::keepStrong(const QString& name) {
    const std::optional<QString> rest = readUntil(closingTag(name));
    // The content is copied as it is, so tags inside it stay.
    if (rest) text_ += format("<strong %@</strong>", *rest);
    return rest.has_value();
}

bool TagStripper::keepImage() {
    const std::optional<QString> attributes = readUntil(">");
    if (!attributes) return false;
    const QString tag = format("<img %@ >", *attributes);
    if (rules_.images == Images::AsWritten)
        text_ += tag;
    else if (const Json image = HtmlUtil::getTag("img", tag); !image.isAbsent())
        text_ += format(R"(<img src="%@">)", TextUtil::getAbsUrl(image["src"].toText(), rules_.baseUrl));
    return true;
}

bool TagStripper::readQuote(const QString& name) {
    scanner_.read(u">");
    const std::optional<QString> quote = readQuoteContent(name);
    // Under `Remove` the quote is passed over in the same way, but nothing is added.
    if (quote && rules_.quotes == Quotes::Frame) text_ += framed(*quote);
    return quote.has_value();
}

// From here on, the text after a tag loses its leading blanks under all rules.
void TagStripper::skipAttributes() {
    scanner_.setSkipped(rules_.keepsStrong ? std::optional<QString>(" \t\u00A0\u3000") : std::nullopt);
    while (true) {
        const bool hasName = !scanner_.readUpToAnyOf(u"=>").isEmpty();
        // The ">" is tried first, so it is consumed even when no name stands before it. Without a
        // name or a "=" the loop ends, so each further round has moved on.
        if (scanner_.read(u">") || !hasName || !scanner_.read(u"=")) return;
        skipAttributeValue(scanner_);
    }
}

std::optional<QString> TagStripper::readUntil(const QString& mark) {
    const QString passed = scanner_.readUpTo(mark);
    // The mark is consumed but not returned. Without it the callers answer false, which ends the
    // text.
    return scanner_.read(mark) ? std::optional(passed) : std::nullopt;
}

// Up to the closing tag that belongs to the opening one, or the last when there are too few.
std::optional<QString> TagStripper::readQuoteContent(const QString& name) {
    const QString& html = scanner_.text();
    const QString opening = '<' + name, closing = closingTag(name);
    const qsizetype start = scanner_.position();
    qsizetype end = -1;
    // Counts the open quotes. With one quote nested in another, the first closing tag finds one
    // more opening, so the count goes to 2 and back to 1; the second closing tag brings it to 0.
    for (qsizetype open = 1; open > 0; --open) {
        const qsizetype from = scanner_.position();
        const qsizetype next = html.indexOf(closing, from);
        if (next < 0) break;
        // Looks only between the last closing tag and this one, so no opening is counted twice.
        open += QStringView(html).sliced(from, next - from).count(opening);
        end = next;
        scanner_.setPosition(next + closing.size());
    }
    // The closing tag is left out, though the scanner already stands behind it.
    return end < 0 ? std::nullopt : std::optional(html.sliced(start, end - start));
}

QString TagStripper::framed(const QString& quote) const {
    const Rules inner = quoteDepth_ < deepestQuote ? rules_ : Rules();
    QString text = TextUtil::trim(TagStripper(quote, inner, quoteDepth_ + 1).run());
    // Each pass halves a run of blanks, so six passes bring up to 64 down to one.
    for (int pass = 0; pass < 6; ++pass) text.replace("  ", " ");
    return format("---------------------------\n%@\n---------------------------\n", text);
}
