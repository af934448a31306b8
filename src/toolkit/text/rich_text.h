#pragma once

#include <QColor>
#include <QList>
#include <optional>

#include "toolkit/pictures/image.h"
#include "toolkit/text/font.h"
#include "toolkit/text/text_range.h"

// The look of a piece of text. What it lacks comes from the label: `{.color = Qt::red, .strikeThrough = true}`.
struct TextStyle {
    // This style with all that the other one has laid over it.
    TextStyle with(const TextStyle& other) const;
    bool operator==(const TextStyle&) const = default;

    std::optional<Font> font;
    // In place of the font's own face, at whatever size the font has.
    std::optional<Font::Face> face;
    QColor color;
    std::optional<bool> underline;
    QColor underlineColor;
    std::optional<bool> strikeThrough;
    QString link;
    // Drawn as high as the text, in place of the characters.
    Image picture;
};

// A text whose pieces have a look of their own.
class RichText {
public:
    struct Run {
        bool operator==(const Run&) const = default;

        TextRange range;
        TextStyle style;
    };

    RichText() = default;
    explicit RichText(const QString& text, const TextStyle& style = {});

    const QString& text() const { return text_; }
    int length() const { return int(text_.size()); }
    bool isEmpty() const { return text_.isEmpty(); }
    // In order and without overlap. Text without a style has no run.
    const QList<Run>& runs() const { return runs_; }
    TextStyle styleAt(int position) const;

    RichText& append(const QString& text, const TextStyle& style = {});
    RichText& append(const RichText& other);
    RichText& appendPicture(const Image& picture);
    // Lays the style over what is there. What lies outside the text is ignored.
    RichText& addStyle(TextRange range, const TextStyle& style);
    // The same for many in one pass. They are in order and do not overlap.
    RichText& addStyles(const QList<Run>& layers);

    bool operator==(const RichText&) const = default;

private:
    TextRange clamped(TextRange range) const;

    QString text_;
    QList<Run> runs_;
};

// As textSize() of a plain text; `font` is what the runs take when they have none.
QSizeF textSize(const RichText& text, const Font& font, QSizeF box = {0, 0}, double lineHeight = 1);
