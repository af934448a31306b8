/*
 * Holds what the pictures have in common: recoloured drawings, the shop's colours, fonts and the
 * sheet to paint on. A Drawing loads its SVG file once, swaps the three blues for shades of the
 * wanted colour and can then be painted at any size. A Sheet ties an image to its painter from
 * construction until finish(), and nothing can be drawn on it afterwards.
 */
#include "demo/pictures/drawing.h"

#include <QSvgRenderer>

#include "demo/records/files.h"

namespace {

// The files are drawn in these three blues, which give way to the colour asked for.
constexpr auto mainInFiles = "#448fe6";
// The three are replaced as plain bytes, so the files have to spell them just so, in lower case.
constexpr auto shadeInFiles = "#336bb0";
constexpr auto tintInFiles = "#a6caf3";

const Json& colours() {
    static const Json values = demoJson("features.json").path("colour.values");
    return values;
}

// Yellow and orange would turn muddy towards the violet that suits the others.
QColor shadeOf(const QColor& colour) {
    // Hues are in degrees, and greys have -1, so they never count as golden.
    const bool isGolden = colour.hue() > 15 && colour.hue() < 60 && colour.value() > 200;
    return isGolden ? blend(colour, QColor("#b03800"), 0.3) : blend(colour, QColor("#2a1530"), 0.24);
}

}  // namespace

Drawing::Drawing(const QString& name) : colour_(shopColour(name.section('-', 1))) {
    static const QRegularExpression plainName(R"(\A[a-z]+-[a-z]+\z)");
    // The name becomes part of a file path, so anything but two lower-case words with a hyphen
    // leaves svg_ empty, and exists() answers no.
    if (!plainName.match(name).hasMatch()) return;
    svg_ = demoFile("art/" + name.section('-', 0, 0) + ".svg")
               .replace(mainInFiles, colour_.name().toUtf8())
               .replace(shadeInFiles, shadeOf(colour_).name().toUtf8())
               .replace(tintInFiles, blend(colour_, Qt::white, 0.52).name().toUtf8());
}

void Drawing::paint(QPainter& painter, const QRectF& square) const {
    const double side = square.width();
    painter.setPen(Qt::NoPen);
    painter.setBrush(QColor(30, 30, 60, 26));
    // The shadow goes first, so that the drawing covers its upper part.
    painter.drawEllipse(QPointF(square.center().x(), square.top() + side * 0.905), side * 0.38, side * 0.03);
    painter.save();
    QSvgRenderer(svg_).render(&painter, square);
    painter.restore();
}

QColor Drawing::ground(double paleness) const {
    const bool isDark = colour_.value() < 160;
    return blend(isDark ? shopColour("blue") : colour_, Qt::white, paleness);
}

QColor shopColour(const QString& key) {
    return QColor(colours()[key]["colour"].toText());
}

QColor shopColourFor(const QString& text) {
    // The checksum is the same in every run, unlike Qt's seeded hashes. Adding or removing a
    // colour deals the texts out anew.
    return shopColour(colours().keys().at(qChecksum(text.toUtf8()) % colours().count()));
}

QColor blend(const QColor& from, const QColor& to, double share) {
    // Works on one channel: from 68 to 255 with a share of 0.52 gives 165.
    const auto between = [share](int one, int other) { return qRound(one + (other - one) * share); };
    return {between(from.red(), to.red()), between(from.green(), to.green()), between(from.blue(), to.blue())};
}

QFont pictureFont(double pixels, QFont::Weight weight) {
    QFont font(QStringList{"Inter", "Noto Sans Arabic", "IPAexGothic"});
    // Qt accepts no pixel size below 1, which tiny banners could ask for.
    font.setPixelSize(std::max(1, qRound(pixels)));
    font.setWeight(weight);
    font.setHintingPreference(QFont::PreferNoHinting);
    font.setStyleStrategy(QFont::NoSubpixelAntialias);
    return font;
}

Sheet::Sheet(QSize size, const QColor& ground) : image(size, QImage::Format_ARGB32_Premultiplied) {
    image.fill(ground);
    painter.begin(&image);
    painter.setRenderHint(QPainter::Antialiasing);
}

void Sheet::circle(QPointF centre, double radius, const QColor& colour) {
    painter.setPen(Qt::NoPen);
    painter.setBrush(colour);
    painter.drawEllipse(centre, radius, radius);
}

void Sheet::text(const QRectF& box, const QString& text, const QFont& font, const QColor& colour, int flags) {
    painter.setFont(font);
    painter.setPen(colour);
    // Letters that reach beyond the box are drawn whole rather than cut off.
    painter.drawText(box, flags | Qt::TextDontClip, text);
}

QImage Sheet::finish() {
    painter.end();
    return image;
}
