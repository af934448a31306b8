#pragma once

#include <QGlyphRun>

#include "toolkit/text/text_layout.h"

// A text as shaped glyphs, line by line. Only TextLayout uses it.
struct TextLines {
    // Text of one style in one line. It may stand in several places where directions mix.
    struct Piece {
        TextStyle style;
        int position = 0;
        double fontSize = 0;
        QList<QGlyphRun> glyphs;
        // From the left end of the line's baseline.
        QList<QRectF> places;
    };

    struct Line {
        QList<Piece> pieces;
        // Added to the positions of the glyphs.
        double shift = 0;
        double width = 0;
        double top = 0, baseline = 0, height = 0;
    };

    // Widths are alike at every scale only to a tenth of a percent, so a line may be this much wider than its box.
    static constexpr double widthLeeway = 0.5;

    static TextLines shape(const RichText& text, const Font& font, const TextBox& box, bool appRunsRightToLeft);

    QList<Line> lines;
    QSizeF size{0, 0};
    // Qt knows whole font sizes only: for others the glyphs are shaped this many times as large.
    double zoom = 1;
    bool isCutOff = false;
};
