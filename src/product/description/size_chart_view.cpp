/*
 * Stacks the size tables and then the guide picture from top to bottom. Each drawing step puts its
 * part at finalHeight_ and moves that on to the part's lower edge, so the order of calls is the
 * order on the screen. The view's own frame stays 0 high and clips its content, so nothing shows
 * until an owner sets a height, for which getFinalHeight() gives the full size.
 */
#include "product/description/size_chart_view.h"

#include "app/util/text_util.h"
#include "routing/web/tiny_table.h"
#include "routing/web/tt_dom.h"
#include "routing/web/tt_html.h"
#include "toolkit/pictures/image_view.h"
#include "ui/style/decoration.h"

namespace {

constexpr double titleHeight = 40;

QString cellText(const Json& row, qsizetype column) {
    return TextUtil::unescape(row.at(column).toText());
}

// Each column takes its widest text; those that scroll share the room that is left over.
QList<double> columnWidths(const Json& rows, double room) {
    // The first row decides how many columns there are. At least one is kept, so that widths[0]
    // exists even when that row is empty.
    QList<double> widths(std::max<qsizetype>(rows.at(0).count(), 1), 0);
    for (const Json& row : rows.toList()) {
        widths[0] = std::max(widths[0], textSize(cellText(row, 0), Font::bold(12)).width() + 10);
        for (qsizetype column = 1; column < widths.size(); ++column)
            widths[column] = std::max(widths[column], TTHtml::getTextWidth(cellText(row, column)));
    }
    // The frozen column must leave the others something to be seen through.
    if (widths.size() > 1) widths[0] = std::min(widths[0], room * 2 / 3);

    // In a room of 320, widths of 80, 60 and 60 leave 120, so both scrolling columns grow to 120.
    // When nothing is left over the widths stay as measured and the columns scroll.
    const double spare = room - std::accumulate(widths.begin(), widths.end(), 0.0);
    for (qsizetype column = 1; spare > 0 && column < widths.size(); ++column)
        widths[column] += spare / double(widths.size() - 1);
    return widths;
}

TTTable tableOf(const Json& rows, double room) {
    const QList<double> widths = columnWidths(rows, room);
    TTTable table{.firstColumnMaxWidth = widths[0]};
    for (const Json& row : rows.toList()) {
        TTTRRow& cells = table.rows.emplace_back();
        for (qsizetype column = 0; column < widths.size(); ++column)
            cells.cells.append({cellText(row, column), widths[column]});
        table.firstColumnCells.append(cells.cells.first());
    }
    return table;
}

}  // namespace

SizeChartView::SizeChartView(const Json& product) : View(QRectF(0, 0, Decoration::screenWidth(), 0)) {
    setIdentifier("SizeChart");
    setBackground(Qt::white);
    setClips(true);
    const Json tables = product["sizeChart"];
    for (const auto& [title, rows] : tables.entries()) drawTable(tables.count() > 1 ? title : QString(), rows);
    if (TextUtil::isNotEmpty(product["guide_img"])) drawGuide(product.safeString("guide_img"));
}

void SizeChartView::drawTable(const QString& title, const Json& rows) {
    // Leaving before the title is drawn keeps a heading from standing over no table, and
    // columnWidths() needs a first row.
    if (!TextUtil::isArrayNoNULL(rows)) return;
    if (TextUtil::isNotEmpty(title)) {
        if (finalHeight_ == 0) addLineUp();
        addLabel(QRectF(10, finalHeight_, width() - 20, titleHeight), "b14,#5abf41", title);
        finalHeight_ += titleHeight;
    }
    const auto table = addSubview(make<TinyTable>(tableOf(rows, width())));
    table->setY(finalHeight_);
    // The fraction of a point is dropped, since finalHeight_ is a whole number.
    finalHeight_ = int(table->bottom());
}

void SizeChartView::drawGuide(const QString& url) {
    const auto guide = addSubview(make<ImageView>(QRectF(0, finalHeight_, width(), width() * 0.6666667)));
    guide->setImageWithURL(TextUtil::fixUrlEncode(url), SpinnerStyle::Gray);
    finalHeight_ = int(guide->bottom());
}
