/*
 * Draws the ordered product with its picture on the left and a column of name, options, grade and
 * price on the right. The column is filled from top to bottom, each part starting from the
 * measured bottom of the one before. Its height then decides that of the whole box, so measuring
 * has to precede the gray band.
 */
#include "reviews/write/review_order_item_handler.h"

#include "app/util/text_util.h"
#include "toolkit/pictures/image_view.h"
#include "toolkit/text/label.h"
#include "ui/widgets/star_view.h"

namespace {

// An attribute list with Color Red and Size M gives "Color:Red Size:M"; an empty list gives "",
// and then no label is made.
QString optionsText(const Json& orderItem) {
    QStringList pairs;
    for (const Json& option : orderItem.safeArray("attribute"))
        for (const auto& [name, value] : option.entries()) pairs.append(format("%@:%@", name, value.toText()));
    return pairs.join(' ');
}

}  // namespace

void ReviewOrderItemHandler::drawIt() {
    const auto picture = box_->addSubview(make<ImageView>(QRectF(10, 10, 100, 90), Image(), ContentMode::Fit));
    picture->setImageWithURL(TextUtil::fixUrlEncode4ImageUrl(orderItem_.safeString("products_image")), {},
                             {.retryFailed = true}, {}, SpinnerStyle::Gray);

    // The height of 110 is provisional and is fitted once the column has its contents.
    const auto column = box_->addSubview(make<View>(QRectF(120, 10, box_->width() - 120, 110)));
    drawInfo(*column);
    column->resizeHightToFitSubviews(10);
    column->rtlChilds();

    // The picture ends at 100, so the band begins at 110 or lower, even beside a short column.
    box_->setHeight(box_->addGrayBand(std::max(column->bottom(), picture->bottom() + 10))->bottom());
    box_->rtlChilds();
}

void ReviewOrderItemHandler::drawInfo(View& column) const {
    const double width = column.width() - 10;
    const auto name = column.addLabel(QRectF(0, 0, width, 1), "14,#3D464A", orderItem_.kq_productName());
    name->setLines(2);
    // Two lines must be set before measuring, so that a long name takes no more height than it
    // shows.
    name->setHeight(name->sizeThatFits({width, 1000}).height());
    double y = name->bottom() + 10;

    if (const QString text = optionsText(orderItem_); !text.isEmpty()) {
        const auto options = column.addLabel(QRectF(0, y, width, 1), "12,#7b7f82,line0", text);
        options->sizeToFit();
        y = options->bottom() + 4;
    }
    const double gradeEnd = drawGrade(column, y);
    const auto price =
        column.addLabel(QRectF(0, y, width, 15), "b14,#3D464A,right", orderItem_.safeString("format_final_price"));
    // Beside the grade where there is room, else below it.
    if (gradeEnd > 0) price->setY(y + (gradeEnd + 5 + price->currentTextWidth() <= width ? 6 : 24));
}

double ReviewOrderItemHandler::drawGrade(View& column, double y) const {
    const auto row = column.addSubview(make<View>(QRectF(0, y, column.width(), 20)));
    const auto average = float(orderItem_["average"].toFloat());
    // Written this way round, the test turns away NaN as well as 0 and less.
    if (!(average > 0)) return 0;

    const auto stars = row->addSubview(make<StarView>(QRectF(-30, 0, 140, 15)));
    stars->setStarSize(12);
    stars->setPoints(average, -1);
    double end = 80;
    if (const qint64 amount = orderItem_["amount"].toInt(); amount > 0) {
        const auto count = row->addLabel(QRectF(end, 5, 200, 15), "13,#CACACA", format("(%i)", amount));
        count->autoMaxWidth(200);
        // The count widens the grade, so the price has to clear it too.
        end = count->right();
    }
    row->rtlChilds();
    return end;
}
