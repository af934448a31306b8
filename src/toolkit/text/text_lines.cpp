/*
 * Breaks a rich text into paragraphs, shapes them with QTextLayout and keeps the glyphs and
 * measures line by line. A Shaper is made for one text and used once. Each paragraph gets its
 * direction first, then its lines are added until the box is full; in that case the last line is
 * taken out again and replaced by one that ends in "…". Fonts go into Qt enlarged by the zoom and
 * the measures that come out are divided by it, while the glyphs stay enlarged.
 */
#include "toolkit/text/text_lines.h"

#include <QFontMetricsF>
#include <QTextBoundaryFinder>
#include <QTextLayout>

namespace {

constexpr double largestFontSize = 1000;
// Counted in enlarged units. room() divides it by the zoom and nextLine() multiplies again, so Qt
// is never given a wider line than this.
constexpr double endlessWidth = 4'000'000;
constexpr QChar ellipsis(0x2026);
constexpr QChar leftToRightMark(0x200e);
// Keeps the room for a picture and is never drawn.
constexpr QChar pictureHolder(0x2022);
// Stands for a character without a style of its own. It is one below the first run, so a loop over
// all fonts can start here.
constexpr int noRun = -1;

// The text between two line breaks, with the number of its run for each character.
struct Paragraph {
    int length() const { return int(text.size()); }
    void insert(int position, QChar character, int run) {
        text.insert(position, character);
        runs.insert(position, run);
    }
    void append(const Paragraph& other) {
        text += other.text;
        runs += other.runs;
    }
    Paragraph mid(int start, int length) const {
        return {text.mid(start, length), runs.mid(start, length), isRightToLeft};
    }

    // The stretches of one run each that make up a range.
    QList<TextRange> stretches(TextRange range) const {
        // With the runs {-1, -1, 0, 0, 1}, the range {1, 3} gives {1, 1} and {2, 2}. An empty
        // range gives none.
        QList<TextRange> found;
        for (int i = range.start; i < range.end(); ++i) {
            if (i == range.start || runs[i] != runs[i - 1]) found.append({i, 0});
            ++found.last().length;
        }
        return found;
    }

    QString text;
    // Must stay as long as `text`: each entry is an index into the rich text's runs, or noRun.
    QList<int> runs;
    bool isRightToLeft = false;
};

bool isLineBreak(QChar character) {
    return character == '\n' || character == '\r' || character == QChar::LineSeparator ||
           character == QChar::ParagraphSeparator;
}

// There is at least one paragraph, and a break at the end adds an empty one: "a\r\nb\n" gives "a",
// "b" and "". Positions in a paragraph are not those of the rich text, because breaks are left out
// and pictures shrink.
QList<Paragraph> paragraphsOf(const RichText& rich) {
    const QString& text = rich.text();
    QList<int> runs(text.size(), noRun);
    for (int run = 0; run < rich.runs().size(); ++run)
        std::fill_n(runs.begin() + rich.runs()[run].range.start, rich.runs()[run].range.length, run);

    QList<Paragraph> paragraphs(1);
    for (int i = 0; i < text.size(); ++i) {
        Paragraph& last = paragraphs.last();
        if (runs[i] != noRun && rich.runs()[runs[i]].style.picture) {
            // A picture's run becomes a single character however long it is; the rest of its range
            // is dropped.
            if (i == rich.runs()[runs[i]].range.start) last.insert(last.length(), pictureHolder, runs[i]);
        } else if (!isLineBreak(text[i])) {
            last.insert(last.length(), text[i] == '\t' ? QChar(' ') : text[i], runs[i]);
        } else if (text[i] != '\n' || i == 0 || text[i - 1] != '\r') {
            paragraphs.emplaceBack();
        }
    }
    return paragraphs;
}

// An Arabic product name often begins with a Latin brand, so in an Arabic app any Arabic letter decides.
bool runsRightToLeft(const QString& text, bool appRunsRightToLeft) {
    // Here the first letter with a direction decides, while in a right-to-left app one such letter
    // anywhere is enough.
    if (!appRunsRightToLeft) return text.isRightToLeft();
    return std::any_of(text.begin(), text.end(), [](QChar character) {
        return character.direction() == QChar::DirAL || character.direction() == QChar::DirR;
    });
}

// After an Arabic word, "$12.99" and "-20%" would come apart into "12.99$" and "%20-".
void keepAmountsTogether(Paragraph& paragraph) {
    // Takes a number only with a currency sign or a percent sign next to it. The lookbehind keeps
    // a match from starting in the middle of a number.
    static const QRegularExpression amount(R"((?<![\d.,])[-+]?(?:\p{Sc} ?\d[\d.,]*+|\d[\d.,]*+(?:%|\p{Sc})))");
    // The emptied paragraph keeps its direction, since mid() copies that too.
    const Paragraph old = std::exchange(paragraph, paragraph.mid(0, 0));
    int copied = 0;
    for (const QRegularExpressionMatch& match : amount.globalMatch(old.text)) {
        const int position = int(match.capturedStart());
        paragraph.append(old.mid(copied, position - copied));
        // The mark takes the run of the amount's first character, so it brings no further change
        // of font.
        paragraph.insert(paragraph.length(), leftToRightMark, old.runs[position]);
        // Stops at the start of the amount, not at its end, so the next append copies the amount
        // right behind its mark.
        copied = position;
    }
    paragraph.append(old.mid(copied, old.length() - copied));
}

class Shaper {
public:
    Shaper(const RichText& text, const Font& font, const TextBox& box) : text_(text), font_(font), box_(box) {
        // A single fractional size enlarges the whole text, the plain font included: 13.5 points
        // are then shaped as 54.
        for (int run = noRun; run < text.runs().size(); ++run)
            if (const double size = fontOf(run).size(); size != std::floor(size)) result_.zoom = 4;
    }

    TextLines shape(bool appRunsRightToLeft) {
        for (Paragraph& paragraph : paragraphsOf(text_)) {
            paragraph.isRightToLeft = runsRightToLeft(paragraph.text, appRunsRightToLeft);
            if (paragraph.isRightToLeft) keepAmountsTogether(paragraph);
            // A paragraph that finds no room at all cuts the line before it: "a" and "b" in a box
            // of one line become "a…". There is a line to cut by then, because the first one is
            // accepted in any case.
            if (addParagraph(paragraph)) continue;
            cutLastLine();
            break;
        }
        for (const TextLines::Line& line : result_.lines)
            result_.size = {std::max(result_.size.width(), line.width), line.top + line.height};
        return result_;
    }

private:
    const TextStyle& styleOf(int run) const { return run == noRun ? plain_ : text_.runs()[run].style; }

    // A run's font replaces the text's font, and a run's face replaces the face of either.
    // Measuring and shaping both come through here, so they agree on the clamped size.
    Font fontOf(int run) const {
        const TextStyle& style = styleOf(run);
        const Font font = style.font.value_or(font_);
        return Font(std::clamp(font.size(), 0.0, largestFontSize), style.face.value_or(font.face()));
    }

    QFont shapingFont(int run) const {
        const Font font = fontOf(run);
        QFont shaping = font.withSize(font.size() * result_.zoom).toQFont();
        if (const Image picture = styleOf(run).picture) {
            // The picture is as high as a line of its font, and letter spacing stretches its
            // holder to the matching width. At 10 points, a picture of 40 by 20 is 12 high and 24
            // wide; with a zoom of 4 the holder has to advance by 96.
            const double width = font.size() * TextLayout::lineFactor * picture.width() / picture.height();
            shaping.setKerning(false);
            shaping.setLetterSpacing(QFont::AbsoluteSpacing,
                                     width * result_.zoom - QFontMetricsF(shaping).horizontalAdvance(pictureHolder));
        }
        return shaping;
    }

    // Runs that differ in other parts of their style, such as a link, can share one format.
    bool isShapedAlike(int run, int other) const {
        return fontOf(run) == fontOf(other) && styleOf(run).picture == styleOf(other).picture;
    }

    // In points, before the zoom. A box 100 wide gives 100.5; without a width, a zoom of 4 gives
    // 1,000,000.
    double room() const {
        return box_.size.width() > 0 ? std::min(box_.size.width() + TextLines::widthLeeway, endlessWidth / result_.zoom)
                                     : endlessWidth / result_.zoom;
    }

    std::unique_ptr<QTextLayout> begin(const Paragraph& paragraph, QTextOption::WrapMode wrapping,
                                       bool justified = false) const {
        auto layout = std::make_unique<QTextLayout>(paragraph.text, shapingFont(noRun));
        // AlignAbsolute keeps lines at the left edge in right-to-left paragraphs too, where Qt
        // would otherwise mirror the alignment.
        QTextOption option(justified ? Qt::AlignJustify : Qt::AlignLeft | Qt::AlignAbsolute);
        option.setWrapMode(wrapping);
        option.setUseDesignMetrics(true);
        option.setTextDirection(paragraph.isRightToLeft ? Qt::RightToLeft : Qt::LeftToRight);
        layout->setTextOption(option);

        QList<QTextLayout::FormatRange> formats;
        int formerRun = noRun;
        for (const TextRange stretch : paragraph.stretches({0, paragraph.length()})) {
            const int run = paragraph.runs[stretch.start];
            // Qt looks its font up anew for every stretch that has a format.
            if (isShapedAlike(run, noRun)) continue;
            formats.append({stretch.start, stretch.length});
            // Compares with the last stretch that got a format, even if plain text stands between
            // the two.
            if (formerRun != noRun && isShapedAlike(run, formerRun))
                formats.last().format = formats[formats.size() - 2].format;
            else
                formats.last().format.setFont(shapingFont(run));
            formerRun = run;
        }
        if (!formats.isEmpty()) layout->setFormats(formats);
        layout->setCacheEnabled(true);
        layout->beginLayout();
        return layout;
    }

    QTextLine nextLine(QTextLayout& layout, double width) const {
        QTextLine line = layout.createLine();
        if (!line.isValid()) return line;
        line.setLineWidth(width * result_.zoom);
        // Puts the baseline at 0, so glyph positions count from it and the line's own `baseline`
        // can be added later.
        line.setPosition({0, -line.ascent()});
        return line;
    }

    // Answers false when the box is full before the paragraph ends. Qt's time grows with the square of the styles in
    // a paragraph, so a long one is shaped through a window that moves on by whole lines.
    bool addParagraph(const Paragraph& paragraph) {
        // Up to 2000 characters go through in one part. In a longer paragraph the first part has
        // 300: if its lines end at 90, 180, 270 and 295, the last is dropped for being past 290,
        // and the next part starts at 270.
        const int usualWindow = paragraph.length() > 2000 ? 300 : 2000;
        // A line that ends this near the window's edge might have ended elsewhere in the whole text.
        constexpr int uncertainEnd = 10;
        // Qt would widen only the Latin blanks of an Arabic line.
        const bool justified = box_.justified && box_.size.width() > 0 && !paragraph.isRightToLeft;
        for (int start = 0, window = usualWindow;;) {
            const Paragraph part = paragraph.mid(start, window);
            const bool isAllTheRest = start + window >= paragraph.length();
            const auto layout = begin(part, QTextOption::WrapAtWordBoundaryOrAnywhere, justified);
            int taken = 0;
            for (QTextLine line = nextLine(*layout, room()); line.isValid(); line = nextLine(*layout, room())) {
                const int end = line.textStart() + line.textLength();
                if (!isAllTheRest && end > window - uncertainEnd) break;
                if (!hasRoomForLine(lineSize(part, line))) return false;
                // Only the paragraph's last line gets this far, since lines of an earlier part
                // stop short of its end.
                const bool isLast = end >= part.length();
                TextLines::Line& added = addLine(part, line);
                if (isLast) countTrailingSpaces(added, part);
                if (justified && !isLast) added.width = box_.size.width();
                // Keeps the whole paragraph rather than the part, because cutting needs the words
                // that follow the line. The range therefore counts from the paragraph's start.
                last_ = paragraph;
                lastRange_ = {start + line.textStart(), line.textLength()};
                taken = end;
            }
            if (isAllTheRest) return true;
            start += taken;
            // When not even one line was certain, the same start is tried with twice the window,
            // until a line fits in or the window reaches the end.
            window = taken > 0 ? usualWindow : 2 * window;
        }
    }

    double bottom() const {
        return result_.lines.isEmpty() ? 0 : result_.lines.last().top + result_.lines.last().height;
    }
    double heightFor(double fontSize) const { return fontSize * TextLayout::lineFactor * box_.lineHeight; }

    bool hasRoomForLine(double fontSize) const {
        // The first line is accepted even if the box is too low for it, so there is something to
        // show and to cut.
        if (result_.lines.isEmpty()) return true;
        if (box_.lines > 0 && result_.lines.size() >= box_.lines) return false;
        // The small allowance absorbs rounding, as when three lines of 14.4 are to fill a height
        // of 43.2.
        return box_.size.height() <= 0 || bottom() + heightFor(fontSize) <= box_.size.height() + 1e-6;
    }

    double lineSize(const Paragraph& paragraph, const QTextLine& line) const {
        // An empty line has no stretches to measure and takes the height of the plain font.
        if (line.textLength() == 0) return fontOf(noRun).size();
        double size = 0;
        for (const TextRange stretch : paragraph.stretches({line.textStart(), line.textLength()}))
            size = std::max(size, fontOf(paragraph.runs[stretch.start]).size());
        return size;
    }

    TextLines::Line& addLine(const Paragraph& paragraph, const QTextLine& shaped) {
        const double size = lineSize(paragraph, shaped);
        TextLines::Line line{.shift = -shaped.naturalTextRect().x() / result_.zoom,
                             .width = shaped.naturalTextWidth() / result_.zoom,
                             .top = bottom(),
                             .height = heightFor(size)};
        // Extra line height is split evenly above and below. At 10 points and a lineHeight of 1.5,
        // the line is 18 high and its baseline lies at 3 + 9.6 = 12.6 below its top.
        line.baseline =
            line.top + (line.height - size * TextLayout::lineFactor) / 2 + size * TextLayout::baselineFactor;
        for (const TextRange stretch : paragraph.stretches({shaped.textStart(), shaped.textLength()}))
            line.pieces.append(pieceOf(shaped, stretch, paragraph.runs[stretch.start]));
        return result_.lines.emplaceBack(std::move(line));
    }

    TextLines::Piece pieceOf(const QTextLine& line, TextRange range, int run) const {
        const double size = fontOf(run).size();
        TextLines::Piece piece{.style = styleOf(run), .fontSize = size};
        if (size <= 0) return piece;
        piece.glyphs = line.glyphRuns(range.start, range.length);
        if (run == noRun) return piece;

        // The start of the whole run, not of this piece, so a link that wraps gives the same
        // position in each of its lines.
        piece.position = text_.runs()[run].range.start;
        for (const QGlyphRun& glyphs : piece.glyphs) {
            const QRectF place = glyphs.boundingRect();
            // The height comes from the font size and not from the glyphs: at 10 points, from 9.6
            // above the baseline to 2.4 below.
            piece.places.append({place.x() / result_.zoom, -size * TextLayout::baselineFactor,
                                 place.width() / result_.zoom, size * TextLayout::lineFactor});
        }
        return piece;
    }

    // Screens keep two labels apart by a blank at the end of the first.
    void countTrailingSpaces(TextLines::Line& line, const Paragraph& paragraph) const {
        double spaces = 0;
        for (int i = paragraph.length() - 1; i >= 0 && paragraph.text[i] == ' '; --i)
            spaces += QFontMetricsF(shapingFont(paragraph.runs[i])).horizontalAdvance(' ') / result_.zoom;
        // Blanks may fill the line but not overflow it: at a width of 97 with room for 100.5, at
        // most 3.5 are added.
        spaces = std::min(spaces, std::max(0.0, room() - line.width));
        line.width += spaces;
        // In a right-to-left line the trailing blanks stand at the left, so the glyphs move right
        // to make way.
        if (paragraph.isRightToLeft) line.shift += spaces;
    }

    // The last line takes as much of the rest as fits before "…".
    void cutLastLine() {
        // More than this cannot fit into what wrapping has left free.
        constexpr int longestWord = 200;
        const Paragraph rest = last_.mid(lastRange_.start, lastRange_.length + longestWord);
        // Must go before addLine(), which places the new line below the last one left.
        result_.lines.removeLast();
        result_.isCutOff = true;

        // For an empty line the index is -1, and value() then answers noRun.
        const int run = rest.runs.value(std::min(lastRange_.length, rest.length()) - 1, noRun);
        // A picture's font carries the letter spacing of its holder, which would stretch the "…"
        // as well.
        const int ellipsisRun = styleOf(run).picture ? noRun : run;
        const double ellipsisWidth = QFontMetricsF(shapingFont(ellipsisRun)).horizontalAdvance(ellipsis) / result_.zoom;
        int length =
            nextLine(*begin(rest, QTextOption::WrapAnywhere), std::max(0.0, room() - ellipsisWidth)).textLength();

        // An Arabic letter grows when it becomes the last of its word, so the first guess can be too wide.
        for (QTextBoundaryFinder characters(QTextBoundaryFinder::Grapheme, rest.text);;) {
            while (length > 0 && rest.text[length - 1].isSpace()) --length;
            Paragraph cut = rest.mid(0, length);
            cut.insert(length, ellipsis, ellipsisRun);
            const auto layout = begin(cut, QTextOption::NoWrap);
            const QTextLine line = nextLine(*layout, room());
            // With no characters left, the "…" is accepted even where it is too wide, which ends
            // the loop.
            if (length == 0 || line.naturalTextWidth() <= room() * result_.zoom) {
                addLine(cut, line);
                return;
            }
            characters.setPosition(length);
            // Goes back by a whole grapheme, so a letter is not parted from its accents. At the
            // start the finder answers -1, hence the lower bound.
            length = int(std::max<qsizetype>(0, characters.toPreviousBoundary()));
        }
    }

    // Only a reference: the text has to outlive the Shaper.
    const RichText& text_;
    const Font font_;
    const TextBox box_;
    const TextStyle plain_;
    TextLines result_;
    Paragraph last_;
    TextRange lastRange_;
};

}  // namespace

TextLines TextLines::shape(const RichText& text, const Font& font, const TextBox& box, bool appRunsRightToLeft) {
    // A plain font without a size is no reason to stop when there are runs, as they may bring
    // their own.
    if (text.isEmpty() || (text.runs().isEmpty() && !(font.size() > 0))) return {};
    return Shaper(text, font, box).shape(appRunsRightToLeft);
}
