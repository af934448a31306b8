/*
 * Loads the brands home with one request and stacks its blocks in a single header view. A drawing
 * step starts at the header's present height and then raises it, so the order of the calls is the
 * order on the screen. The finished header goes on top of the list of trending products and
 * scrolls with it. Taps lead to a brand's page, to a screen named by its class, or to a banner's
 * link.
 */
#include "search/brands/brand_list_view_controller.h"

#include "analytics/statbox_tracker.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/util/text_util.h"
#include "routing/route_handler.h"
#include "routing/web/web_view_controller.h"
#include "search/brands/brand_parts.h"
#include "search/brands/brand_prod_banner_view.h"
#include "search/brands/new_brand_prod_scroll_view.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/screens/screen_registry.h"
#include "ui/widgets/reply_picture.h"
#include "user/currency/currency_handler.h"
#include "user/language/language_handler.h"

SCREEN(BrandListViewController);

namespace {

constexpr auto homePath = "/index.php?com=brands&&t=getBrandIndex";

}  // namespace

void BrandListViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    setNaviTitle(KQLanguage::get("LABEL.BRAND.TITLE"));
    const Json params{{"lang", LanguageHandler::languageKey()}, {"currency", CurrencyHandler::currency().name}};
    StatboxTracker::sharedIntance()->trackCall(homePath, params, className());
    // A request of its own is passed because this one is a POST. It holds a copy of params, as it
    // can run after viewDidLoad has returned.
    loadPage([this, params](const Finish& finish) { httpPost(homePath, params, finish); },
             [this](const Json& reply) {
                 if (TextUtil::isDictionaryNoNULL(reply["result"])) drawIt(reply["result"]);
             });
}

void BrandListViewController::viewDidAppear(bool animated) {
    KelbViewController::viewDidAppear(animated);
    // The count is 0 on the first appearance, which therefore skips this; later ones set the
    // banners going again. Without banners in the reply there is no view to start.
    if (atomTouch++ > 0 && bannerView_) bannerView_->startBanner();
}

void BrandListViewController::drawIt(const Json& home) {
    const auto header = make<View>(QRectF(0, 0, containerView()->width(), 0));
    header->setBackground(Qt::white);
    drawBanners(*header, home["banners"]);
    drawPopularBrands(*header, home["popular_brands"]);
    // Called even without products: the list it makes is what carries the header, so banners and
    // logos would not show otherwise.
    drawTrendingProducts(header, home["trending_products"]);
}

void BrandListViewController::drawBanners(View& header, const Json& banners) {
    if (!TextUtil::isArrayNoNULL(banners)) return;
    bannerView_ =
        header.addSubview(make<BrandProdBannerView>(header.bounds(), banners, BrandProdBannerView::Place::BrandsHome));
    bannerView_->onOpen = {this, &BrandListViewController::openBanner};
    // The banner view has fixed its own height by now; the frame it was given had none.
    header.setHeight(bannerView_->bottom());
}

void BrandListViewController::drawPopularBrands(View& header, const Json& brands) {
    if (!TextUtil::isArrayNoNULL(brands)) return;
    addLinkRow(header, KQLanguage::get("LABEL.BRAND.HOT.BRANDS"), KQLanguage::get("ALL"), "BradAllListViewController");

    constexpr double gap = 10, height = 60;
    const int columns = BrandParts::gridColumns();
    // At a width of 375 and three columns, four gaps leave 335, so a logo is 111 wide after
    // rounding down.
    const double width = std::floor((header.width() - (columns + 1) * gap) / columns);
    // Taken before the loop, which raises the header's height as it goes.
    const double top = header.height() + gap;
    for (int index = 0; index < brands.count(); ++index) {
        const Json brand = brands.at(index);
        // With three columns of 111, index 4 falls in column 1 of row 1: x is 10 + 121 = 131, and
        // y is top + 70.
        const QRectF frame(gap + index % columns * (width + gap), top + index / columns * (height + gap), width,
                           height);
        const auto logo = addReplyPicture(header, frame, brand.safeString("logo"), ContentMode::Fit);
        logo->setIdentifier("Brand.logo." + brand.safeString("brands_id"));
        logo->setBackground(Qt::white);
        logo->setShadow({.offset = {1, 1}, .radius = 1, .opacity = 0.8, .color = {0xd1, 0xd1, 0xd1}});
        logo->onTap(this, [this, brand] { tapPopularBrands(brand); });
        logo->rtlToParent();
        // The last logo's bottom is what remains, even if its row is not full.
        header.setHeight(logo->bottom());
    }
    header.setHeight(header.addGrayBand(header.height() + 2 * gap)->bottom());
}

void BrandListViewController::drawTrendingProducts(const Ref<View>& header, const Json& products) {
    addLinkRow(*header, KQLanguage::get("LABEL.TITLE.RECOMMENDATION"), KQLanguage::get("MORE"),
               "BrandRecommendController");
    const auto list = BrandParts::addProducts(*this, initListStyle);
    // The header goes in when its last row is added and its height is final.
    list->setHeaderView(header);
    list->setRows(products.toList());
}

void BrandListViewController::addLinkRow(View& header, const QString& title, const QString& link,
                                         const QString& screenClass) {
    const auto row = BrandParts::addTitleRow(header, header.height(), "14,#1F1F1F", title, "13,#979797,right", link);
    // The screen is made at the tap, so a row that is not tapped costs none.
    row->onTap(this, [this, screenClass] { ctx->rootNavController->push(makeScreen(screenClass), true); });
    header.setHeight(row->bottom());
}

void BrandListViewController::openBanner(const QString& url) {
    const Link link = Link::ofShop(url);
    // The web view is for links that the route handler turns down.
    if (!RouteHandler::canHandelURLByString(link)) ctx->rootNavController->push(make<WebViewController>(link), true);
}

void BrandListViewController::tapPopularBrands(const Json& brand) {
    const QString name = brand.safeString("brands_name");
    // A brand without a name still gets a title.
    const QString title = TextUtil::isEmpty(name) ? KQLanguage::get("LABEL.BRAND.TITLE") : name;
    ctx->rootNavController->push(make<NewBrandProdScrollView>(brand.safeString("brands_id"), title), true);
}
