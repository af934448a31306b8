#include "promotions/deals/deal_row.h"

#include "app/net/assumed.h"
#include "platform/queues/clock.h"
#include "toolkit/lists/cell.h"
#include "ui/labels/kelb_name_label.h"
#include "ui/labels/kelb_price_label.h"
#include "ui/widgets/kelb_prod_img_view.h"

namespace {

constexpr auto deadlineKey = "deadline";
constexpr double rowHeight = 130;
constexpr double pictureSide = 120;
constexpr double textX = pictureSide + 15;

Json dealsWithDeadlines(const Json& reply) {
    const QString secondsKey = Assumed::field("dealSecondsLeft");
    Json deals = Json::list();
    for (Json deal : reply.rows())
        if (deal.isDict()) deals.append(deal.set(deadlineKey, Clock::now() + deal.intValueForKey(secondsKey)));
    return deals;
}

}  // namespace

void DealRow::showIn(PagedProducts& list, const Maker& makeRow) {
    list.setListStyle(PagedProducts::rowStyle);
    list.rowsOf = &dealsWithDeadlines;
    list.sizeFor = [width = list.width()](const Json&) { return QSizeF(width, rowHeight); };
    list.setCell<Cell>([makeRow](Cell& cell, const Ref<Record>& deal) {
        cell.content()->removeAllSubviews();
        cell.content()->addSubview(makeRow(cell.bounds(), deal->json));
    });
}

DealRow::DealRow(QRectF frame, const Json& deal) : View(frame), deadline_(deal[deadlineKey].toFloat()) {
    addSubview(make<KelbProdImgView>(deal, 5, 0, pictureSide, false, pictureSide));
    const auto name = addSubview(make<KelbNameLabel>(textX, 34));
    name->setFrame({textX, 0, width() - textX - 5, 34});
    name->setText(deal.kq_productName());
    const auto prices = addSubview(make<KelbPriceLabel>(deal, textX, 38));
    prices->setWidth(name->width());
    prices->rtlChilds();
    addLineDown();
}

int DealRow::secondsLeft() const {
    return qRound(std::clamp<double>(deadline_ - Clock::now(), 0, std::numeric_limits<int>::max()));
}

QRectF DealRow::detailsFrame() const {
    return {textX, 64, width() - textX - 5, pictureSide - 64};
}
