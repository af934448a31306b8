#include "promotions/deals/preorder_view_controller.h"

#include "app/core/kq_language.h"
#include "app/net/assumed.h"
#include "app/net/cloud_future.h"
#include "promotions/deals/deal_menu_bar.h"
#include "promotions/deals/deal_row.h"
#include "toolkit/screens/screen_registry.h"
#include "toolkit/text/label.h"
#include "ui/countdown/time_count_down_view.h"

SCREEN(PreorderViewController);

namespace {

class PreorderRow : public DealRow {
public:
    PreorderRow(QRectF frame, const Json& deal) : DealRow(frame, deal) {
        const QRectF line(detailsFrame().topLeft(), QSizeF(detailsFrame().width(), 24));
        if (const QString orders = deal.safeString("preorder_num"); !orders.isEmpty())
            addLabel(line, "13,#quiet", format("%@ %@", orders, KQLanguage::get("PRE.ORDERS")));
        addSubview(make<TimeCountDownView>(QRectF(line.bottomLeft(), QSizeF(120, 24)), secondsLeft()))->rtlChilds();
        rtlChilds();
    }
};

}  // namespace

void PreorderViewController::viewDidLoad() {
    PromotionScreen::viewDidLoad();
    setNaviTitle(KQLanguage::get("PREORDER.TITLE"));
    DealRow::showIn(*addProducts({this, &PreorderViewController::askPage}, DealMenuBar::barHeight),
                    [](QRectF frame, const Json& deal) -> Ref<DealRow> { return make<PreorderRow>(frame, deal); });
    loadList();
}

Ref<CloudFuture> PreorderViewController::askPage(int page, const Finish& finish) {
    return httpGet(Assumed::path("preorders"), {{"cate_id", cateId_}, {"page", page}}, finish);
}

void PreorderViewController::didLoadList(const Json& reply) {
    if (std::exchange(hasMenu_, true)) return;
    const auto bar = containerView()->addSubview(make<DealMenuBar>(*view(), 0));
    bar->addCategoryMenu(bar->width(), reply, cateId_, {this, [this](const QString& id) {
                                                            cateId_ = id;
                                                            reloadList();
                                                        }});
    bar->addLineDown();
}
