/*
 * Shapes text into lines, keeps them for the next use, and measures, draws and finds links in
 * them. linesFor() chooses where they are kept: short plain texts in a cache, styled or very long
 * ones in a single last place, and those of other threads nowhere. The lines are shared and
 * constant and know neither rectangle nor alignment, which come with each call. draw() and
 * linkAt() both place lines through originOf(), so a link is hit where it is seen.
 */
#include "toolkit/text/text_layout.h"

#include <QCache>
#include <QPainter>

#include "platform/core/per_app.h"
#include "platform/queues/main_queue.h"
#include "toolkit/text/label.h"
#include "toolkit/text/text_lines.h"

namespace {

using SharedLines = std::shared_ptr<const TextLines>;

// How far beside a link a finger still hits it.
constexpr double linkReach = 6;

// What the shaped lines depend on besides styles. lastOrShaped() leaves the text empty and
// compares the rich text itself.
struct Key {
    bool operator==(const Key&) const = default;

    QString text;
    Font font;
    TextBox box;
    bool appRunsRightToLeft;
};

size_t qHash(const Key& key, size_t seed) {
    // Leaves out some of what == compares. Keys that differ only there share a hash, and == tells
    // them apart; equal keys must never hash differently.
    return qHashMulti(seed, key.text, key.font.size(), key.box.size.width(), key.box.lines);
}

struct Kept {
    // Charged on top of the characters, so that tiny texts cannot pile up: at 30 each, 60,000
    // allows at most 2,000 entries.
    static constexpr int costOfEntry = 30;

    // Counted in characters: some two megabytes.
    QCache<Key, SharedLines> lines{60'000};

    // The last text that had styles or was too long for that: a label measures it, then draws it in a box of that
    // height.
    RichText lastText;
    Key lastKey{};
    SharedLines lastLines;
};

// Has no lock: linesFor() sends other threads away before they reach it.
PerApp<Kept> kept;

bool appRunsRightToLeft() {
    return View::defaultDirection() == Direction::RightToLeft;
}

SharedLines shaped(const RichText& text, const Font& font, const TextBox& box) {
    return std::make_shared<TextLines>(TextLines::shape(text, font, box, appRunsRightToLeft()));
}

SharedLines keptOrShaped(const RichText& text, const Font& font, const TextBox& box) {
    // The key has no styles, so only texts without runs may come here.
    const Key key{text.text(), font, box, appRunsRightToLeft()};
    if (const SharedLines* found = kept->lines.object(key)) return *found;
    const SharedLines lines = shaped(text, font, box);
    // The cache owns this pointer and may delete it at a later insert. Layouts hold the lines
    // through their own shared pointer and outlast that.
    kept->lines.insert(key, new SharedLines(lines), Kept::costOfEntry + text.length());
    return lines;
}

SharedLines lastOrShaped(const RichText& text, const Font& font, const TextBox& box) {
    Key key{{}, font, box, appRunsRightToLeft()};
    // Lines shaped without a height limit also serve a box that is high enough. Measured at height
    // 0 with a result of 48, they are used again for a box of 48, but not for one of 40, where
    // they might have to be cut off.
    const bool holdsAll =
        kept->lastLines && kept->lastKey.box.size.height() <= 0 && kept->lastLines->size.height() <= box.size.height();
    if (holdsAll) key.box.size.setHeight(kept->lastKey.box.size.height());
    if (kept->lastLines && key == kept->lastKey && text == kept->lastText) return kept->lastLines;
    kept->lastText = text;
    // Built anew from the box, as key may carry the earlier height by now, and the shaping below
    // uses the real one.
    kept->lastKey = {{}, font, box, appRunsRightToLeft()};
    return kept->lastLines = shaped(text, font, box);
}

bool fitsAsOneLine(const TextLines& lines, const TextBox& box) {
    return lines.lines.size() <= 1 && lines.size.width() <= box.size.width() + TextLines::widthLeeway;
}

SharedLines linesFor(const RichText& text, const Font& font, const TextBox& box) {
    // Glyphs belong to the thread that shaped them.
    if (!MainQueue::isCurrent()) return shaped(text, font, box);
    // By cost, texts of more than 59,970 characters go this way; QCache would delete them on
    // insertion.
    if (!text.runs().isEmpty() || Kept::costOfEntry + text.length() > kept->lines.maxCost())
        return lastOrShaped(text, font, box);

    // A short text is measured without a box and then drawn in one; both can share a layout.
    constexpr double narrowLetter = 0.45;
    // A cheap guess whether one line could do: 20 letters of size 16 give 144, so a box of 200
    // tries it and one of 100 does not. A wrong guess costs a shaping at most, since
    // fitsAsOneLine() decides.
    if (text.length() * font.size() * narrowLetter < box.size.width()) {
        // Width, height and line limit are dropped, so that boxes of many sizes find the same
        // entry.
        const SharedLines natural = keptOrShaped(text, font, {.lineHeight = box.lineHeight});
        if (fitsAsOneLine(*natural, box)) return natural;
    }
    return keptOrShaped(text, font, box);
}

// Natural and justified follow the app's direction. A width of 40 in a rectangle from 0 to 100
// starts at 30 centred and at 60 on the right.
double leftFor(double width, QRectF rect, Alignment alignment) {
    if (alignment == Alignment::Center) return rect.center().x() - width / 2;
    const bool right = alignment == Alignment::Right || (alignment != Alignment::Left && appRunsRightToLeft());
    return right ? rect.right() - width : rect.left();
}

QPointF originOf(const TextLines::Line& line, const TextLines& all, QRectF rect, Alignment alignment) {
    // Each line is aligned by its own width, but the lines are centred vertically as one block;
    // too high a block sticks out equally above and below.
    return {leftFor(line.width, rect, alignment) + line.shift,
            rect.center().y() - all.size.height() / 2 + line.baseline};
}

void drawGlyphs(QPainter& painter, const QList<QGlyphRun>& glyphs, QPointF origin, double zoom) {
    if (zoom != 1) {
        painter.save();
        // Moves before scaling, so that the origin itself is not scaled, and leaves zero as the
        // origin to draw at.
        painter.translate(std::exchange(origin, {}));
        painter.scale(1 / zoom, 1 / zoom);
    }
    for (const QGlyphRun& run : glyphs) painter.drawGlyphRun(origin, run);
    if (zoom != 1) painter.restore();
}

// `below` is measured from the baseline, in parts of the font's size.
void drawRule(QPainter& painter, const TextLines::Piece& piece, QPointF origin, double below, QColor color) {
    // In steps of a half, and never thinner than that: size 16 gives 1, size 20 gives 1.5.
    const double thickness = std::max(0.5, std::round(piece.fontSize / 8) / 2);
    // Rounded to halves too. With the baseline at 20, size 16 and 0.15 below, 21.9 becomes 22.
    const double top = std::round((origin.y() + piece.fontSize * below - thickness / 2) * 2) / 2;
    for (const QRectF& place : piece.places)
        painter.fillRect(QRectF(origin.x() + place.x(), top, place.width(), thickness), color);
}

void drawPiece(QPainter& painter, const TextLines::Piece& piece, QPointF origin, double zoom, QColor labelColor) {
    const TextStyle& style = piece.style;
    const QColor color = style.color.isValid() ? style.color : labelColor;
    painter.setPen(color);
    drawGlyphs(painter, piece.glyphs, origin, zoom);
    if (style.underline.value_or(false))
        drawRule(painter, piece, origin, 0.15, style.underlineColor.isValid() ? style.underlineColor : color);
    // Negative, so above the baseline, through the letters.
    if (style.strikeThrough.value_or(false)) drawRule(painter, piece, origin, -0.32, color);
}

double distance(QPointF point, QRectF rect) {
    // Zero inside; outside, the larger of the two gaps, not the diagonal: 3 beside and 4 below
    // gives 4.
    return std::max(
        {0.0, rect.left() - point.x(), point.x() - rect.right(), rect.top() - point.y(), point.y() - rect.bottom()});
}

}  // namespace

// The box's width is kept apart, because the shared lines may have been shaped without a box.
TextLayout::TextLayout(const RichText& text, const Font& font, const TextBox& box)
    : lines_(linesFor(text, font, box)), boxWidth_(box.size.width()) {}

QSizeF TextLayout::size() const {
    const double width = std::ceil(lines_->size.width());
    // Rounded up so that the text fits its own size, but not beyond the box: 99.2 in a box of 99.5
    // gives 99.5.
    return {boxWidth_ > 0 ? std::min(width, boxWidth_) : width, lines_->size.height()};
}

bool TextLayout::isCutOff() const {
    return lines_->isCutOff;
}

QRectF TextLayout::rectIn(QRectF rect, Alignment alignment) const {
    const QSizeF text = size();
    return {{leftFor(text.width(), rect, alignment), rect.center().y() - text.height() / 2}, text};
}

int TextLayout::linkAt(QPointF point, QRectF rect, Alignment alignment) const {
    int position = -1;
    double nearest = linkReach;
    for (const TextLines::Line& line : lines_->lines) {
        // The places of a piece are relative to the origin of its line.
        const QPointF inLine = point - originOf(line, *lines_, rect, alignment);
        for (const TextLines::Piece& piece : line.pieces) {
            if (piece.style.link.isEmpty()) continue;
            for (const QRectF& place : piece.places) {
                // The nearest link wins, and of two equally near the first. Without one closer
                // than linkReach the answer stays -1.
                if (distance(inLine, place) >= nearest) continue;
                nearest = distance(inLine, place);
                position = piece.position;
            }
        }
    }
    return position;
}

void TextLayout::draw(QPainter& painter, QRectF rect, Alignment alignment, QColor color,
                      const Callback<int(const Image&)>& frameOf) const {
    for (const TextLines::Line& line : lines_->lines) {
        const QPointF origin = originOf(line, *lines_, rect, alignment);
        for (const TextLines::Piece& piece : line.pieces) {
            // A piece with a picture has that painted in its first place, and no glyphs or rules.
            if (const Image& picture = piece.style.picture)
                picture.paint(painter, piece.places.value(0).translated(origin), frameOf(picture));
            else
                drawPiece(painter, piece, origin, lines_->zoom, color);
        }
    }
}
