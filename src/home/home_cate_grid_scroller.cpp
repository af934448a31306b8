/*
 * Fills a horizontal strip with equally wide tiles and opens what a tapped tile stands for. The
 * constructor and appendBlocks both build it through drawGridCatalogsCore, which records where the
 * smart categories begin. redrawCates later moves those tiles into a new order without building
 * them again. A tap goes through tapGridCatalog, which tells by the entry's sid whether to open
 * the category selector, a deep link or a product list.
 */
#include "home/home_cate_grid_scroller.h"

#include "analytics/kq_analytics.h"
#include "analytics/recommend_tracker.h"
#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/net/kq_cloud.h"
#include "catalog/header/cate_header_view.h"
#include "catalog/list/category_prods_view_controller.h"
#include "catalog/tree/cate_handler.h"
#include "catalog/tree/smart_cate_handler.h"
#include "platform/device/device.h"
#include "platform/queues/global_queue.h"
#include "platform/queues/main_queue.h"
#include "routing/route_handler.h"
#include "toolkit/motion/animation.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/screens/navigation_controller.h"
#include "ui/base/kq_ui_handler.h"
#include "ui/base/localable_web_image_view.h"
#include "ui/labels/kelb_label.h"
#include "ui/style/decoration.h"
#include "ui/style/shop_look.h"
#include "ui/widgets/ui_util.h"

namespace {

constexpr double stripHeight = 80;
// These two ids mark the entries made here, and showName and tapGridCatalog choose by them.
// Promotions all share blockSid, so a promotion can't be found by its sid.
constexpr int allCategoriesSid = -1024;
constexpr int blockSid = -1025;
constexpr QColor plainText(0x04, 0x04, 0x04);

// A phone starts from 90 and an iPad from 123, or in landscape from an eighth of the screen less
// 2: a width of 1024 gives 126. The iPhone flags then add to this, so that an iPhone 6 gets 101.
int tileWidth() {
    const AppEnvs& envs = *IContext::getCtx()->envs;
    const int base = !Device::current().isPad() ? 90 : envs.isLandscape ? envs.screenWidth / 8 - 2 : 123;
    return base + (envs.isIPhone6 ? 11 : envs.isIPhone6Plus ? 3 : 0);
}

// The name stays unset because showName makes a language key from the sid, "SCATE.-1024".
Ref<XSmartCate> allCategoriesEntry() {
    const auto entry = make<XSmartCate>();
    entry->sid = allCategoriesSid;
    entry->cateId = "1024";
    entry->imgUrl = "homegrid_1024.png";
    return entry;
}

Ref<XSmartCate> blockEntry(const Json& block) {
    const auto entry = make<XSmartCate>();
    entry->sid = blockSid;
    entry->imgUrl = block.safeString("img");
    entry->name = block.safeString("text");
    entry->deeplink = block.safeString("deeplink");
    return entry;
}

// Serves a smart category, a node of the category tree and a bare category id alike.
template <class Target>
void openList(const Target& target) {
    IContext::getCtx()->rootNavController->push(make<CategoryProdsViewController>(target), true);
}

// A developer's aid for collecting the pictures of categories.
void logFirstProductImage(const QString& cateId) {
    const auto overlay = KQUIHandler::showHUD();
    KQCloud::get("/index.php?com=cate&t=showFilterProduct", {{"cate_id", cateId}},
                 [overlay, cateId](const Json& reply) {
                     overlay->hide();
                     const QString image = reply.rows().at(0).safeString("image_url");
                     if (!image.isEmpty()) IContext::debugLog(format("NewCateImgs:%@:\"%@\"", cateId, image));
                 });
}

}  // namespace

// One cell of the strip. It keeps its entry public, since tapGridCatalog decides by it what to
// open.
class HomeCateGridScroller::Tile : public View {
public:
    Tile(QRectF frame, const Ref<XSmartCate>& cate) : View(frame), cate(cate) {
        setBackground(Qt::white);
        image_ = addSubview(make<LocalableWebImageView>(QRectF((width() - 50) / 2, 0, 50, 50)));
        image_->setLocalableUrl(cate->imgUrl);
        label_ = addSubview(make<KelbLabel>(QRectF(0, 45, width(), 30)));
        label_->setCss({"12", plainText, "center"});
        label_->setLines(2);
        showName();
        const double line = Decoration::hairline();
        const auto separator = addSubview(make<View>(QRectF(width() - line, 0, line, height())));
        separator->setBackground(Decoration::hairlineColor);
        separator->rtlToParent();
    }

    // Colours picture and name for 0.3 seconds, then puts back the picture's source and the colour
    // that the constructor gave the label.
    void flash() {
        image_->setHightLightColor(ShopLook::accent);
        label_->setColor(UIUtil::appOrange);
        MainQueue::after(0.3, this, [this] {
            image_->resetSrcImage();
            label_->setColor(plainText);
        });
        UIUtil::aniClickDown(this);
    }

    const Ref<XSmartCate> cate;

private:
    // A promotion shows the shop's own text as it came. The other names are looked up by language:
    // a smart category by its category id, the entry for all categories by its key, which may take
    // several lines on a phone.
    void showName() {
        if (cate->sid == blockSid) return label_->setText(cate->name);
        if (cate->sid != allCategoriesSid) return label_->setLangableCateNameText(cate->cateId);
        const QString key = format("SCATE.%i", cate->sid);
        Device::current().isPad() ? label_->setLangableText(key) : label_->setMLineLangableText(key);
    }

    Ref<LocalableWebImageView> image_;
    Ref<KelbLabel> label_;
};

HomeCateGridScroller::HomeCateGridScroller(const Json& homeData)
    : ScrollView(QRectF(0, 0, IContext::getCtx()->envs->screenWidth, stripHeight)),
      gridWidth_(tileWidth()),
      blocks_(homeData["blocks"]) {
    setIdentifier("HomeCateGrid");
    setBackground(Qt::white);
    setIndicators(false);
    gridContainer_ = addSubview(make<View>(QRectF(0, 0, 0, stripHeight)));
    drawGridCatalogsCore();
}

// Builds the whole strip anew on the main queue. cateToViews_ has to be emptied together with the
// container, or moveTiles would go on moving tiles that are no longer shown.
void HomeCateGridScroller::appendBlocks(const Json& blocks) {
    MainQueue::post(this, [this, blocks] {
        blocks_ = blocks;
        gridContainer_->removeAllSubviews();
        cateToViews_.clear();
        drawGridCatalogsCore();
        // The tiles were just made anew and have not been turned yet.
        if (isRTL()) rtlContents();
    });
}

void HomeCateGridScroller::redrawCates() {
    // On an iPad the tiles are drawn from the root categories and not by rank, so they keep their
    // order.
    if (Device::current().isPad()) return;
    // The ranking runs off the main thread and the tiles move on it. The strip may be gone by
    // then, hence the weak reference that is checked before the animation.
    const auto rank = [self = weak(this)] {
        const auto ranked = RecommendTracker::sharedInstance()->getHomeSmartCateOrderByRanks();
        MainQueue::post([self, ranked] {
            if (self) animate(0.6, [&] { self->moveTiles(ranked); });
        });
    };
    GlobalQueue::post(rank, GlobalQueue::Priority::High);
}

// The selector is a child of the root view, not of the strip, and would stay on the screen after
// it. Clearing the reference lets activeCateHeader make a new one. Without a selector there is
// nothing to do.
void HomeCateGridScroller::clearForRedraw() {
    if (!cateHeader_) return;
    cateHeader_->clearSelf();
    cateHeader_->removeFromSuperview();
    cateHeader_ = nullptr;
}

// Turning the strip makes its tiles run from the other side, and turning each tile once more sets
// its picture and text upright again.
void HomeCateGridScroller::rtlContents() {
    rtlRotate180();
    for (const auto& tile : gridContainer_->subviews()) tile->rtlRotate180();
}

void HomeCateGridScroller::drawGridCatalogsCore() {
    addGridCatalog(allCategoriesEntry())->setIdentifier("HomeAllCategories");
    for (const Json& block : blocks_.toList()) addGridCatalog(blockEntry(block));
    // Has to be counted after the promotions and before the first smart category, because
    // moveTiles starts there. With two promotions it is 3.
    leadingTiles_ = int(gridContainer_->subviews().size());

    const auto roots = Device::current().isPad() ? SmartCateHandler::getRootSmartCates()
                                                 : RecommendTracker::sharedInstance()->getHomeSmartCateOrderByRanks();
    for (const auto& root : roots) cateToViews_[root->sid] = addGridCatalog(root);
    // The container starts with no width. Only with its final size as content size can the strip
    // scroll to the last tile.
    gridContainer_->resizeWidthToFitSubviews();
    setContentSize(gridContainer_->size());
}

Ref<HomeCateGridScroller::Tile> HomeCateGridScroller::addGridCatalog(const Ref<XSmartCate>& cate) {
    // The number of tiles present gives the place of the next: with a width of 101 the fourth tile
    // starts at 303. The order of the calls is therefore the order on the screen.
    const QRectF frame(gridContainer_->subviews().size() * gridWidth_, 0, gridWidth_, stripHeight);
    const auto tile = gridContainer_->addSubview(make<Tile>(frame, cate));
    // The handler belongs to the tile, so it holds a plain pointer. A counted reference would make
    // the tile keep itself alive.
    tile->onTap(this, [this, tile = tile.get()] { tapGridCatalog(*tile); });
    return tile;
}

// The place advances only when a tile was found, so a ranked category without one leaves no gap.
// With three leading tiles of 101 the first two matches go to 303 and 404.
void HomeCateGridScroller::moveTiles(const QList<Ref<XSmartCate>>& ranked) {
    int place = leadingTiles_;
    for (const auto& cate : ranked)
        if (const auto tile = cateToViews_.value(cate->sid)) tile->setX(place++ * gridWidth_);
}

void HomeCateGridScroller::tapGridCatalog(Tile& tile) {
    scrollRectToVisible(tile.frame(), true);
    KQAnalytics::logSmartCateTap("Home", tile.cate);
    tile.flash();
    if (tile.cate->sid == allCategoriesSid)
        activeCateHeader();
    else if (tile.cate->sid == blockSid)
        RouteHandler::canHandelURLByString(Link::ofShop(tile.cate->deeplink));
    else
        openList(tile.cate);
}

// The selector is made at the first use and kept for later ones. It lies on the root view, as the
// strip is only 80 high, and its zPosition lifts it above the other views there.
void HomeCateGridScroller::activeCateHeader() {
    const IContext* ctx = IContext::getCtx();
    const auto home = ctx->rootViewController.as<KelbViewController>();
    if (!cateHeader_) {
        cateHeader_ = home->view()->addSubview(make<CateHeaderView>(home.get(), true, ctx->envs->prodListStyle));
        cateHeader_->setZPosition(99999);
        cateHeader_->onGoCate = {this, &HomeCateGridScroller::goCate};
    }
    cateHeader_->activeCateSelectorFromLeft();
}

void HomeCateGridScroller::goCate(const QString& cateId) {
    // At this debug level a chosen category has its first product picture logged and opens no
    // list.
    if (IContext::debugLevel() >= 3) return logFirstProductImage(cateId);
    // An id with a comma is the full query of a smart category and opens nothing if none matches.
    // A single id is looked up in the tree, and if it is unknown there the list is opened with the
    // bare id.
    if (!cateId.contains(u',')) {
        const auto node = CateHandler::getCate(cateId);
        return node ? openList(node) : openList(cateId);
    }
    if (const auto smartCate = SmartCateHandler::getSmartCateByFullCateQueryId(cateId)) openList(smartCate);
}
