/*
 * Cuts HTML into a flat list of parts by splitting it twice: first around the tables, then each
 * stretch between them around its pictures. What is left is cleaned and appended as text, and
 * since each part is appended as it is met, the list keeps the order of the page. HTMLRender uses
 * the same splitter, but goes straight to the pictures and makes one text of each line.
 */
#include "routing/web/tt_html.h"

#include "app/util/text_util.h"
#include "platform/core/journal.h"
#include "routing/web/html_util.h"
#include "toolkit/text/font.h"

namespace {

constexpr auto tablePage =
    "<html><head><style>img{width:100%;max-width:100px}td{padding:3px} body{padding:0px;margin:0px;font-size:12px} "
    "table{border-color:#eeeeee; border-collapse: collapse;font-size:12px;border-spacing: 0}</style></head><body>"
    "<table border=1>%1</table></body></html>";

// A film becomes a marked picture, so that one search finds both in their order.
QString withLinksAndFilmsMarked(QString html) {
    // The marker attribute is read back in pictureOrFilm(). The film's closing tag is left over
    // and goes in withoutLayoutTags().
    return html.replace("</a>", "</a>\n").replace("<iframe ", "<img ttiframe=1 ");
}

TTDom pictureOrFilm(const Json& tag) {
    const QString url = tag.safeString("src");
    return tag.safeString("ttiframe") == u"1" ? TTDom(TTFlash{url}) : TTDom(TTImg{url});
}

// Hands out the outermost matches and the stretches around them, in order.
template <class OnStretch, class OnTag>
void split(const QString& html, const QString& selector, OnStretch onStretch, OnTag onTag) {
    // The end of the last match handed out. With tables at 10 to 90 and 30 to 50, the second
    // starts before 90 and is skipped, as it is already part of the first.
    qsizetype cursor = 0;
    for (const Json& tag : HtmlUtil::getTags(selector, html).toList()) {
        const qsizetype start = tag["tagStartLoc"].toInt();
        if (start < cursor) continue;
        onStretch(html.mid(cursor, start - cursor));
        onTag(tag);
        cursor = tag["tagEndLoc"].toInt();
    }
    // Without a match this is the whole HTML. Stretches may be empty, as between two adjoining
    // pictures, so the receivers have to drop those.
    onStretch(html.mid(cursor));
}

QString withoutLayoutTags(QString text) {
    for (const char* name : {"div", "span", "p", "br", "em", "u", "h1"}) text = HtmlUtil::killTag(text, name);
    for (const char* end : {"</iframe>", "</span>", "</div>", "</p>", "</em>", "</u>", "</h1>"}) text.remove(end);
    return text;
}

QString withoutEmptyLines(QString text) {
    // The last gap is listed twice because one pass does not look again at what it has put in:
    // four line breaks become three, then two.
    for (const char* gap : {"\n\n \n\n", "\n\n \n", "\n\n  \n", "\n\n\n", "\n\n\n"}) text.replace(gap, "\n\n");
    for (const char* indent : {"\n\n\t", "\n\n\t", "\n\t"}) text.replace(indent, "\n");
    QStringList lines = text.split('\n');
    for (QString& line : lines) line = TextUtil::trimHead(line);
    // Lines of mere blanks are empty only after the trimming, so the doubled breaks are joined
    // here once more.
    return TextUtil::trimHead(lines.join('\n').replace("\n\n", "\n"));
}

}  // namespace

TTHtml::TTHtml(const QString& htmlCode) : content_(htmlCode) {
    parse();
}

void TTHtml::parse() {
    for (const char* lineBreak : {"<br />", "<br/>", "<br>"}) content_.replace(lineBreak, "\n");
    content_ = HtmlUtil::killLinkNoInnerText(withLinksAndFilmsMarked(content_));
    // Each pass shortens what the one before has left: a run of eight breaks becomes four, then
    // two, then one.
    for (const char* gap : {"\n\n\n", "\n\n", "\n\n"}) content_.replace(gap, "\n");

    const auto addTable = [this](const Json& table) {
        // The "@" in the selector asks for the content as HTML, so this holds the markup of the
        // rows, which tablePage wraps in a table of its own.
        const QString rows = table.safeString("innerText");
        if (TextUtil::isNotEmpty(rows)) doms_.append(TTTable{.srcTableHTML = QString(tablePage).arg(rows)});
    };
    split(
        content_, "@table", [this](const QString& stretch) { addText(stretch); }, addTable);
}

void TTHtml::addText(const QString& stretch) {
    const auto addPicture = [this](const Json& tag) {
        if (TextUtil::isNotEmpty(tag["src"])) doms_.append(pictureOrFilm(tag));
    };
    split(
        stretch, "img", [this](const QString& text) { addTextNotLoop(text); }, addPicture);
}

void TTHtml::addTextNotLoop(QString text) {
    // Unescaping follows the removal of tags, so a tag that was written with entities stays as
    // text. Empty lines go last, since removed tags leave new ones.
    text = withoutEmptyLines(TextUtil::unescape(withoutLayoutTags(text)));
    // A picture inside a bold passage leaves one half of its tags on either side.
    if (text == u"<strong>") return;
    if (!text.contains(u"<strong>")) text.remove("</strong>");
    if (text.startsWith(u"<strong>  "))
        for (const char* blanks : {"    ", "   ", "  ", "  ", "  "}) text.replace(blanks, " ");
    if (TextUtil::isNotEmpty(text)) doms_.append(TTText{TextUtil::trimHead(text)});
}

void TTHtml::printNodes() const {
    QStringList nodes;
    for (const TTDom& dom : doms_) {
        if (const auto* text = std::get_if<TTText>(&dom)) nodes << text->text;
        if (const auto* picture = std::get_if<TTImg>(&dom)) nodes << picture->url;
        if (const auto* film = std::get_if<TTFlash>(&dom)) nodes << film->url;
        if (const auto* table = std::get_if<TTTable>(&dom)) nodes << table->srcTableHTML;
    }
    log("TTHtml:" + nodes.join(", "));
}

double TTHtml::getTextWidth(const QString& text) {
    // The added 10 is room beside the text; an empty text gets none of it and yields 0.
    return TextUtil::isEmpty(text) ? 0 : textSize(text, Font(12), {2000, 30}).width() + 10;
}

QList<TTDom> HTMLRender::parseToDoms(const QString& html) {
    QList<TTDom> doms;
    const auto addLines = [&](const QString& stretch) {
        // The indent is put on after trimming, so each text begins with the same four blanks
        // however its line was indented.
        for (const QString& line : stretch.split('\n'))
            if (TextUtil::isNotEmpty(line))
                doms.append(TTText{"    " + TextUtil::trimHead(TextUtil::skipHTMLTagExceptLink(line, ""))});
    };
    split(withLinksAndFilmsMarked(html), "img", addLines, [&](const Json& tag) { doms.append(pictureOrFilm(tag)); });
    return doms;
}
