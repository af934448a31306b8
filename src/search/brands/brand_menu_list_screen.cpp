/*
 * Shows products page by page and lets two menus change what is asked for. A pick alters chosen_,
 * and reloadPage starts again at page 1; askPage turns the choice into a request, and takePage
 * makes it the shown one when the page arrives. The bar is built once, so its menus keep their
 * state through later reloads.
 */
#include "search/brands/brand_menu_list_screen.h"

#include "analytics/kq_analytics.h"
#include "analytics/statbox_tracker.h"
#include "app/core/kq_language.h"
#include "app/net/cloud_future.h"
#include "app/util/app_utils.h"
#include "catalog/list/bar_fader.h"
#include "search/brands/brand_parts.h"
#include "ui/widgets/brand_menu_box.h"

namespace {

constexpr double barHeight = 40;
// Must match the place of the arrivals entry in the list that drawIt gives to the sort menu.
constexpr int newestRow = 1;

}  // namespace

// shown_ copies chosen_, which works because chosen_ is declared first.
BrandMenuListScreen::BrandMenuListScreen(const Variant& variant, const QString& sortType)
    : variant_(variant), chosen_{"", sortType}, shown_(chosen_) {}

// Defined here, where the types that the header only names in its Refs are complete.
BrandMenuListScreen::~BrandMenuListScreen() = default;

void BrandMenuListScreen::viewDidLoad() {
    KelbViewController::viewDidLoad();
    KQAnalytics::logEvent("Flash_Deals");
    StatboxTracker::sharedIntance()->trackCall(variant_.path, className());
    setNaviTitle(KQLanguage::get(variant_.titleKey));

    list_ = BrandParts::addProducts(*this, initListStyle, {this, &BrandMenuListScreen::askPage});
    list_->useNoDatasView();
    // An empty header as high as the bar, which lies over the list and would cover the first
    // products.
    list_->setHeaderView(make<View>(QRectF(0, 0, list_->width(), barHeight)));
    list_->onPage = {this, &BrandMenuListScreen::takePage};
    list_->loadFirstPage(PagedRows::Wait::PageLoading);
}

Ref<CloudFuture> BrandMenuListScreen::askPage(int page, const Finish& finish) {
    // If a change from category A to B fails, page 1 would ask for B again, but page 3 still asks
    // for A.
    const Choice& choice = page == 1 ? chosen_ : shown_;
    Json params = variant_.params;
    params.set("cat_id", choice.cateId).set("sort", choice.sortType).set("page", page);
    AppUtils::appendLanguage(params);
    return httpGet(variant_.path, params, finish);
}

void BrandMenuListScreen::takePage(const PagedList::Page& page) {
    if (page.failed()) return;
    if (page.number == 1) {
        shown_ = chosen_;
        // A shorter list that comes quickly has stopped the way up at its end.
        list_->scrollTo({}, true);
    }
    // barFader_ also tells that the bar exists. An empty first reply builds none, so a later one
    // with products still can.
    if (!barFader_ && !list_->rows()->isEmpty()) drawIt(page.reply["categories"].toList());
}

void BrandMenuListScreen::drawIt(const Json& categories) {
    const auto bar = containerView()->addSubview(make<View>(QRectF(0, 0, list_->width(), barHeight)));
    bar->setIdentifier("Brand.bar");
    bar->setBackground(Qt::white);
    const double half = bar->width() / 2;
    const auto cateBox =
        bar->addSubview(make<BrandMenuBox>(QRectF(0, 0, half, barHeight), KQLanguage::get("MENU.CATE")));
    const auto sortBox = bar->addSubview(make<BrandMenuBox>(QRectF(half, 0, half, barHeight), KQLanguage::get("SORT")));
    bar->addLine(half, 0, 1, barHeight, "#e6e6e6");
    bar->addLine(barHeight);
    bar->rtlChilds();
    barFader_ = make<BarFader>(bar, *list_);

    cateBox->addMenu(*view(), categories, variant_.marksAtFirst ? 0 : -1);
    // Using one menu hides the other, so the two do not lie open together.
    cateBox->willToggle = {sortBox, &BrandMenuBox::hideMenu};
    cateBox->onChoose = {this, [this](const Json& category, int) {
                             chosen_.cateId = category.safeString("categories_id");
                             reloadPage();
                         }};

    // A sort type of "2" gives row 1, and other codes give row 0.
    const int sortRow = chosen_.sortType == newest ? newestRow : 0;
    sortBox->addMenu(*view(), Json::list({KQLanguage::get("HOTTEST"), KQLanguage::get("LABEL.FILTER.ARRIVAL")}),
                     variant_.marksAtFirst ? sortRow : -1);
    sortBox->willToggle = {cateBox, &BrandMenuBox::hideMenu};
    sortBox->onChoose = {this, [this](const Json&, int row) {
                             chosen_.sortType = row == newestRow ? QString(newest) : variant_.hottestSort;
                             reloadPage();
                         }};
}

void BrandMenuListScreen::reloadPage() {
    // Goes up at once, while the request is still under way; takePage does it again for the new
    // products.
    list_->scrollTo({}, true);
    list_->refresh(PagedRows::Wait::Hud);
}
