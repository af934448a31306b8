/*
 * Keeps a text together with styled runs, and lays further styles over it. Runs stay sorted, free
 * of overlap and without default styles; append() and addStyles() keep it so, and styleAt() needs
 * the order for its binary search.
 */
#include "toolkit/text/rich_text.h"

#include "toolkit/text/text_layout.h"

// An underline of false counts as set and switches it off, but an empty link, picture or invalid
// colour cannot remove what is there.
TextStyle TextStyle::with(const TextStyle& other) const {
    TextStyle style = *this;
    if (other.font) style.font = other.font;
    if (other.face) style.face = other.face;
    if (other.color.isValid()) style.color = other.color;
    if (other.underline) style.underline = other.underline;
    if (other.underlineColor.isValid()) style.underlineColor = other.underlineColor;
    if (other.strikeThrough) style.strikeThrough = other.strikeThrough;
    if (!other.link.isEmpty()) style.link = other.link;
    if (other.picture) style.picture = other.picture;
    return style;
}

RichText::RichText(const QString& text, const TextStyle& style) : text_(text) {
    if (!text.isEmpty() && style != TextStyle()) runs_.append({{0, length()}, style});
}

TextStyle RichText::styleAt(int position) const {
    // Finds the first run that ends behind the position. With runs 0–3 and 5–8, position 4 finds
    // the second, which does not contain it, so the style is empty.
    const auto run = std::ranges::upper_bound(runs_, position, {}, [](const Run& each) { return each.range.end(); });
    return run != runs_.end() && run->range.contains(position) ? run->style : TextStyle();
}

RichText& RichText::append(const QString& text, const TextStyle& style) {
    if (!text.isEmpty() && style != TextStyle()) runs_.append({{length(), int(text.size())}, style});
    text_ += text;
    return *this;
}

RichText& RichText::append(const RichText& other) {
    // Loops over a copy, so that a text can be appended to itself. text_ grows only afterwards,
    // because length() is the shift for the new runs.
    for (Run run : QList<Run>(other.runs_)) {
        run.range.start += length();
        runs_.append(run);
    }
    text_ += other.text_;
    return *this;
}

RichText& RichText::appendPicture(const Image& picture) {
    return picture ? append(QChar(QChar::ObjectReplacementCharacter), {.picture = picture}) : *this;
}

RichText& RichText::addStyle(TextRange range, const TextStyle& style) {
    return addStyles({{range, style}});
}

RichText& RichText::addStyles(const QList<Run>& layers) {
    QList<Run> runs;
    auto old = runs_.cbegin();
    int position = 0;
    const auto takeUpTo = [&](int end, const TextStyle& above) {
        while (position < end) {
            while (old != runs_.cend() && old->range.end() <= position) ++old;
            const bool isInside = old != runs_.cend() && old->range.start <= position;
            // Cuts at each border of an old run. With an old run 2–6 and a layer 4–8 the result is
            // 2–4 old, 4–6 both and 6–8 the layer alone.
            const int next = std::min(end, old == runs_.cend() ? end : isInside ? old->range.end() : old->range.start);
            if (const TextStyle style = isInside ? old->style.with(above) : above; style != TextStyle())
                runs.append({{position, next - position}, style});
            position = next;
        }
    };
    for (const Run& layer : layers) {
        const TextRange range = clamped(layer.range);
        takeUpTo(range.start, {});
        takeUpTo(range.end(), layer.style);
    }
    // Carries over the old runs behind the last layer.
    takeUpTo(length(), {});
    runs_ = runs;
    return *this;
}

TextRange RichText::clamped(TextRange range) const {
    const int start = std::clamp(range.start, 0, length());
    // Added in 64 bits, since start plus length may overflow an int. Start -2 with length 5
    // becomes 0–3.
    const qint64 end = std::clamp<qint64>(qint64(range.start) + range.length, start, length());
    return {start, int(end) - start};
}

QSizeF textSize(const RichText& text, const Font& font, QSizeF box, double lineHeight) {
    return TextLayout(text, font, {.size = box, .lineHeight = lineHeight}).size();
}
