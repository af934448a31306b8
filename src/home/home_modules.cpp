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
#include "home/home_view_controller.h"
#include "platform/core/html.h"
#include "platform/core/notifications.h"
#include "promotions/float_event_handler.h"
#include "routing/deeplink_handler.h"
#include "routing/route_handler.h"
#include "toolkit/controls/html_label.h"
#include "toolkit/view/animation.h"
#include "toolkit/view/recognizer.h"
#include "toolkit/view/screen_registry.h"
#include "ui/base/list_stick_bar.h"
#include "ui/style/decoration.h"
#include "ui/widgets/banner_carousel.h"
#include "ui/widgets/kelb_label.h"
#include "ui/widgets/ui_util.h"
#include "user/currency_handler.h"
#include "user/kq_user.h"

namespace {

constexpr auto refreshPath = "/index.php?com=index&t=refreshIndexData";
constexpr auto floatEventPath = "/index.php?com=event&t=getFloatEvent";
constexpr BannerCarousel::Variant homeCarousel{.secondsPerBanner = 6, .slideSeconds = 1.2};
constexpr double bannerHeightWithoutRatio = 110;
constexpr float tallestBannerRatio = 2;
constexpr double stripHeight = 50;

bool isNewerVersion(const QString& version, const QString& than) {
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

void HomeViewController::drawIt() {
    removeModules();
    CurrencyHandler::initExchangeRate();

    bigHeaderContainer_ = make<View>(QRectF(0, 0, ctx->envs->screenWidth, 0));
    bigHeaderContainer_->setIdentifier("HomeModules");
    bigHeaderContainer_->setBackground(Qt::white);
    drawBanners();
    if (isNewerVersion(appStoreVersionStr_, ctx->envs->appVersionStr)) drawNewVersion();
    if (ctx->state->isFirstUseApp) drawNewUserTenOff();
    drawGridCatalogs();
    drawLeftMenue();
    drawMiddleBanner();
    drawFlashDealAndPreorder();
    drawRecAndNewArrival();
    bigHeaderContainer_->reorderSubviews();

    initCollectionContainer();
    const QStringList quickItems{ListStickBar::searchItem, ListStickBar::cartItem, ListStickBar::topItem};
    listStickBar_ = make<ListStickBar>(this, quickItems, getAnalyPage());
    ctx->state->setAppStarted();
}

void HomeViewController::removeModules() {
    removeNoNetwork();
    if (!collectionContainer_) return;

    // At the top of the list the bar is back in its place.
    collectionContainer_->setDelegate(nullptr);
    collectionContainer_->setContentOffset({});
    followScrolling();

    cateGridScroller_->clearForRedraw();
    listStickBar_->clearSelf();
    recommendHeaderContainer_->removeFromSuperview();
    collectionContainer_->removeFromSuperview();
    collectionContainer_ = nullptr;
    bigHeaderContainer_ = recommendHeaderContainer_ = nullptr;
    bannerView_ = nullptr;
    cateGridScroller_ = nullptr;
    flashdealView_ = nullptr;
    preorderView_ = nullptr;
    lbRecomm_ = nullptr;
    listStickBar_ = nullptr;
}

void HomeViewController::drawBanners() {
    if (banners_.isEmpty()) return;
    const double width = bigHeaderContainer_->width();
    const float ratio = json_.floatValueForKey("banners_ratio");
    const bool hasRatio = ratio > 0 && ratio <= tallestBannerRatio;
    const QRectF frame(0, 0, width, hasRatio ? std::trunc(ratio * float(width)) : bannerHeightWithoutRatio);
    bannerView_ = bigHeaderContainer_->addSubview(make<BannerCarousel>(frame, homeCarousel, QStringList()));
    bannerView_->setPaused(!isShown());
    reloadBanners();
}

void HomeViewController::reloadBanners() {
    if (!bannerView_) return;
    if (banners_.isEmpty()) {
        std::exchange(bannerView_, nullptr)->removeFromSuperview();
        return resetAllHeightsReload();
    }
    QStringList pictures;
    for (const Banner& banner : banners_) pictures.append(banner.imgUrl);
    bannerView_->setImageUrls(pictures);
    // A tap means the banners in sight, whatever newer data have come since.
    bannerView_->onBannerTap = {this,
                                [this, shown = banners_](int index) { tapBanner(shown.value(index), index == 0); }};
}

void HomeViewController::tapBanner(const Banner& banner, bool isFirst) {
    KQAnalytics::logEvent(getAnalyPage(), "Top_Banner");
    const bool opensTestPage = isFirst && IContext::debugLevel() > 10;
    const QString action = opensTestPage ? ctx->envs->hostServer.get() + "/11annv/kqjump.html" : banner.action;
    if (action.startsWith(productBannerPrefix))
        return RouteHandler::openProdDetail(action.mid(productBannerPrefix.size()));
    if (action.startsWith("http") && !RouteHandler::canHandelURL(QUrl(action)))
        DeeplinkHandler::handleMobileSiteUrls(QUrl(action), false);
}

void HomeViewController::drawNewVersion() {
    const auto strip = addStrip("NewVersionStrip", "#eeeeee");
    const auto icon = strip->addSubview(make<View>(QRectF(7, 7, 36, 36)));
    icon->setContents(Image::named("Icon.png"));
    icon->setClips(true);
    icon->border(1, Decoration::hairlineColor, 4);

    const QString text = format(KQLanguage::get("NEW.VERSION"), u'V' + Html::escape(appStoreVersionStr_));
    addStripText(*strip, {57, 0, strip->width() - 70, stripHeight}, "14,#0000ff,center", 1.5,
                 format("<u>%@</u>", text));
    strip->rtlChilds();
    strip->onTap(this, [] { AppUtils::openAppInStore(); });
}

void HomeViewController::drawNewUserTenOff() {
    const auto strip = addStrip("NewUserStrip", "#f3f3f3");
    UIUtil::addLine(strip, 0);
    addStripText(*strip, {35, 0, strip->width() - 70, stripHeight}, "b13,#accent,center", 1.2,
                 KQLanguage::get("NEW.USER.APP.10OFF"));
    UIUtil::addArrow(strip);
    strip->rtlChilds();
    strip->onTap(this, &HomeViewController::tapLoginTen);
}

Ref<View> HomeViewController::addStrip(const QString& identifier, const Style& style) {
    const auto strip =
        bigHeaderContainer_->addSubview(make<View>(QRectF(0, 0, bigHeaderContainer_->width(), stripHeight)));
    strip->setIdentifier(identifier);
    strip->setCss(style);
    return strip;
}

void HomeViewController::tapLoginTen(Recognizer& tap) {
    push(makeScreen(ctx->user->isLogined ? "HotCouponsViewController" : "LoginViewController"));
    tap.view()->removeFromSuperview();
    resetAllHeightsReload();
}

void HomeViewController::drawGridCatalogs() {
    cateGridScroller_ = bigHeaderContainer_->addSubview(make<HomeCateGridScroller>(json_));
    cateGridScroller_->rtlToParent();
}

void HomeViewController::drawLeftMenue() {
    ctx->user->leftSidebar = json_.safeArray("left_sidebar");
    Notifications::post(Notify::drawLeftMenus);
}

void HomeViewController::drawMiddleBanner() {
    const Json promotion = json_["middle_banner"];
    if (!TextUtil::isDictionaryNoNULL(promotion)) return;
    const auto banner = bigHeaderContainer_->addSubview(make<HomeMiddleBannerView>(promotion));
    banner->middleBannerLoadSuccess = {this, [this](double) { animate(0.3, [this] { resetAllHeightsReload(); }); }};
}

void HomeViewController::drawFlashDealAndPreorder() {
    flashdealView_ = bigHeaderContainer_->addSubview(make<HomeFlashdealView>(superdeals_));
    flashdealView_->setIsUseNewList(json_["flashDeal"].intValueForKey("new_fd") == 1);
    preorderView_ = bigHeaderContainer_->addSubview(make<HomePreorderView>(preorders_));
}

void HomeViewController::updateFlashDealAndOrders() {
    if (!collectionContainer_) return;
    flashdealView_->updateProds(superdeals_, true);
    preorderView_->updateProds(preorders_, true);
    resetAllHeightsReload();
}

void HomeViewController::dynamicUpdateFlashdealPreorders() {
    httpGet(refreshPath, [this](const Json& reply) {
        const Json result = reply.result();
        const Json deals = result["flashDeal"]["superdeals"];
        const bool hasDeals = TextUtil::isArrayNoNULL(deals);
        if (hasDeals) superdeals_ = deals;
        if (!TextUtil::isArrayNoNULL(result["preorder"])) return;
        preorders_ = result["preorder"];
        if (hasDeals || !result.has("flashDeal")) updateFlashDealAndOrders();
    });
}

void HomeViewController::drawRecAndNewArrival() {
    const double width = bigHeaderContainer_->width();
    recommendHeaderContainer_ = bigHeaderContainer_->addSubview(make<View>(QRectF(0, 0, width, 50)));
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
    lbRecomm_->onTap(this, &HomeViewController::tapTabRecommend);
    fitRecommendTitle();

    const auto switcher = recommendHeaderContainer_->addSubview(
        make<ListModeSwitcher>(QRectF(width - 40, 10, 40, 40), getAnalyPage(), initListStyle));
    switcher->onChange = {this, &HomeViewController::onListChange};
    switcher->rtlToParent();
}

void HomeViewController::fitRecommendTitle() {
    lbRecomm_->setLangableText("LABEL.HOME.RECOMMEND");
    lbRecomm_->setX(10);
    lbRecomm_->autoMaxWidth(200);
    lbRecomm_->rtlToParent();
}

// After a module has come, gone or changed its height. The list stays where the customer has scrolled it.
void HomeViewController::resetAllHeightsReload() {
    if (!collectionContainer_) return;
    bigHeaderContainer_->reorderSubviews();
    collectionContainer_->invalidateLayout();
}

void HomeViewController::drawFloatEvent() {
    httpGet(floatEventPath, [this](const Json& reply) {
        if (reply.isOK()) FloatEventHandler::processStartupEvent(reply["float_event"], this);
    });
}
