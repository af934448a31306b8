#include "search/brands/new_brand_prod_scroll_view.h"

#include "analytics/statbox_tracker.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/util/text_util.h"
#include "platform/text/html.h"
#include "routing/route_handler.h"
#include "search/brands/brand_parts.h"
#include "search/brands/brand_prod_banner_view.h"
#include "search/brands/brand_prod_detail_view.h"
#include "search/brands/brand_products_view_controller.h"
#include "toolkit/controls/html_label.h"
#include "toolkit/screens/navigation_controller.h"
#include "ui/widgets/reply_picture.h"
#include "user/language/language_handler.h"

namespace {

constexpr auto detailPath = "/cdn.html?com=brands&t=getBrandDetailNew";
// A block with more products than this links to the whole list.
constexpr int mostWithoutLink = 8;

void addFigure(View& strip, int column, const QString& html, const QString& caption) {
    const double width = strip.width() / 3, x = column * width;
    const auto value = strip.addSubview(make<HtmlLabel>(QRectF(x, 10, width, 20)));
    value->setCss("17,#3E464A,center");
    value->setHtml(html);
    strip.addLabel({x, 30, width, 15}, "13,#9E9E9E,center", caption);
    if (column > 0) strip.addVerticalLine(x, 10, 35);
}

}  // namespace

NewBrandProdScrollView::NewBrandProdScrollView(const QString& brandId, const QString& brandName)
    : brandId_(brandId), brandName_(brandName) {}

void NewBrandProdScrollView::viewDidLoad() {
    KelbViewController::viewDidLoad();
    TextUtil::isEmpty(brandName_) ? addLogo() : setNaviTitle(brandName_);
    const Json params{{"brand_id", brandId_}, {"lang", LanguageHandler::languageKey()}};
    StatboxTracker::sharedIntance()->trackCall(detailPath, params, className());
    loadPage(detailPath, params, [this](const Json& reply) { drawIt(reply.result()); });
}

void NewBrandProdScrollView::viewDidAppear(bool animated) {
    KelbViewController::viewDidAppear(animated);
    renewal_.replaceIfOutdated(*this,
                               [id = brandId_, name = brandName_] { return make<NewBrandProdScrollView>(id, name); });
    if (atomTouch++ == 0) return;
    for (const auto& banner : std::as_const(bannerViews_)) banner->startBanner();
}

void NewBrandProdScrollView::drawIt(const Json& brand) {
    const auto page = containerView()->addSubview(make<ScrollView>(containerView()->bounds()));
    page->setIdentifier("Brand.page");
    BrandParts::bounceOnlyAtEnd(*page);
    bigHeaderContainer_ = page->addSubview(make<View>(QRectF(0, 0, page->width(), 0)));
    bigHeaderContainer_->setBackground(Qt::white);

    drawHeaderView(brand);
    drawBanner(brand["banners"]);
    drawProducts(KQLanguage::get("LABEL.BRAND.HOT.SALE"), brand["hot"], BrandProductsViewController::hottest);
    drawSingleBanner(brand["banner1"]);
    drawProducts(KQLanguage::get("NEW.ARRIVAL"), brand["new"], BrandProductsViewController::newest);
    drawSingleBanner(brand["banner2"]);
    drawBottomView(brand.safeString("brand_name"));
    page->setContentSize({page->width(), bigHeaderContainer_->height() + 10});
}

void NewBrandProdScrollView::drawHeaderView(const Json& brand) {
    const double width = bigHeaderContainer_->width();
    const auto header = make<View>(QRectF(0, 0, width, 170));
    addReplyPicture(*header, {0, 0, width, 100}, brand.safeString("background_image"), ContentMode::Fill)
        ->setClips(true);
    addReplyPicture(*header, {5, 40, 45, 45}, brand.safeString("logo"), ContentMode::Fit);
    header->addLabel({60, 50, width - 70, 24}, "20,#212121", brand.safeString("brand_name"));

    const auto strip = header->addSubview(make<View>(QRectF(0, 100, width, 70)));
    const auto figure = [&](const char* key) { return Html::escape(brand.safeString(key)); };
    addFigure(*strip, 0, figure("total"), KQLanguage::get("ITEMS"));
    addFigure(*strip, 1, figure("review_num"), KQLanguage::get("REVIEWS"));
    addFigure(*strip, 2, format("<font color='#FF9100'>%@</font> / 5.0", figure("score")),
              KQLanguage::get("LABEL.BRAND.RATING"));
    strip->rtlChilds();

    header->addGrayBand(155);
    header->rtlChilds();
    addFlow(header);
}

void NewBrandProdScrollView::drawBanner(const Json& banners) {
    if (!TextUtil::isArrayNoNULL(banners)) return;
    const auto view =
        make<BrandProdBannerView>(bigHeaderContainer_->bounds(), banners, BrandProdBannerView::Place::BrandPage);
    view->onOpen = [](const QString& url) { RouteHandler::canHandelURLByString(Link::ofShop(url)); };
    bannerViews_.append(view);
    addFlow(view);
}

void NewBrandProdScrollView::drawSingleBanner(const Json& banner) {
    if (TextUtil::isDictionaryNoNULL(banner)) drawBanner(Json::list().append(banner));
}

void NewBrandProdScrollView::drawProducts(const QString& title, const Json& products, const QString& sortType) {
    if (!TextUtil::isArrayNoNULL(products)) return;
    const bool hasLink = products.count() > mostWithoutLink;
    const auto row = BrandParts::addTitleRow(*bigHeaderContainer_, 0, "15,#212121", title, "12,#9E9E9E,right",
                                             hasLink ? KQLanguage::get("MORE") : QString());
    if (hasLink) row->onTap(this, [this, sortType] { tapBrandProductsView(sortType); });
    addFlow(row);
    addFlow(make<BrandProdDetailView>(bigHeaderContainer_->bounds(), products));
}

void NewBrandProdScrollView::drawBottomView(const QString& name) {
    const auto row = make<View>(QRectF(0, 0, bigHeaderContainer_->width(), 50));
    row->addLabel(row->bounds(), "14,#FF9100,center", format(KQLanguage::get("LABEL.BRAND.VIEW.ALL"), name));
    row->addLineDown();
    row->onTap(this, [this] { tapBrandProductsView(""); });
    addFlow(row);
}

void NewBrandProdScrollView::addFlow(const Ref<View>& flow) {
    bigHeaderContainer_->addSubview(flow)->setY(bigHeaderContainer_->height());
    bigHeaderContainer_->setHeight(flow->bottom());
}

void NewBrandProdScrollView::tapBrandProductsView(const QString& sortType) {
    ctx->rootNavController->push(make<BrandProductsViewController>(brandId_, sortType), true);
}
