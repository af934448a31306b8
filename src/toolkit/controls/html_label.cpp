/*
 * Turns HTML or plain text into a label with styled links. The setters keep the unstyled text in
 * `source_`; `show` derives `shown_` from it and hands that to the label. Changes of style and
 * presses of links go through `restyle`, which starts from `source_` again so that styles do not
 * pile up. The static methods measure a text without needing a label.
 */
#include "toolkit/controls/html_label.h"

#include "platform/text/links.h"
#include "toolkit/controls/html_text.h"

namespace {

TextStyle linkLook(QColor color, std::optional<Font> font = {}) {
    return {.font = font, .color = color, .underline = true};
}

const QColor linkBlue(0x00, 0x7a, 0xff);

void linkBareAddresses(RichText& text) {
    QList<RichText::Run> links;
    for (const TextLink& found : findLinks(text.text())) {
        const TextRange range{int(found.start), int(found.length)};
        // An address that begins inside a link of the HTML keeps the target given there.
        if (text.styleAt(range.start).link.isEmpty())
            links.append({range, {.link = text.text().mid(range.start, range.length)}});
    }
    text.addStyles(links);
}

// What the HTML itself says about a link's look wins over the label's link style.
RichText withLinkStyle(RichText text, const TextStyle& style) {
    QList<RichText::Run> links;
    for (const RichText::Run& run : text.runs())
        if (!run.style.link.isEmpty()) links.append({run.range, style.with(run.style)});
    return links.isEmpty() ? text : text.addStyles(links);
}

// A link may consist of several runs, when part of it is bold.
TextRange wholeLinkAt(const RichText& text, int position) {
    const QString target = text.styleAt(position).link;
    TextRange link;
    for (const RichText::Run& run : text.runs()) {
        if (run.style.link != target) continue;
        // For position 12, a run from 5 to 10 is taken first and the next, from 10 to 14, extends
        // it. A later run from 30 with the same target is a different link and is left out. This
        // needs the runs in ascending order.
        if (run.range.start == link.end())
            link.length += run.range.length;
        else if (run.range.start <= position)
            link = run.range;
    }
    return link;
}

double heightWithLinks(const QString& html, const Font& font, const Font& linkFont, double width, double lineHeight) {
    // Follows the steps of `show`, so that bare addresses are measured in the link font too.
    // Colour and underline are left out, as they do not change the height.
    RichText text = richTextFromHtml(html);
    linkBareAddresses(text);
    return textSize(withLinkStyle(text, {.font = linkFont}), font, {width, 0}, lineHeight).height();
}

}  // namespace

HtmlLabel::HtmlLabel(QRectF frame)
    : Label(frame), linkStyle_(linkLook(linkBlue)), pressedLinkStyle_(linkLook(linkBlue.darker(150))) {
    setUserInteraction(true);
}

void HtmlLabel::setHtml(const QString& html) {
    html_ = html;
    source_ = richTextFromHtml(html);
    show();
}

void HtmlLabel::setText(const QString& text) {
    html_.clear();
    source_ = RichText(text);
    show();
}

void HtmlLabel::setLinkStyle(const TextStyle& style) {
    linkStyle_ = style;
    restyle();
}

void HtmlLabel::setPressedLinkStyle(const TextStyle& style) {
    // Nothing is redrawn here; the next press of a link uses the new style.
    pressedLinkStyle_ = style;
}

void HtmlLabel::setFindsLinks(bool finds) {
    findsLinks_ = finds;
    restyle();
}

QSizeF HtmlLabel::sizeThatFits(QSizeF size) const {
    return textSize(richText(), font(), {size.width(), 0}, lineHeight());
}

QSizeF HtmlLabel::measure(const QString& html, const Font& font, double width, double lineHeight) {
    return textSize(richTextFromHtml(html), font, {width, 0}, lineHeight);
}

double HtmlLabel::sizeThatFitsHTMLString12(const QString& html, const Font& font, QSizeF constraints, int lines) {
    return measure(html, font, constraints.width(), 1.2).height();
}

double HtmlLabel::sizeThatFitsHTMLString(const QString& html, const Font& font, double lineHeight, double width) {
    return heightWithLinks(html, font, font, width, lineHeight);
}

double HtmlLabel::sizeThatFitsHTMLString12WithURL(const QString& html, const Font& font, QSizeF constraints) {
    return heightWithLinks(html, font, Font(12), constraints.width(), 1.2);
}

double HtmlLabel::sizeThatFitsHTMLString15WithURL(const QString& html, const Font& font, QSizeF constraints) {
    return heightWithLinks(html, font, Font(12), constraints.width(), 1.5);
}

void HtmlLabel::MDAutoFontSize() {
    constexpr double smallest = 7;
    if (text().trimmed().isEmpty()) return;
    double size = font().size();
    // The half line leaves some slack: two lines at size 15 may be up to 37.5 high. The break is
    // needed because the size stays at 7 from then on, even when the text still does not fit.
    while (textSize(text(), Font(size), {width(), 300}).height() > (lines() + 0.5) * size) {
        size = std::max(size - 1, smallest);
        if (size == smallest) break;
    }
    setFont(Font(size));
    // The link style has a font of its own, so the links would keep their old size without this.
    setLinkStyle(linkLook(Qt::white, Font(size)));
}

double HtmlLabel::MDAutoHeight() {
    // Blank text answers 0 but leaves the height of the view as it was.
    if (text().trimmed().isEmpty()) return 0;
    setHeight(textSize(richText(), font(), {width(), 9999}, lineHeight()).height());
    return height();
}

void HtmlLabel::linkPressed(int position) {
    // A negative position gives all links their normal look again.
    restyle(position);
}

void HtmlLabel::restyle(int pressedPosition) {
    // A text that differs from the last one shown was set directly on the label. It becomes the
    // new source; otherwise the restyling would bring back the old text.
    const bool wasSetAsRichText = richText() != shown_;
    if (wasSetAsRichText) source_ = richText();
    show(pressedPosition);
}

void HtmlLabel::show(int pressedPosition) {
    shown_ = source_;
    // Bare addresses must become links before the link style is laid on, and the pressed style
    // comes last so that it covers the normal one.
    if (findsLinks_) linkBareAddresses(shown_);
    shown_ = withLinkStyle(shown_, linkStyle_);
    if (pressedPosition >= 0) shown_.addStyle(wholeLinkAt(shown_, pressedPosition), pressedLinkStyle_);
    setRichText(shown_);
}
