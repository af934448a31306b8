/*
 * Writes a percentage above the word "OFF" and paints the pennant behind them. setDiscount()
 * decides whether the tag shows at all and picks the font sizes; draw() depends only on the view's
 * size.
 */
#include "ui/widgets/discount_tag_view.h"

#include <QPainter>

#include "app/util/text_util.h"
#include "toolkit/text/label.h"
#include "toolkit/text/rich_text.h"
#include "ui/style/shop_look.h"
#include "ui/style/shrunk_to_fit.h"

DiscountTagView::DiscountTagView(QRectF frame, int fontSize)
    : View(frame), fontSize_(fontSize), labelFontSize_(fontSize) {
    setZPosition(999);
    setAlpha(0);
    lbNum_ = addSubview(make<Label>(bounds().translated(0, -2)));
    lbNum_->setCss({fontSize, "white", "center"});
    lbNum_->setLines(2);
}

void DiscountTagView::setDiscount(float percent, bool isOneCent) {
    // Zero, a negative percentage or a one-cent deal hides the tag and leaves its old text
    // untouched.
    const bool isShown = percent > 0 && !isOneCent;
    setAlpha(isShown ? 1 : 0);
    if (!isShown) return;

    const bool isFree = percent == 100;
    // Kept in the field, so later discounts on this tag start from 9 too.
    if (isFree) labelFontSize_ = 9;
    const QString number = TextUtil::formatFloat(percent) + '%';
    // A number broken into two lines would push "OFF" out.
    lbNum_->setFont(shrunkToFit(Font(labelFontSize_), number, width()));
    // "OFF" gets 9 at 100 %, otherwise 6 if the tag's own font size is below 10, and 7 from 10 up.
    const Font offFont(isFree ? 9 : fontSize_ < 10 ? 6 : 7);
    lbNum_->setRichText(RichText(number + '\n').append("OFF", {.font = offFont}));
}

void DiscountTagView::draw(QPainter& painter) {
    const double w = width(), h = height();
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(Qt::NoPen);
    QColor fill = ShopLook::accent;
    fill.setAlpha(230);
    painter.setBrush(fill);
    // The sides end 10 above the bottom and meet in a point at the middle: a 40 by 50 tag has its
    // tip at (20, 50).
    painter.drawPolygon(QPolygonF({{0, 0}, {w, 0}, {w, h - 10}, {w / 2, h}, {0, h - 10}}));
}
