#include "promotions/deals/new_flash_deal_view_controller.h"

#include "app/core/kq_language.h"
#include "app/net/assumed.h"
#include "app/net/cloud_future.h"
#include "catalog/list/list_codes.h"
#include "catalog/list/list_mode_switcher.h"
#include "promotions/deals/deal_menu_bar.h"
#include "toolkit/screens/screen_registry.h"
#include "toolkit/text/label.h"
#include "ui/cells/prod_cell.h"
#include "ui/countdown/time_count_view.h"
#include "ui/style/shrunk_to_fit.h"

SCREEN(NewFlashDealViewController);
SCREEN(FlashDealViewController);

namespace {

constexpr auto analyPage = "Flash_Deals";
constexpr double countdownHeight = 36;

// A band along the foot of the picture.
void addPiecesLeft(ProdCell& cell, const Json& product) {
    const QString left = product.safeString("products_left");
    if (left.isEmpty()) return;
    const QRectF picture = cell.image->frame();
    const auto band = cell.addLabel({picture.x(), picture.bottom() - 20, picture.width(), 20}, "12,#ffffff,center",
                                    format("%@ %@", left, KQLanguage::get("PCS.LEFT")));
    band->setFont(shrunkToFit(band->font(), band->text(), band->width() - 4));
    band->setBackground(QColor(0, 0, 0, 128));
    band->setTag(ProdCell::badgeTag);
}

}  // namespace

NewFlashDealViewController::NewFlashDealViewController(const Json& deepLinkQuestions)
    : cateId_(deepLinkQuestions.safeString(Assumed::field("dealLinkCategory"))),
      sort_(deepLinkQuestions.intValueForKey(Assumed::field("dealLinkSort"))) {
    if (sort_ < 0 || sort_ >= ListSort::count) sort_ = 0;
}

NewFlashDealViewController::~NewFlashDealViewController() = default;

void NewFlashDealViewController::viewDidLoad() {
    PromotionScreen::viewDidLoad();
    setNaviTitle(KQLanguage::get("LABEL.HOME.FLASHDEAL"));
    products_ = addProducts({this, &NewFlashDealViewController::askPage}, countdownHeight + DealMenuBar::barHeight);
    products_->cellFor = [plainCell = products_->cellFor](const Ref<Record>& row, IndexPath path) {
        const Ref<Cell> cell = plainCell(row, path);
        if (const auto product = cell.as<ProdCell>()) addPiecesLeft(*product, row->json);
        return cell;
    };
    addStickBar(analyPage);
    loadList();
}

Ref<CloudFuture> NewFlashDealViewController::askPage(int page, const Finish& finish) {
    return httpGet(Assumed::path("flashDeals"),
                   {{"cate_id", cateId_}, {"sort", ListSort::at(sort_).requestValue}, {"page", page}}, finish);
}

void NewFlashDealViewController::didLoadList(const Json& reply) {
    if (!countdown_) {
        addCountdown();
        addMenus(reply);
    }
    countdown_->setSeconds(reply.intValueForKey(Assumed::field("dealSecondsLeft")));
}

void NewFlashDealViewController::addCountdown() {
    countdown_ = containerView()->addSubview(
        make<TimeCountView>(QRectF(0, 0, products_->width(), countdownHeight), TimeCountView::Look::DealHeader));
    countdown_->setCss("#accent");
    countdown_->rtlChilds();
    countdown_->onEnd = {this, &NewFlashDealViewController::reloadList};
}

void NewFlashDealViewController::addMenus(const Json& reply) {
    const auto bar = containerView()->addSubview(make<DealMenuBar>(*view(), countdownHeight));
    const double side = DealMenuBar::barHeight, menuWidth = std::floor((bar->width() - side) / 2);
    bar->addCategoryMenu(menuWidth, reply, cateId_, {this, [this](const QString& id) {
                                                         cateId_ = id;
                                                         reloadList();
                                                     }});
    bar->addSortMenu(menuWidth, sort_, {this, [this](int sort) {
                                            sort_ = sort;
                                            reloadList();
                                        }});
    const auto switcher =
        bar->addSubview(make<ListModeSwitcher>(QRectF(bar->width() - side, 0, side, side), analyPage, initListStyle));
    switcher->setIdentifier("DealListStyle");
    switcher->onChange = {products_, &PagedProducts::setListStyle};
    bar->rtlChilds();
    bar->addLineDown();
}
