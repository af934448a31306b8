#pragma once

#include <memory>

#include "toolkit/text/rich_text.h"

enum class Alignment;
struct TextLines;

// What a text has to fit into. A side of 0 and 0 lines set no limit.
struct TextBox {
    bool operator==(const TextBox&) const = default;

    QSizeF size{0, 0};
    int lines = 0;
    double lineHeight = 1;
    bool justified = false;
};

// A text broken into lines: the one routine that measures, fits and draws. A plain text that was laid out lately is
// found again, so making one costs little.
class TextLayout {
public:
    // How high a line is and how far below its top the baseline lies, in parts of the font's size.
    static constexpr double lineFactor = 1.2;
    static constexpr double baselineFactor = 0.96;

    TextLayout(const RichText& text, const Font& font, const TextBox& box);

    // The width is rounded up to whole points, so that a screen may truncate it.
    QSizeF size() const;
    // Yes when the last line ends in "…".
    bool isCutOff() const;

    // Each of these puts the text into the middle of the rectangle's height.
    QRectF rectIn(QRectF rect, Alignment alignment) const;
    // The first position of the link's run at a point, or -1.
    int linkAt(QPointF point, QRectF rect, Alignment alignment) const;
    // `frameOf` answers the frame to draw of a moving picture.
    void draw(QPainter& painter, QRectF rect, Alignment alignment, QColor color,
              const Callback<int(const Image&)>& frameOf = {}) const;

private:
    std::shared_ptr<const TextLines> lines_;
    double boxWidth_;
};
