/*
 * Composes the shop's pictures other than banners: products, icons, tiles, the size guide, badges,
 * avatars and brands. Each function makes its own Sheet, paints from back to front and returns the
 * finished image, so no state passes from one to the next. Products, icons and tiles scale with
 * the size asked for, while the others have fixed pixel sizes and positions.
 */
#include "demo/pictures/pictures.h"

#include "demo/pictures/drawing.h"

namespace {

QRectF squareAround(QPointF centre, double side) {
    return {centre - QPointF(side, side) / 2, QSizeF(side, side)};
}

}  // namespace

QImage drawProduct(const Drawing& drawing, int view, QSize size) {
    // Any view other than 2 and 3 shows the whole product from the front.
    const bool isNear = view == 2;
    const bool isTurned = view == 3;
    Sheet sheet(size, drawing.ground(isTurned ? 0.7 : 0.88));
    const QPointF centre = QRectF(QPointF(), size).center();
    // Tall pictures get goods somewhat larger than the width alone would suggest: 600 x 750 gives
    // 675, and the whole product a square of 513. In a wide picture the height decides.
    const double room = std::min<double>(size.height(), (size.width() + size.height()) / 2.0);
    sheet.circle(centre, room * 0.42, drawing.ground(isTurned ? 0.78 : 0.8));
    // Turns x into width - x, so the other side is the drawing mirrored. The circle is already
    // painted and would look the same either way.
    if (isTurned) sheet.painter.setTransform(QTransform(-1, 0, 0, 1, size.width(), 0));
    // From near by the square is larger than the room, and the edges of the sheet crop it.
    drawing.paint(sheet.painter, squareAround(centre, room * (isNear ? 1.3 : 0.76)));
    return sheet.finish();
}

QImage drawIcon(const Drawing& drawing, int side) {
    Sheet sheet({side, side}, Qt::transparent);
    const QPointF centre(side / 2.0, side / 2.0);
    sheet.circle(centre, side / 2.0, drawing.ground(0.82));
    drawing.paint(sheet.painter, squareAround(centre, side * 0.72));
    return sheet.finish();
}

QImage drawTile(const Drawing& drawing, int side) {
    Sheet sheet({side, side}, Qt::transparent);
    // Set slightly below the middle: the square reaches from 9% to 95% of the height.
    drawing.paint(sheet.painter, squareAround({side / 2.0, side * 0.52}, side * 0.86));
    return sheet.finish();
}

QImage drawSizeGuide(const QStringList& names) {
    const Drawing shirt("tshirt-blue");
    Sheet sheet({750, 500}, shirt.ground(0.92));
    shirt.paint(sheet.painter, {40, 0, 500, 500});
    const QColor tape = shopColour("orange");
    // Each pair is the line to measure along and the point where its name begins, at half the
    // height of the letters. The numbers fit the shirt's square above and have to move with it.
    const std::pair<QLineF, QPointF> measures[] = {
        {{175, 225, 405, 225}, {545, 225}}, {{175, 350, 405, 350}, {545, 350}}, {{520, 85, 520, 445}, {545, 100}}};
    for (int index = 0; const auto& [line, place] : measures) {
        // Set anew in each round, because circle() and text() change the pen.
        sheet.painter.setPen(QPen(tape, 2, Qt::DotLine));
        // The dotted line leads from the tape to 6 pixels before the name. It comes before the
        // tape, which then covers its start.
        sheet.painter.drawLine(QPointF(line.x2(), place.y()), place - QPointF(6, 0));
        sheet.painter.setPen(QPen(tape, 5));
        sheet.painter.drawLine(line);
        for (const QPointF end : {line.p1(), line.p2()}) sheet.circle(end, 9, tape);
        // value() gives an empty text when there are fewer than three names, where at() would
        // fail.
        sheet.text({place.x(), place.y() - 25, 200, 50}, names.value(index++), pictureFont(25), {0x33, 0x33, 0x33},
                   Qt::AlignLeft | Qt::AlignAbsolute | Qt::AlignVCenter);
    }
    return sheet.finish();
}

QImage drawBadge(const QString& word) {
    Sheet sheet({150, 150}, Qt::transparent);
    const QRectF label(18, 18, 114, 54);
    sheet.painter.setPen(Qt::NoPen);
    // Every word but "new", in lower case, gets red.
    sheet.painter.setBrush(shopColour(word == "new" ? "teal" : "red"));
    sheet.painter.drawRoundedRect(label, 27, 27);
    sheet.text(label, word.toUpper(), pictureFont(30), Qt::white);
    return sheet.finish();
}

QImage drawAvatar(const QString& initial) {
    Sheet sheet({160, 160}, shopColourFor(initial));
    sheet.text(sheet.image.rect(), initial, pictureFont(76, QFont::DemiBold), Qt::white);
    return sheet.finish();
}

QImage drawBrandCover(const QString& name) {
    // Chosen from the name just as in drawBrand(), so that the cover and the mark of a brand
    // match.
    const QColor colour = shopColourFor(name);
    Sheet sheet({750, 200}, blend(colour, Qt::white, 0.88));
    sheet.painter.setPen(Qt::NoPen);
    sheet.painter.setBrush(blend(colour, Qt::white, 0.76));
    sheet.painter.drawEllipse(QPointF(640, 30), 130, 130);
    sheet.painter.drawEllipse(QPointF(430, 210), 70, 70);
    return sheet.finish();
}

QImage drawBrand(const QString& name) {
    Sheet sheet({320, 160}, Qt::white);
    const QColor colour = shopColourFor(name);
    const QRectF mark(130, 20, 60, 60);
    // Half the side of the mark is 30, so names of odd length get a circle and the others a
    // rounded square.
    const double corner = name.size() % 2 ? 30 : 14;
    sheet.painter.setPen(Qt::NoPen);
    sheet.painter.setBrush(colour);
    sheet.painter.drawRoundedRect(mark, corner, corner);
    sheet.text(mark, name.left(1), pictureFont(38, QFont::Black), Qt::white);
    sheet.text({0, 88, 320, 52}, name, pictureFont(42), blend(colour, Qt::black, 0.4));
    return sheet.finish();
}
