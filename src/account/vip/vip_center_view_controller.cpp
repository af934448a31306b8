/*
 * Builds the member page from three blocks in a flow: the level with its bar, a grid of benefits,
 * and two rows that lead on. The page is drawn at once from what ctx->user holds, while the
 * account summary is asked for. Its answer updates the user, and all blocks are then cleared and
 * drawn again, so the draw methods keep no views and read the user afresh.
 */
#include "account/vip/vip_center_view_controller.h"

#include "account/vip/full_width_jump_menu_view.h"
#include "account/vip/half_size_square_menu_view.h"
#include "account/vip/kq_credit_history_view_controller.h"
#include "account/vip/vip_scores_bar_view.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/net/assumed.h"
#include "routing/web/web_pages.h"
#include "routing/web/web_view_controller.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/screens/screen_registry.h"
#include "toolkit/text/label.h"
#include "user/kq_user.h"

SCREEN(VipCenterViewController);

namespace {

// The order here is the order in the grid, two to a line. titleKey is looked up at each drawing,
// pathName only when the square is tapped.
constexpr struct {
    const char* icon;
    const char* titleKey;
    const char* pathName;
} benefits[] = {
    {"ic_vip_prices", "VIP.PRICE", "vipPricesPage"},
    {"ic_vip_gifts", "VIP.GIFTS", "vipGiftsPage"},
    {"ic_vip_points", "VIP.MORE.POINTS", "vipPointsPage"},
    {"ic_vip_service", "VIP.SERVICE", "vipServicePage"},
};

}  // namespace

void VipCenterViewController::viewDidLoad() {
    KelbFlowsViewController::viewDidLoad();
    setNaviTitle(KQLanguage::get("VIP.CENTER"));
    drawIt();
    // The level's texts may still be in a former language.
    httpGet(Assumed::path("accountSummary"), [this](const Json& reply) {
        // The customer may have logged out while the request ran; a late summary must not be
        // written into the user then.
        if (reply.isOK() && ctx->user->isLogined) takeSummary(reply.result());
    });
}

void VipCenterViewController::viewDidAppear(bool animated) {
    KelbFlowsViewController::viewDidAppear(animated);
    renewal_.replaceIfOutdated(*this, [] { return make<VipCenterViewController>(); });
}

void VipCenterViewController::takeSummary(const Json& summary) {
    ctx->user->fetchVipProperties(summary);
    // drawIt only adds blocks. Without this the page would show each of them twice.
    clearAllFlowViews();
    drawIt();
}

void VipCenterViewController::drawIt() {
    drawLevel();
    drawBenefits();
    drawRows();
    // Comes after the three blocks, since the content height depends on them.
    fitFlowsContentHeight();
}

void VipCenterViewController::drawLevel() {
    const KQUser& user = *ctx->user;
    const Ref<View> block = addFlowContainer();
    block->setCss("#ink");
    const double width = block->width() - 60;
    block->addLabel({30, 24, width, 30}, "b24,#fd9909", user.levelName);
    block->addSubview(
        make<VipScoresBarView>(user.nextLevelKqCredits, user.currentKqCredits, QRectF(30, 66, width, 16)));
    // The height starts at 0 and is fitted to the text, so the block's own height can only be
    // taken from the label's bottom afterwards.
    const auto goal = block->addLabel({30, 94, width, 0}, "13,white,line0,fit", user.toBeMember);
    block->rtlChilds();
    block->setHeight(goal->bottom() + 24);
}

void VipCenterViewController::drawBenefits() {
    const Ref<View> block = addFlowContainer();
    int index = 0;
    for (const auto& benefit : benefits) {
        const QString title = KQLanguage::get(benefit.titleKey);
        // title and name are captured by value, because the tap comes long after this loop has
        // ended.
        const auto square = block->addSubview(make<HalfSizeSquareMenuView>(
            benefit.icon, title, Action(this, [this, title, name = benefit.pathName] { openPage(name, title); })));
        square->setOrigin({index % 2 * square->width(), index / 2 * square->height()});
        ++index;
    }
    block->resizeHightToFitSubviews();
    block->rtlChilds();
}

void VipCenterViewController::drawRows() {
    const Ref<View> block = addFlowContainer();
    block->addGrayBandNoTopLine(0);
    block->addSubview(make<FullWidthJumpMenuView>(
        KQLanguage::get("VIP.CREDITS"), Action(this, [this] { push(make<KQCreditHistoryViewController>()); }), false));
    const QString rules = KQLanguage::get("VIP.RULES");
    block->addSubview(
        make<FullWidthJumpMenuView>(rules, Action(this, [this, rules] { openPage("vipRulesPage", rules); }), true));
    block->reorderSubviews();
}

void VipCenterViewController::openPage(const QString& pathName, const QString& title) {
    // A relative path is joined to the mobile site's address; a full address would replace it.
    const QUrl address = QUrl(WebPages::mobileSite()).resolved(QUrl(Assumed::path(pathName)));
    const auto page = make<WebViewController>(Link::ofShop(address.toString()), title);
    page->setIsNoCheckBack(true);
    push(page);
}

void VipCenterViewController::push(const Ref<ViewController>& screen) {
    if (const auto stack = navigationController()) stack->push(screen);
}
