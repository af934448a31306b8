/*
 * Draws two equal sets of five stars on top of each other, a grey one below and a coloured one
 * inside a clipping view. The width of that clipping view alone decides how much colour shows, so
 * a new score moves no star.
 */
#include "ui/widgets/star_row.h"

#include "toolkit/text/label.h"
#include "toolkit/text/text_layout.h"

namespace {

constexpr QChar fullStar{0xf005};
constexpr QChar outlinedStar{0xf006};

// One view for all five stars, since every product row has two such sets.
class FiveStars : public View {
public:
    FiveStars(const StarRow::Look& look, QColor color, QColor outline)
        : first_(look.first), step_(look.first.width() + look.gap), color_(color), outline_(outline) {
        // The gap after the fifth star counts too: a first star at x = 30, 11 wide, with a gap of
        // 2 gives 30 + 5 * 13 = 95.
        setSize({first_.x() + StarRow::starCount * step_, first_.bottom() + 1});
    }

protected:
    void draw(QPainter& painter) override {
        drawGlyphs(painter, fullStar, color_);
        if (outline_.isValid()) drawGlyphs(painter, outlinedStar, outline_);
    }

private:
    void drawGlyphs(QPainter& painter, QChar glyph, QColor color) const {
        const TextLayout star(RichText(glyph), Font::icon(first_.width()), {});
        for (int i = 0; i < StarRow::starCount; ++i)
            star.draw(painter, first_.translated(i * step_, 0), Alignment::Center, color);
    }

    const QRectF first_;
    const double step_;
    const QColor color_, outline_;
};

}  // namespace

StarRow::StarRow(QRectF frame, const Look& look) : View(frame) {
    addSubview(make<FiveStars>(look, look.grey, QColor()));
    const auto coloredStars = make<FiveStars>(look, look.color, look.outline);
    // Width 0 hides all the colour until setColoredWidth() is called.
    colored_ = addSubview(make<View>(QRectF(0, 0, 0, coloredStars->height())));
    colored_->setClips(true);
    colored_->addSubview(coloredStars);
}
