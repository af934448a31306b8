/*
 * Reads attributes and rewrites HTML by scanning the text, without building a tree. TagFinder
 * picks the elements for a selector and calls back into parseTag for their attributes. The kill
 * methods share replaceTags and differ in the selector and in the rule that answers what is left
 * in an element's place.
 */
#include "routing/web/html_util.h"

#include "app/util/text_util.h"
#include "platform/text/format.h"
#include "platform/text/text_scanner.h"
#include "routing/web/tag_finder.h"

namespace {

// From just after the "=". Nothing for a run of quotes that makes no sense.
std::optional<QString> readAttributeValue(TextScanner& scanner) {
    const QString quotes = scanner.readRun(u"\"'");
    if (quotes.isEmpty()) return scanner.readUpToAnyOf(u"\n >");
    // An empty value shows up as a run of two equal quotes, so it has to be recognised before
    // longer runs are refused.
    if (quotes == u"\"\"" || quotes == u"''") return "";
    if (quotes.size() > 1) return std::nullopt;
    const QString value = scanner.readUpTo(quotes);
    scanner.read(quotes);
    return value;
}

// `replacement` answers what takes a match's place, or nothing to leave it. Matches inside a removed one are ignored.
// One match at a time: each element that is never closed holds all the rest of the text, and a customer's post can
// have thousands of them.
template <class Replacement>
QString replaceTags(const QString& html, const QString& selector, Replacement replacement) {
    TextScanner scanner(html);
    TagFinder finder(selector, scanner);
    QString result;
    qsizetype copied = 0;
    while (copied < html.size()) {
        const Json tag = finder.next();
        if (tag.isAbsent()) break;
        const qsizetype start = tag["tagStartLoc"].toInt();
        // The finder also answers elements nested in an earlier match. One that starts before
        // `copied` lies in text already replaced, and taking it would make the length in sliced()
        // negative.
        const std::optional<QString> kept = start < copied ? std::nullopt : std::optional<QString>(replacement(tag));
        if (!kept) continue;
        // With "a<b>x</b>c" and "@b" the match runs from 1 to 9: "a" is copied, the element is
        // dropped, and the "c" follows after the loop.
        result += html.sliced(copied, start - copied) + *kept;
        copied = tag["tagEndLoc"].toInt();
    }
    return copied == 0 ? html : result + html.sliced(copied);
}

enum class Decorations { Keep, Drop };

// Needs a selector that reads content, such as "@a"; otherwise there is no "innerText" and no
// picture is kept. Pictures are written anew with nothing but their address, where "file" goes
// before "src". One with neither is left out.
QString imagesInside(const Json& tag, Decorations decorations) {
    const QString content = tag["innerText"].toText();
    QString images;
    if (!content.contains(u"<img")) return images;
    for (const Json& image : HtmlUtil::getTags("img", content)) {
        const Json address = image[image.has("file") ? "file" : "src"];
        const bool isDecoration = address.toText().contains(u"/common/") || address.toText().contains(u"/smiley/");
        if (!address.isAbsent() && (!isDecoration || decorations == Decorations::Keep))
            images += format(R"(<img src="%@">)", address);
    }
    return images;
}

bool leadsSomewhere(const Json& link) {
    const QString address = link["href"].toText();
    return link.has("href") && !link.has("onclick") && !address.contains(u"javascript") &&
           !address.contains(u"onclick");
}

}  // namespace

Json HtmlUtil::getTags(const QString& selector, const QString& html) {
    TextScanner scanner(html);
    // Null HTML gives an absent value, while HTML without a match gives an empty list.
    return html.isNull() ? Json() : getTags(selector, scanner, false);
}

Json HtmlUtil::getTags(const QString& selector, TextScanner& scanner, bool firstOnly) {
    TagFinder finder(selector, scanner);
    Json tags = Json::list();
    // With firstOnly the absent value set after the first append ends the loop.
    for (Json tag = finder.next(); !tag.isAbsent(); tag = firstOnly ? Json() : finder.next()) tags.append(tag);
    return tags;
}

Json HtmlUtil::getTag(const QString& selector, const QString& html) {
    TextScanner scanner(html);
    return getTag(selector, scanner);
}

Json HtmlUtil::getTag(const QString& selector, TextScanner& scanner) {
    return getTags(selector, scanner, true).at(0);
}

Json HtmlUtil::parseTag(TextScanner& scanner, qsizetype tagEnd) {
    const QStringView tag = QStringView(scanner.text()).left(tagEnd);
    Json attributes = Json::dict();
    scanner.setSkipped(std::nullopt);
    // `tagEnd` bounds the search for "=", so text after the tag adds no attributes. A name without
    // "=" is not listed; TagFinder adds "selected" and "checked" itself.
    while (tag.indexOf(u'=', scanner.position()) >= 0) {
        const QString name = scanner.readUpTo(u"=").toLower();
        scanner.read(u"=");
        if (const std::optional<QString> value = readAttributeValue(scanner))
            attributes.set(name, name == u"href" || name == u"src" ? TextUtil::trim(*value) : *value);
    }
    return attributes;
}

// The selector decides how much goes: "span" removes opening tags and leaves the content,
// "@iframe" removes the element with its content.
QString HtmlUtil::killTag(const QString& html, const QString& selector) {
    return replaceTags(html, selector, [](const Json&) { return QString(); });
}

QString HtmlUtil::killLinkNoInnerText(const QString& html) {
    return replaceTags(html, "@a", [](const Json& link) {
        return TextUtil::isEmpty(link["innerText"]) ? std::optional(QString()) : std::nullopt;
    });
}

QString HtmlUtil::killLink(const QString& html, const QString& selector) {
    return replaceTags(html, selector, [](const Json& link) { return imagesInside(link, Decorations::Drop); });
}

QString HtmlUtil::killLinkNoHref(const QString& html, const QString& selector) {
    return replaceTags(html, selector, [](const Json& link) {
        // A link that leads somewhere stays whole. Another loses its text but keeps its pictures,
        // decorations included, unlike in killLink.
        return leadsSomewhere(link) ? std::nullopt : std::optional(imagesInside(link, Decorations::Keep));
    });
}
