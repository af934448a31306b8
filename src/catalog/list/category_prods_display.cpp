// What a product list draws, and how that answers taps and scrolling.

#include <limits>

#include "analytics/kq_analytics.h"
#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/util/text_util.h"
#include "catalog/filter/cate_screening_view.h"
#include "catalog/list/category_prods_view_controller.h"
#include "catalog/list/list_mode_switcher.h"
#include "catalog/tree/cate_handler.h"
#include "platform/core/record.h"
#include "routing/route_handler.h"
#include "routing/web/web_view_controller.h"
#include "toolkit/controls/endless_scroll.h"
#include "toolkit/controls/progress_overlay.h"
#include "toolkit/view/animation.h"
#include "toolkit/view/label.h"
#include "toolkit/view/navigation_controller.h"
#include "toolkit/view/text_field.h"
#include "ui/base/kelb_navi_bar.h"
#include "ui/base/kq_ui_handler.h"
#include "ui/cells/product_cells.h"
#include "ui/widgets/banner_carousel.h"
#include "user/currency_handler.h"

namespace {

// These values are also saved as CateStyle::listType, so exchanging them would turn the lists that
// customers saved earlier into the other style.
constexpr int cards = 0;
constexpr int rows = 1;
constexpr int cardsIcon = 9;
constexpr int rowsIcon = 178;

constexpr double barHeight = CateScreeningView::barHeight;
constexpr double barFadeSeconds = 0.2;
constexpr double bannerRatio = 35.0 / 13;
constexpr BannerCarousel::Variant bannerPace{.secondsPerBanner = 10, .slideSeconds = 1, .hidesSingleDot = true};

// Adds the prices as texts in the customer's currency to the product itself. itemCell calls it
// whenever a cell is asked for, so a reload also picks up a changed currency.
void writePrices(Json& product) {
    // Only products with a real range get the range text; the two single prices are written for
    // each product.
    if (const Json range = product["attrRange"]; TextUtil::isDictionaryNoNULL(range))
        product.set("format_range_price", CurrencyHandler::getAttrRangeString(range));
    product.set("format_products_price", CurrencyHandler::getCurrencyPrice(product.floatValueForKey("products_price")));
    product.set("format_final_price", CurrencyHandler::getCurrencyPrice(product.floatValueForKey("final_price")));
}

}  // namespace

// The icon reads initListStyle, so a saved style must have been restored before this runs.
void CategoryProdsViewController::initTopNavi() {
    searchField_ = addSearchBar();
    searchField_->setText(query_.keyword);
    rightIcon_ = addRightMenuWithIcon(
        initListStyle == cards ? cardsIcon : rowsIcon, [this] { tapListStyle(); }, QColor(0x66, 0x66, 0x66), 16);
}

void CategoryProdsViewController::updateTopLogoByWarehouse() {
    static constexpr const char* logos[] = {"barLogoTrans", "barLogoTransEU", "barLogoTransUS"};
    // The cast makes a negative index huge, so one test covers both ends: 1 finds the second logo,
    // while -1 and 3 fall back to the first.
    const bool hasOwnLogo = size_t(query_.warehouse) < std::size(logos);
    topNavBar()->updateTopLogo(Image::named(logos[hasOwnLogo ? query_.warehouse : 0]));
}

// The bar lies over the list, above the room that the header keeps for it.
void CategoryProdsViewController::drawHeader() {
    // It starts with just the height of the bar, which keeps the first products from lying under
    // it. Banners make it taller later.
    bigHeaderContainer_ = make<View>(QRectF(0, 0, ctx->envs->screenWidth, barHeight));
    screeningView_ = view()->addSubview(make<CateScreeningView>(this, false));
    screeningView_->setZPosition(std::numeric_limits<float>::max());
    screeningView_->setKeepsPicture(true);
}

void CategoryProdsViewController::drawBanners(const Json& reply) {
    // Done first, so that a reply without banners leaves the header at the bar's height alone.
    removeBanners();
    Json banners = Json::list();
    QStringList pictures;
    for (const Json& banner : reply["categoryBanners"]) {
        // The entry is left out of both lists, which keeps a picture's index equal to its banner's
        // index in tapBanner.
        if (banner.safeString("banners_url").contains("/deals/")) continue;
        banners.append(banner);
        pictures.append(banner.safeString("banners_image"));
    }
    // A list drawn without the bar has no container, and then no banners either.
    if (pictures.isEmpty() || !bigHeaderContainer_) return;

    const double width = ctx->envs->screenWidth;
    // The height follows from the width: 420 / (35 / 13) gives 156.
    bannerView_ = make<BannerCarousel>(QRectF(0, barHeight, width, width / bannerRatio), bannerPace, pictures);
    bannerView_->onBannerTap = {this, [this, banners](int index) { tapBanner(banners.at(index)); }};
    bigHeaderContainer_->setHeight(bigHeaderContainer_->addSubview(bannerView_)->bottom());
}

void CategoryProdsViewController::removeBanners() {
    // A carousel is made only when the container exists, so past this line the container can be
    // used without a check.
    if (!bannerView_) return;
    std::exchange(bannerView_, nullptr)->removeFromSuperview();
    bigHeaderContainer_->setHeight(barHeight);
}

void CategoryProdsViewController::tapBanner(const Json& banner) {
    const QString address = banner.safeString("banners_url");
    // The keyboard comes first, so a tap that puts it away neither counts as a click nor opens a
    // page.
    if (dismissKeyboard() || TextUtil::isEmpty(address)) return;
    KQAnalytics::logEvent(analyPage_, "Top_Banner_Click");
    // A true answer ends the tap here. Other addresses open as a web page, provided that this
    // screen sits in a navigation controller.
    if (RouteHandler::canHandelURLByString(address)) return;
    if (const auto navigation = navigationController()) navigation->push(make<WebViewController>(address));
}

void CategoryProdsViewController::viewDidAppear(bool animated) {
    KelbViewController::viewDidAppear(animated);
    // The first appearance brings the count to 1 and does nothing; from the second on, the
    // carousel is nudged.
    if (++atomTouch > 1 && bannerView_) bannerView_->nudge();
}

void CategoryProdsViewController::drawCardList() {
    const QRectF frame(0, 0, ctx->envs->screenWidth, ctx->envs->screenHeightNoNavBar);
    collectView_ = make<CollectionView>(frame, createWaterFlowLayout());
    // At the lowest place, so that whatever the container already holds stays above the list.
    containerView()->insertSubview(collectView_, 0);
    collectView_->setIdentifier("ProductList");
    collectView_->setBounces(false);
    collectView_->setDelegate(this);
    registerProductCells(*collectView_);
    EndlessScroll::attach(collectView_, {this, &CategoryProdsViewController::loadNextPage});
    KQUIHandler::customInfiniteScrollingView(collectView_);
    // The style may have been chosen before there was a list, so the new layout is set from
    // initListStyle here.
    applyListStyle();
    if (screeningView_) view()->bringToFront(screeningView_);
}

void CategoryProdsViewController::tapListStyle() {
    if (!collectView_) return;
    const int style = initListStyle == cards ? rows : cards;
    ListModeSwitcher::storeListStyle(style);
    changeListStyleTo(style);
}

void CategoryProdsViewController::changeListStyleTo(int style) {
    initListStyle = style;
    // cateStyle_ may be null, and then the style holds for this screen only. An unknown style is
    // shown but not saved.
    if (cateStyle_ && (style == cards || style == rows)) {
        cateStyle_->listType = style;
        CateHandler::saveCateStyle(*cateStyle_);
    }
    if (rightIcon_) rightIcon_->setText(ListModeSwitcher::glyphOf(style));
    if (!collectView_) return;
    applyListStyle();
    // Cards and rows differ in cell and size, so a new layout alone would not do.
    collectView_->reload();
}

void CategoryProdsViewController::applyListStyle() {
    // The list keeps its one layout object, which is set up anew in place, so this needs
    // collectView_ to exist.
    const auto layout = collectView_->layout().as<Waterfall>();
    if (initListStyle == cards) {
        configCardLayout(*layout);
        collectView_->setBackground(QColor(0xf4, 0xf4, 0xf4));
    } else {
        configRowLayout(*layout);
        collectView_->setBackground(Qt::white);
    }
}

void CategoryProdsViewController::showNoDatas(bool shown) {
    if (!collectView_) return;
    // Removed in either case, so that two calls with true do not leave two notes on the list.
    KQUIHandler::removeNoDatas(collectView_);
    if (shown) KQUIHandler::drawNoDatas(collectView_);
}

void CategoryProdsViewController::hideHud() {
    // The member is emptied as the overlay goes, so a second call does nothing.
    if (hud_) std::exchange(hud_, nullptr)->hide();
}

int CategoryProdsViewController::itemCount(CollectionView&) {
    return datas_->count();
}

QSizeF CategoryProdsViewController::itemSize(CollectionView& list, int index) {
    // This must test the style just as itemCell does, or cells would get the size of the other
    // kind.
    return initListStyle == cards ? collectionViewSizeForItem(list, index, datas_)
                                  : collectionViewRowSizeForItem(list, index, datas_);
}

Ref<Cell> CategoryProdsViewController::itemCell(CollectionView& list, int index) {
    const Ref<Record> item = datas_->at(index);
    // Before the cell is made, since the cell is filled from this record.
    writePrices(item->json);
    return initListStyle == cards ? collectionViewCellForItem(list, index, item)
                                  : collectionViewRowCellForItem(list, index, item);
}

double CategoryProdsViewController::headerHeight(CollectionView&) {
    // Read from the container each time, so new or removed banners count at the next layout.
    return bigHeaderContainer_ ? bigHeaderContainer_->height() : 0;
}

void CategoryProdsViewController::fillHeader(CollectionView&, View& container) {
    container.addSubview(bigHeaderContainer_);
}

void CategoryProdsViewController::didSelectItem(CollectionView&, int index) {
    const Ref<Record> item = datas_->at(index);
    // The keyboard is asked first, so it also goes away on a tap at a mock item, which opens
    // nothing.
    if (dismissKeyboard() || !item || item->json.isMockItem()) return;
    RouteHandler::openProdDetailFromJson(item->json);
}

// While the keyboard is up, a tap only puts it away.
bool CategoryProdsViewController::dismissKeyboard() {
    if (!KQUIHandler::isKeyboardShowing()) return false;
    view()->endEditing();
    return true;
}

void CategoryProdsViewController::didScroll(ScrollView& list) {
    const double offset = list.contentOffset().y();
    // No bounce at the top, where the header lies, but there is one further down: at 100 it is
    // off, at 101 on.
    list.setBounces(offset > 100);
    if (screeningView_) fadeBarWithDrag(offset);
    showCachedPageNearEnd();
}

void CategoryProdsViewController::willBeginDragging(ScrollView& list) {
    dragY_ = list.contentOffset().y();
}

void CategoryProdsViewController::didEndDragging(ScrollView&, bool) {
    dragY_.reset();
}

// The bar makes way while the customer goes down the list, and is back at the first move toward the top.
void CategoryProdsViewController::fadeBarWithDrag(double offset) {
    // Traced on a drag: from 300 to 320 the heading becomes Down and the bar fades out; back at
    // 310 it becomes Up and the bar returns. At 50 or less it is None and the bar shows, dragging
    // or not.
    Heading heading = heading_;
    if (offset <= 50)
        heading = Heading::None;
    else if (dragY_ && offset != *dragY_)
        heading = offset < *dragY_ ? Heading::Up : Heading::Down;
    // While the list glides on without a finger, dragY_ stays empty and the last heading holds.
    if (dragY_) dragY_ = offset;

    // The animation starts only on a change, not at each step of the scrolling.
    if (std::exchange(heading_, heading) == heading) return;
    animate(barFadeSeconds, [&] { screeningView_->setAlpha(heading == Heading::Down ? 0 : 1); });
}
