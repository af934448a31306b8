/*
 * Reads HTML from front to back in a single pass and builds a rich text from it. `Reader::read`
 * takes a comment, a tag or a piece of text at each step. Tags change the stack of open styles or
 * ask for line breaks, and text is appended in the style on top of the stack. Unknown tags are
 * dropped while their content stays, and broken markup is read as far as it goes instead of
 * failing.
 */
#include "toolkit/controls/html_text.h"

#include "platform/text/html.h"

namespace {

struct Tag {
    QString name;
    bool closes = false;
    QHash<QString, QString> attributes;
};

// "f60" becomes "#f60", and "#ff660080" becomes "#80ff6600". A text that Qt cannot read gives an
// invalid colour.
QColor colorFrom(QString text) {
    static const QRegularExpression bareDigits(R"(\A(?:[[:xdigit:]]{3}){1,2}\z)");
    text = text.trimmed();
    if (bareDigits.match(text).hasMatch()) text.prepend('#');
    // The shop's colours have their alpha last, Qt's have it first.
    if (text.startsWith('#') && text.size() == 9) text = '#' + text.right(2) + text.mid(1, 6);
    return QColor::fromString(text);
}

// The first match wins, so a name with both "bold" and "italic" in it gives the bold face.
std::optional<Font::Face> faceFrom(const QString& name) {
    if (name.contains(u"awesome", Qt::CaseInsensitive)) return Font::Face::Icon;
    if (name.contains(u"bold", Qt::CaseInsensitive)) return Font::Face::Bold;
    if (name.contains(u"italic", Qt::CaseInsensitive)) return Font::Face::Italic;
    return std::nullopt;
}

TextStyle fontStyle(const QHash<QString, QString>& attributes) {
    // Only the number at the start counts: "14px" gives 14. A relative size such as "+2" does not
    // match and sets no font.
    static const QRegularExpression number(R"(\A\s*(\d{1,3}(?:\.\d+)?))");
    TextStyle style{.face = faceFrom(attributes["face"]), .color = colorFrom(attributes["color"])};
    if (const double size = number.match(attributes["size"]).captured(1).toDouble(); size > 0) style.font = Font(size);
    return style;
}

std::optional<TextStyle> styleOf(const Tag& tag) {
    if (tag.name == "a") return TextStyle{.link = tag.attributes["href"]};
    if (tag.name == "b" || tag.name == "strong") return TextStyle{.face = Font::Face::Bold};
    if (tag.name == "u") return TextStyle{.underline = true};
    if (tag.name == "font") return fontStyle(tag.attributes);
    return std::nullopt;
}

class Reader {
public:
    explicit Reader(const QString& html) : html_(html) {}

    RichText read() {
        while (position_ < html_.size()) {
            // Must come before the tags: "!" may begin a name too, and a comment read as a tag
            // would end at its first ">".
            if (startsHere(u"<!--"))
                skipPast(u"-->");
            else if (const std::optional<Tag> tag = readTag())
                apply(*tag);
            else
                readText();
        }
        return result_;
    }

private:
    struct Open {
        QString name;
        TextStyle style;
    };

    // Past the end this is a null character, so callers may look ahead without checking the
    // length.
    QChar next(qsizetype ahead = 0) const {
        return position_ + ahead < html_.size() ? html_[position_ + ahead] : QChar();
    }
    bool startsHere(QStringView text) const { return QStringView(html_).mid(position_).startsWith(text); }
    TextStyle style() const { return open_.isEmpty() ? TextStyle() : open_.last().style; }

    void skipPast(QStringView mark) {
        const qsizetype found = html_.indexOf(mark, position_, Qt::CaseInsensitive);
        // Without the mark the rest of the input is skipped, for example after a comment that
        // never ends.
        position_ = found < 0 ? html_.size() : found + mark.size();
    }

    void skipBlanks() {
        while (next().isSpace()) ++position_;
    }

    QString readUpTo(QStringView marks) {
        const qsizetype start = position_;
        while (position_ < html_.size() && !marks.contains(next())) ++position_;
        return html_.mid(start, position_ - start);
    }

    void readText() {
        // The first character is taken unseen, since it may be a "<" that begins no tag.
        // `readUpTo` would stop right there, and `read` would never get on.
        const QChar first = html_[position_++];
        const QString text = Html::unescape(first + readUpTo(u"<"));
        // Blanks between paragraphs are dropped and the wish for a new line stays: "<p>a</p>", a
        // line break and "<p>b</p>" give "a" and "b" on two lines with no empty one between.
        if (wantsNewLine_ && text.trimmed().isEmpty()) return;
        if (std::exchange(wantsNewLine_, false) && !text.startsWith('\n')) beginLine();
        result_.append(text, style());
    }

    void beginLine() {
        if (!result_.isEmpty() && !result_.text().endsWith('\n')) result_.append("\n");
    }

    // A "<" that begins no tag ("size < 5", "<3") is text.
    std::optional<Tag> readTag() {
        const bool closes = next(1) == '/';
        const char16_t first = next(closes ? 2 : 1).toLower().unicode();
        const bool beginsName = (first >= 'a' && first <= 'z') || first == '!' || first == '?';
        // Without a ">" further on, no tag can end, so the "<" is text.
        if (next() != '<' || !beginsName || position_ > lastTagEnd_) return std::nullopt;

        position_ += closes ? 2 : 1;
        Tag tag{readUpTo(u" \t\r\n/>").toLower(), closes};
        while (position_ < html_.size() && next() != '>') readAttribute(tag);
        skipPast(u">");
        return tag;
    }

    void readAttribute(Tag& tag) {
        // Each call moves on by at least one character, which the loop in `readTag` relies on to
        // end.
        if (next().isSpace() || next() == '/') return void(++position_);
        const QString name = readUpTo(u" \t\r\n=>").toLower();
        skipBlanks();
        // An attribute without a value is not kept.
        if (next() != '=') return;
        ++position_;
        skipBlanks();
        tag.attributes.insert(name, Html::unescape(readValue()));
    }

    QString readValue() {
        const QChar quote = next();
        // A quote without its partner does not swallow the rest; the value then ends at the next
        // blank or ">".
        const qsizetype end = quote == '"' || quote == '\'' ? html_.indexOf(quote, position_ + 1) : -1;
        if (end < 0) return readUpTo(u" \t\r\n>");
        const qsizetype start = std::exchange(position_, end + 1) + 1;
        return html_.mid(start, end - start);
    }

    void apply(const Tag& tag) {
        if (tag.name == "br") {
            // A pending paragraph edge comes first: "<p>a</p><br>b" leaves one empty line between
            // "a" and "b".
            if (std::exchange(wantsNewLine_, false)) beginLine();
            result_.append("\n");
        } else if (tag.name == "p") {
            wantsNewLine_ = true;
        } else if (tag.name == "blockquote") {
            // Before and after it, so that its words are not taken for the author's own.
            beginLine();
            result_.append(QString(27, '-'));
            wantsNewLine_ = true;
        } else if (tag.closes) {
            close(tag.name);
        } else if (tag.name == "script" || tag.name == "style") {
            skipPast(QString("</" + tag.name));
            skipPast(u">");
        } else if (const std::optional<TextStyle> own = styleOf(tag)) {
            // Each entry holds the merged style of all tags around it, so a bold part inside a
            // link keeps the target.
            open_.append({tag.name, style().with(*own)});
            ++openCounts_[tag.name];
        }
    }

    // What was opened inside the tag and left open ends with it.
    void close(const QString& name) {
        // Without this test, a closing tag that was never opened would empty the stack and go on
        // taking from it. For "<a><b></a>" the loop takes off "b", then "a".
        if (openCounts_.value(name) == 0) return;
        for (QString closed; closed != name; --openCounts_[closed]) closed = open_.takeLast().name;
    }

    const QString html_;
    // Has to stay below `html_`, as members are initialised in the order of their declaration. It
    // is -1 without any ">", and then no "<" counts as a tag.
    const qsizetype lastTagEnd_ = html_.lastIndexOf('>');
    qsizetype position_ = 0;
    QList<Open> open_;
    QHash<QString, int> openCounts_;
    // After the edge of a paragraph: the next text, when there is one, starts a line.
    bool wantsNewLine_ = false;
    RichText result_;
};

}  // namespace

RichText richTextFromHtml(const QString& html) {
    return Reader(html).read();
}
