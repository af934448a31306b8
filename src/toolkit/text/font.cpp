/*
 * Turns the toolkit's font description into a QFont with fallback families, and finds icons by
 * their place among the characters the icon font supports.
 */
#include "toolkit/text/font.h"

#include <QFont>
#include <QRawFont>

#include "platform/core/per_app.h"
#include "toolkit/text/rich_text.h"

namespace {

const QString iconFamily = QStringLiteral("FontAwesome");

struct IconGlyphs {
    IconGlyphs() {
        const QRawFont font = QRawFont::fromFont(QFont(iconFamily));
        // Only supported characters are kept, so an index counts glyphs, not codes: if 0xe000 is
        // missing and 0xe001 present, glyph 0 is 0xe001.
        for (char16_t code = 0xe000; code <= 0xf8ff; ++code)
            if (font.supportsCharacter(QChar(code))) characters += QChar(code);
    }

    QString characters;
};

PerApp<IconGlyphs> iconGlyphs;

}  // namespace

QFont Font::toQFont() const {
    static const QStringList textFirst{"Inter", "Noto Sans Arabic", "IPAexGothic", "Noto Color Emoji", iconFamily};
    static const QStringList iconsFirst{iconFamily, "Inter", "Noto Sans Arabic", "IPAexGothic"};

    QFont font(face_ == Face::Icon ? iconsFirst : textFirst);
    // Qt refuses pixel sizes of 0 or less, so size 0 becomes 1 here.
    font.setPixelSize(std::max(1, qRound(size_)));
    font.setWeight(face_ == Face::Bold ? QFont::Bold : QFont::Normal);
    font.setItalic(face_ == Face::Italic);
    // Hinted widths would depend on the screen's scale.
    font.setHintingPreference(QFont::PreferNoHinting);
    font.setStyleStrategy(QFont::NoSubpixelAntialias);
    return font;
}

QString iconGlyph(int n) {
    // Past the last glyph mid() gives an empty string as well.
    return n < 0 ? QString() : iconGlyphs->characters.mid(n, 1);
}

QSizeF textSize(const QString& text, const Font& font, QSizeF box, double lineHeight) {
    return textSize(RichText(text), font, box, lineHeight);
}
