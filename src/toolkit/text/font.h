#pragma once

#include <QSizeF>
#include <QString>

class QFont;

// The app's type in one size, in points. Size 0 measures 0 and draws nothing.
class Font {
public:
    enum class Face : unsigned char { Regular, Bold, Italic, Icon };

    Font() = default;
    explicit Font(double size, Face face = Face::Regular) : size_(size), face_(face) {}
    static Font bold(double size) { return Font(size, Face::Bold); }
    static Font icon(double size) { return Font(size, Face::Icon); }

    double size() const { return size_; }
    Face face() const { return face_; }
    Font withSize(double size) const { return Font(size, face_); }
    QFont toQFont() const;

    bool operator==(const Font&) const = default;

private:
    double size_ = 17;
    Face face_ = Face::Regular;
};

// The n-th private character of the icon font.
QString iconGlyph(int n);

// The room a text takes in a box, exactly as a label draws it. A side of 0 sets no limit.
QSizeF textSize(const QString& text, const Font& font, QSizeF box = {0, 0}, double lineHeight = 1);
