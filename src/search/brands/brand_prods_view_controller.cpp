#include "search/brands/brand_prods_view_controller.h"

#include "analytics/kq_analytics.h"
#include "app/core/app_state.h"
#include "app/core/i_context.h"
#include "app/net/cloud_future.h"
#include "app/util/text_util.h"
#include "catalog/list/list_mode_switcher.h"
#include "routing/route_handler.h"
#include "search/brands/brand_parts.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/text/label.h"
#include "ui/base/kelb_navi_bar.h"
#include "ui/base/list_stick_bar.h"

namespace {

constexpr auto analyPage = "Brand_Prod_List";
constexpr int listIcon = 178;

}  // namespace

BrandProdsViewController::BrandProdsViewController(const QString& brandId) : brandId_(brandId) {}

BrandProdsViewController::BrandProdsViewController(const Json& brand)
    : brandId_(brand.safeString("brand_id")), brandName_(brand.safeString("name")) {}

BrandProdsViewController::~BrandProdsViewController() = default;

void BrandProdsViewController::open(const Json& brand) {
    if (brand.safeString("brand_id") != "0")
        return IContext::getCtx()->rootNavController->push(make<BrandProdsViewController>(brand), true);
    const QString link = brand.safeString("link");
    if (!link.isEmpty()) RouteHandler::canHandelURLByString(Link::ofShop(link));
}

void BrandProdsViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    KQAnalytics::logEvent(analyPage);
    TextUtil::isEmpty(brandName_.value_or("")) ? addLogo() : setNaviTitle(*brandName_);

    list_ = BrandParts::addProducts(*this, initListStyle, {this, &BrandProdsViewController::askPage});
    list_->useNoDatasView();
    list_->convertsPrices = false;
    list_->rowsOf = [](const Json& reply) { return reply.result()["brand_products"].toList(); };
    list_->onPage = {this, &BrandProdsViewController::takePage};
    list_->loadFirstPage(PagedRows::Wait::PageLoading);
}

Ref<CloudFuture> BrandProdsViewController::askPage(int page, const Finish& finish) {
    Json params{{"bid", brandId_}};
    if (page > 1) params.set("page", page);
    return httpGet("/index.php?com=cate&t=getBrandInfo", params, finish);
}

void BrandProdsViewController::takePage(const PagedList::Page& page) {
    if (page.number != 1 || list_->rows()->isEmpty()) return;
    if (!brandName_) {
        brandName_ = page.reply.result()["brand_info"].safeString("brand_name");
        topNavBar()->removeTopLogo();
        setNaviTitle(*brandName_);
    }
    drawIt();
}

void BrandProdsViewController::drawIt() {
    list_->onOffset.add(this, [this] {
        if (ctx->state->isUseAutoHideNav) followScrollNavi(list_, containerView());
    });
    const QStringList items{ListStickBar::searchItem, ListStickBar::cartItem, ListStickBar::topItem};
    stickBar_ = make<ListStickBar>(this, items, analyPage);
    lbListMode_ = addRightMenuWithIcon(listIcon, [this] { doSwitchListMode(); });
    lbListMode_->setIdentifier("Brand.listMode");
    lbListMode_->setText(ListModeSwitcher::glyphOf(initListStyle));
}

void BrandProdsViewController::doSwitchListMode() {
    const int style = list_->showsRows() ? PagedProducts::cardStyle : PagedProducts::rowStyle;
    ListModeSwitcher::storeListStyle(style);
    lbListMode_->setText(ListModeSwitcher::glyphOf(style));
    list_->setListStyle(style);
}

void BrandProdsViewController::backToTop() {
    list_->scrollTo({}, true);
}
