/*
 * Paints an advertising banner of any size from its entry in banners.json. drawBanner() looks up
 * the entry and hands it to a painter made for this one picture, which lays down the ground, then
 * the goods, then the words. Boxes are worked out as for a language read from left to right, and
 * mirrored() moves them across for Arabic. Lengths inside a box are multiples of a unit taken from
 * its size, so the layout scales with the banner.
 */
#include <QFontMetricsF>

#include "demo/pictures/drawing.h"
#include "demo/pictures/pictures.h"
#include "demo/records/files.h"
#include "demo/records/language.h"

namespace {

// AlignAbsolute keeps left and right literal. Without it Qt would swap them under the
// right-to-left direction that paintWords() sets, undoing the side chosen there.
constexpr int wrapped = Qt::TextWordWrap | Qt::AlignAbsolute;

// The words on the side where reading begins and the goods on the other; in an upright banner the goods below.
class BannerPainter {
public:
    BannerPainter(const Json& file, const Json& banner, const QString& language, QSize size)
        : file_(file),
          banner_(banner),
          language_(language),
          colour_(shopColour(banner["colour"].toText())),
          whole_(QPointF(), size),
          sheet_(size, colour_) {}

    // Good for one call, since finish() ends the sheet's painter.
    QImage paint() {
        const double width = whole_.width();
        const double height = whole_.height();
        // 750 x 300 is wide, as 750 > 390; a square counts as upright.
        const bool isWide = width > height * 1.3;
        paintGround();
        paintGoods(mirrored(isWide ? QRectF(width * 0.5, 0, width * 0.48, height)
                                   : QRectF(width * 0.05, height * 0.45, width * 0.9, height * 0.55)));
        paintWords(mirrored(isWide ? QRectF(width * 0.06, height * 0.1, width * 0.41, height * 0.8)
                                   : QRectF(width * 0.09, height * 0.05, width * 0.82, height * 0.38)));
        return sheet_.finish();
    }

private:
    bool isRightToLeft() const { return language_ == "ar"; }

    QRectF mirrored(QRectF box) const {
        // The distance from the left edge becomes the distance from the right one: in a width of
        // 750, a box from 45 to 352.5 moves to 397.5 to 705.
        if (isRightToLeft()) box.moveRight(whole_.right() - box.left());
        return box;
    }

    void paintGround() {
        QLinearGradient ground(whole_.topLeft(), whole_.bottomRight());
        // The stops change places for Arabic, so that the violet end stays in the corner on the
        // side of the words.
        ground.setColorAt(isRightToLeft() ? 1 : 0, blend(colour_, QColor("#3a1060"), 0.24));
        ground.setColorAt(isRightToLeft() ? 0 : 1, blend(colour_, Qt::white, 0.16));
        sheet_.painter.fillRect(whole_, ground);
    }

    void paintGoods(const QRectF& box) {
        // The three goods together are about 1.25 units wide and less than one high. A box of 360
        // x 300 gives a unit of 288.
        const double unit = std::min(box.height(), box.width() / 1.25);
        const QPointF centre = box.center();
        sheet_.circle(centre, unit * 0.72, QColor(255, 255, 255, 28));
        sheet_.circle(centre, unit * 0.56, blend(colour_, Qt::white, 0.76));

        // `good` is the index in the banner's "goods". The rest is in units from the centre of the
        // box: the middle of the good, its lower edge and the side of its square.
        struct Place {
            int good;
            double x, floor, side;
        };
        // The large good comes first, so that the two smaller ones stand in front of it.
        for (const auto& [good, x, floor, side] :
             {Place{0, 0, 0.33, 0.76}, Place{1, -0.41, 0.44, 0.44}, Place{2, 0.41, 0.44, 0.44}}) {
            const QPointF corner = centre + QPointF(x - side / 2, floor - side) * unit;
            Drawing(banner_["goods"].at(good).toText()).paint(sheet_.painter, {corner, QSizeF(side, side) * unit});
        }
    }

    void paintWords(const QRectF& box) {
        // A flat strip has no room for the button.
        const bool hasButton = box.width() < box.height() * 2.2;
        // With a button the words share 7 units of height, without it 4. A box of 307.5 x 240 has
        // one, and its width decides: 307.5 / 9 is about 34.2, just below 240 / 7.
        const double unit = std::min(box.height() / (hasButton ? 7 : 4), box.width() / 9);
        const QString headline = inLanguage(banner_["headline"], language_);
        const QFont headlineFont =
            fitted(headline, unit * 1.55, {box.width(), unit * (hasButton ? 3.6 : 2.6)}, QFont::ExtraBold);
        const double headlineHeight = measure(headline, headlineFont, box.width()).height();
        const double offerHeight = banner_["discount"].toInt() > 0 ? unit * 1.3 : 0;
        const double buttonHeight = hasButton ? unit * 1.4 : 0;
        const double gap = buttonHeight * 0.4;
        const int flags = wrapped | Qt::AlignVCenter | (isRightToLeft() ? Qt::AlignRight : Qt::AlignLeft);

        // Headline, offer, gap and button are centred as one block. Parts left out have the height
        // 0, so the sum holds without them.
        QRectF line(box.left(), box.center().y() - (headlineHeight + offerHeight + gap + buttonHeight) / 2, box.width(),
                    headlineHeight);
        sheet_.painter.setLayoutDirection(isRightToLeft() ? Qt::RightToLeft : Qt::LeftToRight);
        sheet_.text(line, headline, headlineFont, Qt::white, flags);
        line = {line.bottomLeft(), QSizeF(box.width(), offerHeight)};
        if (offerHeight > 0) {
            const QString offer = inLanguage(file_["offer"], language_).arg(banner_["discount"].toInt());
            sheet_.text(line, offer, pictureFont(unit * 0.78, QFont::Medium), Qt::white, flags);
        }
        if (hasButton) paintButton({box.left(), line.bottom() + gap, box.width(), buttonHeight});
    }

    void paintButton(const QRectF& line) {
        const QString text = inLanguage(file_["invitation"], language_);
        const QFont font = pictureFont(line.height() * 0.45);
        QRectF button = line;
        // The extra 1.1 heights leave a little more than the round end on either side of the text.
        button.setWidth(QFontMetricsF(font).horizontalAdvance(text) + line.height() * 1.1);
        if (isRightToLeft()) button.moveRight(line.right());
        sheet_.painter.setPen(Qt::NoPen);
        sheet_.painter.setBrush(Qt::white);
        sheet_.painter.drawRoundedRect(button, line.height() / 2, line.height() / 2);
        sheet_.text(button, text, font, blend(colour_, Qt::black, 0.3));
    }

    // The box starts without height and grows downwards with the wrapped lines. A single word
    // wider than `width` makes the result wider too, which fitted() checks.
    static QSizeF measure(const QString& text, const QFont& font, double width) {
        return QFontMetricsF(font).boundingRect(QRectF(0, 0, width, 0), wrapped, text).size();
    }

    // One line where that is not much smaller than two would be.
    static QFont fitted(const QString& text, double largest, QSizeF room, QFont::Weight weight) {
        const double natural = QFontMetricsF(pictureFont(largest, weight)).horizontalAdvance(text);
        // A text of 400 in a room of 307.5 stays on one line, as 400 < 415, and shrinks to 77%
        // less one pixel, which makes up for rounding the font size. Text without a space cannot
        // wrap here and takes this way at any length.
        if (natural < room.width() * 1.35 || !text.contains(' '))
            return pictureFont(std::min(largest, largest * room.width() / natural - 1), weight);
        double pixels = largest;
        // Wrapping changes with the size, so the fit is found by trying, 6% smaller each time.
        for (; pixels > 1; pixels *= 0.94) {
            const QSizeF size = measure(text, pictureFont(pixels, weight), room.width());
            if (size.width() <= room.width() && size.height() <= room.height()) break;
        }
        return pictureFont(pixels, weight);
    }

    const Json file_;
    const Json banner_;
    const QString language_;
    // Has to be declared before sheet_, which is filled with it: members are built in the order of
    // their declaration.
    const QColor colour_;
    const QRectF whole_;
    Sheet sheet_;
};

}  // namespace

QImage drawBanner(const QString& name, const QString& language, QSize size) {
    static const Json file = demoJson("banners.json");
    const Json banner = file["banners"][name];
    return banner.isDict() ? BannerPainter(file, banner, language, size).paint() : QImage();
}
