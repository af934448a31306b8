/*
 * Builds and stacks the modules above the home screen's recommendations from the index data, and
 * keeps them in step with it. The constructor draws each module once; later calls such as
 * reloadBanners and updateFlashDealAndOrders read the shared index_ again and change the views in
 * place. Whatever alters a height ends in resetAllHeightsReload, which stacks the modules anew and
 * tells the owner through onHeightChange. The recommendations' header is a special case, because
 * it moves between this view and the home screen's own while the list scrolls.
 */
#include "home/home_modules.h"

#include <QUrl>
#include <QVersionNumber>

#include "analytics/kq_analytics.h"
#include "app/core/app_envs.h"
#include "app/core/app_state.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/util/app_utils.h"
#include "app/util/text_util.h"
#include "catalog/list/list_mode_switcher.h"
#include "home/home_banners.h"
#include "home/home_cate_grid_scroller.h"
#include "home/home_flashdeal_view.h"
#include "home/home_middle_banner_view.h"
#include "home/home_preorder_view.h"
#include "platform/core/notifications.h"
#include "platform/device/device.h"
#include "platform/text/html.h"
#include "routing/deeplink_handler.h"
#include "routing/route_handler.h"
#include "toolkit/controls/html_label.h"
#include "toolkit/motion/animation.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/screens/screen_registry.h"
#include "toolkit/touch/recognizer.h"
#include "ui/base/kelb_navi_bar.h"
#include "ui/base/kelb_view_controller.h"
#include "ui/labels/kelb_label.h"
#include "ui/style/decoration.h"
#include "ui/widgets/banner_carousel.h"
#include "ui/widgets/ui_util.h"
#include "user/kq_user.h"
#include "user/login/login_view_controller.h"

namespace {

constexpr BannerCarousel::Variant homeCarousel{.secondsPerBanner = 6, .slideSeconds = 1.2};
constexpr double bannerHeightWithoutRatio = 110;
constexpr float tallestBannerRatio = 2;
constexpr double stripHeight = 50;

bool isNewerVersion(const QString& version, const QString& than) {
    // Normalizing drops trailing zeros, so 2.1.0 does not count as newer than 2.1. An empty
    // version has no segments and is newer than nothing, which keeps the strip away when the shop
    // names no version.
    return QVersionNumber::fromString(version).normalized() > QVersionNumber::fromString(than).normalized();
}

Ref<HtmlLabel> addStripText(View& strip, QRectF frame, const Style& style, double lineHeight, const QString& html) {
    const auto label = strip.addSubview(make<HtmlLabel>(frame));
    label->setCss(style);
    label->setLines(2);
    label->setLineHeight(lineHeight);
    label->setHtml(html);
    return label;
}

}  // namespace

HomeModules::HomeModules(KelbViewController& home, const Ref<HomeIndex>& index, int listStyle)
    : ctx(IContext::getCtx()), home_(&home), index_(index) {
    setWidth(ctx->envs->screenWidth);
    setIdentifier("HomeModules");
    setBackground(Qt::white);
    drawBanners();
    if (isNewerVersion(index_->appStoreVersionStr, ctx->envs->appVersionStr)) drawNewVersion();
    if (ctx->state->isFirstUseApp) drawNewUserTenOff();
    drawGridCatalogs();
    drawLeftMenue();
    drawMiddleBanner();
    drawFlashDealAndPreorder();
    drawRecAndNewArrival(listStyle);
    // The strips are added at y 0 and get their places here, so this has to come after all the
    // drawing. onHeightChange is not called, since nobody can have set it before the constructor
    // ends.
    reorderSubviews();
}

HomeModules::~HomeModules() = default;

void HomeModules::clearForRedraw() {
    cateGridScroller_->clearForRedraw();
    // The header may hang in the home screen's view at this moment, where it would stay behind
    // when this view goes, so it is taken out explicitly.
    recommendHeaderContainer_->removeFromSuperview();
}

void HomeModules::setBannersPaused(bool paused) {
    if (bannerView_) bannerView_->setPaused(paused);
}

void HomeModules::nudgeBanners() {
    if (bannerView_) bannerView_->nudge();
}

void HomeModules::redrawCates() {
    cateGridScroller_->redrawCates();
}

void HomeModules::appendBlocks(const Json& blocks) {
    cateGridScroller_->appendBlocks(blocks);
}

void HomeModules::drawBanners() {
    if (index_->banners.isEmpty()) return;
    const double width = this->width();
    const float ratio = index_->json.floatValueForKey("banners_ratio");
    const bool hasRatio = ratio > 0 && ratio <= tallestBannerRatio;
    // At a width of 375, a ratio of 0.5 gives 187.5, cut to 187 whole points. A ratio of 0, or one
    // above 2, falls back to the fixed 110.
    const QRectF frame(0, 0, width, hasRatio ? std::trunc(ratio * float(width)) : bannerHeightWithoutRatio);
    bannerView_ = addSubview(make<BannerCarousel>(frame, homeCarousel, QStringList()));
    bannerView_->setPaused(!home_->isShown());
    reloadBanners();
}

void HomeModules::reloadBanners() {
    if (!bannerView_) return;
    if (index_->banners.isEmpty()) {
        // The field is emptied before the view goes, so that setBannersPaused and nudgeBanners
        // find no carousel from now on. Only drawBanners makes one, so this method does nothing
        // afterwards.
        std::exchange(bannerView_, nullptr)->removeFromSuperview();
        return resetAllHeightsReload();
    }
    QStringList pictures;
    for (const Banner& banner : index_->banners) pictures.append(banner.imgUrl);
    bannerView_->setImageUrls(pictures);
    // A tap means the banners in sight, whatever newer data have come since.
    bannerView_->onBannerTap = {
        this, [this, shown = index_->banners](int index) { tapBanner(shown.value(index), index == 0); }};
}

void HomeModules::tapBanner(const Banner& banner, bool isFirst) {
    KQAnalytics::logEvent(home_->getAnalyPage(), "Top_Banner");
    const bool opensTestPage = isFirst && IContext::debugLevel() > 10;
    const QString action = opensTestPage ? ctx->envs->hostServer.get() + "/11annv/kqjump.html" : banner.action;
    // The kind of action decides: with productBannerPrefix in front, the rest is handed to the
    // product page. An address that starts with http is first offered to RouteHandler, and goes to
    // DeeplinkHandler if that declines. Any other action is logged and opens nothing.
    if (action.startsWith(productBannerPrefix))
        return RouteHandler::openProdDetail(action.mid(productBannerPrefix.size()));
    const Link link = Link::ofShop(action);
    if (action.startsWith("http") && !RouteHandler::canHandelURLByString(link))
        DeeplinkHandler::handleMobileSiteUrls(link, false);
}

void HomeModules::drawNewVersion() {
    const auto strip = addStrip("NewVersionStrip", "#eeeeee");
    const auto icon = strip->addSubview(make<View>(QRectF(7, 7, 36, 36)));
    icon->setContents(Image::named("Icon.png"));
    icon->setClips(true);
    icon->border(1, Decoration::hairlineColor, 4);

    // The label takes HTML and the version comes from the index data, so it is escaped before it
    // is put between the tags.
    const QString text = format(KQLanguage::get("NEW.VERSION"), u'V' + Html::escape(index_->appStoreVersionStr));
    addStripText(*strip, {57, 0, strip->width() - 70, stripHeight}, "14,#0000ff,center", 1.5,
                 format("<u>%@</u>", text));
    strip->rtlChilds();
    strip->onTap(this, [] { AppUtils::openAppInStore(); });
}

void HomeModules::drawNewUserTenOff() {
    const auto strip = addStrip("NewUserStrip", "#f3f3f3");
    UIUtil::addLine(strip, 0);
    addStripText(*strip, {35, 0, strip->width() - 70, stripHeight}, "b13,#accent,center", 1.2,
                 KQLanguage::get("NEW.USER.APP.10OFF"));
    UIUtil::addArrow(strip);
    strip->rtlChilds();
    strip->onTap(this, &HomeModules::tapLoginTen);
}

Ref<View> HomeModules::addStrip(const QString& identifier, const Style& style) {
    const auto strip = addSubview(make<View>(QRectF(0, 0, width(), stripHeight)));
    strip->setIdentifier(identifier);
    strip->setCss(style);
    return strip;
}

void HomeModules::tapLoginTen(Recognizer& tap) {
    // Without a login the strip stays, so the customer can tap it again afterwards. With one it
    // has served its purpose: the coupons open, the strip goes and the modules below move up.
    if (!ctx->user->isLogined) return ctx->rootNavController->push(LoginViewController::withAutoBackDefaultSignup());
    ctx->rootNavController->push(makeScreen("HotCouponsViewController"));
    tap.view()->removeFromSuperview();
    resetAllHeightsReload();
}

void HomeModules::drawGridCatalogs() {
    cateGridScroller_ = addSubview(make<HomeCateGridScroller>(index_->json));
    cateGridScroller_->rtlToParent();
}

void HomeModules::drawLeftMenue() {
    // The entries are stored before the notification goes out, so that a listener that reads them
    // from the user finds the new ones.
    ctx->user->leftSidebar = index_->json.safeArray("left_sidebar");
    Notifications::post(Notify::drawLeftMenus);
}

void HomeModules::drawMiddleBanner() {
    const Json promotion = index_->json["middle_banner"];
    if (!TextUtil::isDictionaryNoNULL(promotion)) return;
    const auto banner = addSubview(make<HomeMiddleBannerView>(promotion));
    // The modules are first stacked as if the banner were not there. When its picture comes they
    // make room for it within 0.3 seconds; the reported height is not needed, because the stacking
    // reads the views themselves.
    banner->middleBannerLoadSuccess = {this, [this](double) { animate(0.3, [this] { resetAllHeightsReload(); }); }};
}

void HomeModules::drawFlashDealAndPreorder() {
    flashdealView_ = addSubview(make<HomeFlashdealView>(index_->superdeals));
    flashdealView_->setIsUseNewList(index_->json["flashDeal"].intValueForKey("new_fd") == 1);
    preorderView_ = addSubview(make<HomePreorderView>(index_->preorders));
}

void HomeModules::updateFlashDealAndOrders() {
    flashdealView_->updateProds(index_->superdeals, true);
    preorderView_->updateProds(index_->preorders, true);
    // One new layout after both updates is enough, and it has to follow them, as either strip may
    // have changed its height.
    resetAllHeightsReload();
}

void HomeModules::drawRecAndNewArrival(int listStyle) {
    const double width = this->width();
    // The 50 points are the band's 10 and the bar's 40. Both sit in one container so that
    // stickRecommendHeader can move them together.
    recommendHeaderContainer_ = addSubview(make<View>(QRectF(0, 0, width, 50)));
    recommendHeaderContainer_->setIdentifier("RecommendHeader");

    const auto band = recommendHeaderContainer_->addSubview(make<View>(QRectF(0, 0, width, 10)));
    band->setCss("#f7f7f7");
    band->addLineUpDown();

    const auto bar = recommendHeaderContainer_->addSubview(make<View>(QRectF(0, 10, width, 40)));
    bar->setBackground(QColor::fromRgbF(1, 1, 1, 0.9f));
    bar->addLineDown();

    lbRecomm_ = bar->addSubview(make<KelbLabel>(bar->bounds()));
    lbRecomm_->setIdentifier("RecommendTitle");
    lbRecomm_->setCss("b18,#333333");
    lbRecomm_->onTap(this, [this] { onTapTitle(); });
    fitRecommendTitle();

    const auto switcher = recommendHeaderContainer_->addSubview(
        make<ListModeSwitcher>(QRectF(width - 40, 10, 40, 40), home_->getAnalyPage(), listStyle));
    switcher->onChange = {this, [this](int style) { onListChange(style); }};
    switcher->rtlToParent();
}

void HomeModules::fitRecommendTitle() {
    lbRecomm_->setLangableText("LABEL.HOME.RECOMMEND");
    // The x is set anew because an earlier call may have mirrored the label. Mirroring for
    // right-to-left languages comes last, since it depends on the final width.
    lbRecomm_->setX(10);
    lbRecomm_->autoMaxWidth(200);
    lbRecomm_->rtlToParent();
}

void HomeModules::stickRecommendHeader(double offset) {
    // The pre-orders' lower edge serves as the resting place, because the header's own y means
    // something else while it hangs in the home screen's view. If that edge is at 800, the header
    // sticks once the offset exceeds 746 plus the bar's height.
    const double restingY = preorderView_->bottom();
    const bool sticks = offset > restingY + KelbNaviBar::barHeight - 54;
    const Ref<View> parent = sticks ? home_->view() : Ref<View>(this);
    // This runs on scrolling, and mostly the header is already where it belongs. Without this
    // return each step would add it again and, at rest, lay out all the modules.
    if (recommendHeaderContainer_->superview() == parent) return;
    parent->addSubview(recommendHeaderContainer_);
    const double stickyY = Device::current().isPad() ? 54 : 10;
    recommendHeaderContainer_->setY(sticks ? stickyY : restingY);
    // Back in this view, the header has to be stacked with the other modules again. While it
    // sticks, the layout is left alone, so the list does not jump under the finger.
    if (!sticks) resetAllHeightsReload();
}

// After a module has come, gone or changed its height.
void HomeModules::resetAllHeightsReload() {
    // Stacking comes first, so that a listener to onHeightChange meets the modules in their new
    // places.
    reorderSubviews();
    onHeightChange();
}
