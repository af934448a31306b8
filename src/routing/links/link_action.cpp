/*
 * Builds the actions that route tables consist of and holds the steps they share. An action wraps
 * its work in a function that gets the link when it runs and reports an outcome. Web pages pass
 * through one check in openWebPage(), ids through safeId(), and screens are pushed onto the root
 * controller of the context.
 */
#include "routing/links/link_action.h"

#include "app/core/app_envs.h"
#include "app/core/app_session.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/util/text_util.h"
#include "orders/order_detail_view_controller.h"
#include "routing/kq_zbar_reader_view_controller.h"
#include "routing/links/shop_pages.h"
#include "routing/route_handler.h"
#include "routing/web/landscape_web_view_controller.h"
#include "routing/web/web_view_controller.h"
#include "search/search_handler.h"
#include "toolkit/media/photo_browser.h"
#include "toolkit/media/video_player.h"
#include "toolkit/overlays/form_sheet.h"
#include "toolkit/overlays/popup.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/screens/screen_registry.h"
#include "toolkit/window/window.h"
#include "ui/drawer/drawer_controller.h"
#include "user/kq_user.h"

namespace {

// A presented screen of another kind stays open in uncoverStack(), so add just those that lose
// nothing by closing.
bool onlyShows(const Ref<ViewController>& screen) {
    return screen.as<PhotoBrowser>() || screen.as<VideoPlayer>() || screen.as<LandscapeWebViewController>() ||
           screen.as<KQZBarReaderViewController>();
}

}  // namespace

// The screen is made when the link runs, not with the action, since a table may build many actions
// to use one.
LinkAction LinkAction::screen(const QString& className, const QString& mailEvent) {
    return always([=](const Link&) { LinkSteps::push(makeScreen(className), mailEvent); });
}

LinkAction LinkAction::behindLogin(const QString& className) {
    // Marked for customers, so a start waits for the automatic login before loginThenGo() has to
    // decide.
    return always([=](const Link&) { RouteHandler::loginThenGo(className); }).forCustomers();
}

LinkAction LinkAction::always(const std::function<void(const Link&)>& work) {
    // Reports Handled whatever the work did, even if it opened nothing.
    return {[work](const Link& link) { return work(link), Outcome::Handled; }};
}

void LinkSteps::push(const Ref<ViewController>& screen, const QString& mailEvent) {
    IContext::getCtx()->rootNavController->push(screen);
    if (!mailEvent.isEmpty()) RouteHandler::LogEventEmailOpenAPP(mailEvent);
}

void LinkSteps::openWebPage(const Link& link, const QString& title) {
    // From here on the address has its scheme, and the one that is checked is the one that is
    // opened. It stays the shop's word if it was; for an app link or a local file it is empty.
    const Link page = link.leadingTo(link.webAddress());
    if (page.text().isEmpty()) return;
    ShopPages::mayOpen(page) ? push(make<WebViewController>(page, title)) : ShopPages::tellRefused();
}

void LinkSteps::openWhatsHot() {
    openWebPage(Link::ofShop(AppEnvs::hostServerFor(0) + "/index.php?com=index&t=whatshot"),
                KQLanguage::get("WHAT.HOT"));
}

void LinkSteps::openOrder(const QString& orderId) {
    // An id that has been through safeId() before comes out unchanged, so callers may pass either
    // form.
    RouteHandler::loginThenGoToVC(make<OrderDetailViewController>(safeId(orderId)));
}

void LinkSteps::takeVipLevel(const Link& link) {
    if (link.isShopsWord()) IContext::getCtx()->user->updateVIPData(link.text());
}

void LinkSteps::keepCampaign(const QString& productId, const Json& query) {
    // A link without parameters leaves the campaign noted earlier for this product in place.
    if (query.count() > 0) IContext::getCtx()->session->utmWithURLs.set(productId, query);
}

QString LinkSteps::safeId(const QString& id) {
    // Decoding first keeps an encoded id from being encoded twice: "a%20b" stays as it is, while
    // "1&x=2" becomes "1%26x%3D2". Commas stay, for lists of ids.
    return QUrl::toPercentEncoding(TextUtil::urlDecode(id), ",");
}

void LinkSteps::uncoverStack() {
    const IContext* ctx = IContext::getCtx();
    const Ref<ViewController> presented = ctx->rootNavController->presented();
    if (presented && onlyShows(presented->frontScreen())) presented->frontScreen()->dismiss(false);
    ctx->searchHandler->hide();
    RouteHandler::shrinkFloatingViews();
    const Ref<DrawerController> drawer = ctx->rootNavController->drawerController();
    if (drawer && drawer->openSide() != DrawerSide::None) drawer->closeDrawerAnimated(false);
    for (const Ref<Window>& window : Window::stack()) {
        // Sheets are asked first whether a tap beside them would close them; a popup is simply
        // told of such a tap and acts on it itself.
        if (const auto sheet = window->root().as<FormSheet>(); sheet && sheet->closesOnBackgroundTap())
            sheet->close(false);
        for (const Ref<View>& view : window->subviews())
            if (const auto popup = view.as<Popup>()) popup->didTapOutside();
    }
}
