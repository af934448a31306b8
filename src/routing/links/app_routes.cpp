/*
 * Matches the route of an app link against a table of words and runs the action of the row it
 * finds. An address wrapped in the app's scheme is taken out first and opened as a web page,
 * before statistics and table. The actions read ids and encoded addresses from the route, then
 * push a screen, go back to one already on the stack, or leave the login to RouteHandler. Links
 * made from another link go through leadingTo(), so that the shop's word is neither lost nor
 * gained on the way.
 */
#include "routing/links/app_routes.h"

#include "account/hub/my_account_view_controller.h"
#include "account/service/help_center_view_controller.h"
#include "analytics/statbox_tracker.h"
#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "app/util/text_util.h"
#include "catalog/list/category_prods_view_controller.h"
#include "catalog/tree/cate_handler.h"
#include "catalog/tree/smart_cate_handler.h"
#include "platform/core/notifications.h"
#include "platform/store/resources.h"
#include "platform/store/settings.h"
#include "product/page/prod_detail_new_view_controller.h"
#include "promotions/deals/new_flash_deal_view_controller.h"
#include "promotions/lists/bestselling_view_controller.h"
#include "promotions/lists/promo_prods_view_controller.h"
#include "routing/links/link_action.h"
#include "routing/route_handler.h"
#include "routing/share/share_handler.h"
#include "routing/web/web_view_controller.h"
#include "search/brands/brand_prods_view_controller.h"
#include "search/search_handler.h"
#include "ui/base/alert_utils.h"
#include "ui/base/kelb_view_controller.h"
#include "ui/base/kq_navigation_controller.h"
#include "user/kq_user.h"
#include "user/login/login_view_controller.h"
#include "user/social/facebook_handler.h"

namespace {

// Used when the link names no category. A link may give such a list itself, as in "best-278,903",
// since safeId() leaves commas alone.
constexpr auto bestsellingCategories = "278,903,1123,277,2547";

// The result is used unchecked below, so the root controller must be a KQNavigationController by
// the time a route opens.
Ref<KQNavigationController> stack() {
    return IContext::getCtx()->rootNavController.as<KQNavigationController>();
}

// Without what the app that passes a link on has added for itself.
Json queryOf(const Link& link) {
    Json query = link.query();
    query.remove("al_applink_data");
    return query;
}

// The second part of the route, or an empty string if there is none: value() does not fail on a
// short list as an index would.
QString idOf(const Link& link) {
    return LinkSteps::safeId(link.parts().value(1));
}

// For rows that make no sense without an id. If it is missing nothing opens, yet the link still
// counts as handled.
LinkAction withId(const std::function<void(const QString& id, const Link&)>& open) {
    return LinkAction::always([open](const Link& link) {
        if (const QString id = idOf(link); !id.isEmpty()) open(id, link);
    });
}

// "kelbrin://https/host/path" stands for "https://host/path".
QString wrappedPage(const Link& link) {
    static const QRegularExpression wrapped("^/?(https?):?[-/]+([^-/].*)", QRegularExpression::CaseInsensitiveOption);
    const auto match = wrapped.match(link.text().mid(Link::appScheme.size()).section("!END!", 0, 0));
    return match.hasMatch() ? match.captured(1) + "://" + match.captured(2) : QString();
}

void newsletter(const Link& link) {
    if (link.parts().size() < 2) return LinkSteps::openWhatsHot();
    // The part passes through toInt(), so nothing but a number gets into the path: "edm-123" leads
    // to app123.html.
    const QString page = QString("/deals/edm/app/app%1.html").arg(Json(link.parts()[1]).toInt());
    const Link issue = link.leadingTo("http://" + Settings::text("hosts.deals") + page);
    LinkSteps::openWebPage(issue, KQLanguage::get("WHAT.HOT"));
}

// The address after "url-" has to be encoded as one piece, because route() keeps just what follows
// the last slash. "url-https%3A%2F%2Fhost%2Fa-b" arrives whole; cutting by position instead of by
// parts() also keeps its dash.
void encodedPage(const Link& link) {
    LinkSteps::openWebPage(link.leadingTo(TextUtil::urlDecode(link.route().mid(4))));
}

// The name follows "file-" and comes without its ending. One with a dot, or without a matching
// html resource in the app, opens nothing.
void ownPage(const Link& link) {
    const QString name = TextUtil::urlDecode(link.route().mid(5));
    if (!name.contains(u'.') && Resources::exists(name, "html"))
        LinkSteps::push(WebViewController::withLocalHtml(name));
}

void campaignPage(const Link& link) {
    QString page = TextUtil::urlDecode(link.route().mid(5)).section("/utm_campaign", 0, 0);
    LinkSteps::openWebPage(link.leadingTo(page.replace("http//", "http://").replace("https//", "https://")));
}

void flashDeals(const Link& link) {
    LinkSteps::push(make<NewFlashDealViewController>(queryOf(link)));
}

// Serves both "best" and "trend"; the flag is captured when the table is built, the id is read
// when the link runs.
LinkAction bestselling(bool isTrend) {
    return LinkAction::always([isTrend](const Link& link) {
        const QString id = idOf(link);
        LinkSteps::push(make<BestsellingViewController>(id.isEmpty() ? QString(bestsellingCategories) : id, isTrend));
    });
}

LinkAction collection(bool isFashion) {
    return withId([isFashion](const QString& id, const Link&) {
        LinkSteps::push(make<PromoProdsViewController>(id, isFashion));
    });
}

void brand(const QString& id, const Link&) {
    LinkSteps::push(make<BrandProdsViewController>(id));
}

void pushList(const Ref<CategoryProdsViewController>& list, const Link& link) {
    // The list gets the parts with the word and the id still in front, and before it is pushed.
    // "cate-12" has two parts and leaves order and filter untouched.
    if (link.parts().size() > 2) list->setDeepLinkOrderAndFilterJsons(link.parts());
    LinkSteps::push(list);
}

void category(const QString& id, const Link& link) {
    // An id that CateHandler does not find opens nothing.
    if (const Ref<CateNode> node = CateHandler::getCate(id)) pushList(make<CategoryProdsViewController>(node), link);
}

void smartCategory(const QString& id, const Link& link) {
    // Smart categories are looked up under the id with a dash in front, so "scate-12" asks for
    // "-12".
    if (const Ref<XSmartCate> smart = SmartCateHandler::getSmartCateByTopCateId(u'-' + id))
        pushList(make<CategoryProdsViewController>(smart), link);
}

void search(const QString&, const Link& link) {
    // withId() has made sure that this part exists. It is handed on still encoded, as
    // "red%20shoes", and ends at the first dash: what follows one is taken as order and filter.
    const QString encodedWords = link.parts()[1];
    pushList(make<CategoryProdsViewController>(encodedWords, CategoryProdsViewController::ListMode::Search), link);
}

void product(const QString& id, const Link& link) {
    // Kept before the page is looked for, so that a page already open gets the new campaign as
    // well as a fresh one.
    LinkSteps::keepCampaign(id, queryOf(link));
    // Goes back to a page of the same product instead of stacking a second one, unless a form lies
    // above it.
    for (const Ref<ViewController>& screen : stack()->screens()) {
        const auto page = screen.as<ProdDetailNewViewController>();
        // She has not asked to leave what she is writing above it: then another page opens.
        if (page && page->getProdId() == id && !stack()->formAbove(page)) return stack()->popTo(page);
    }
    RouteHandler::openProdDetail(id);
}

void order(const QString& id, const Link&) {
    LinkSteps::openOrder(id);
}

// The order of the tests decides: "myaccount" wins even beside "signup", and "auto" counts just
// together with "signup". So "login-signup-auto" reaches the last line, while "login-auto" gets
// the screen of the second.
Ref<LoginViewController> loginScreenFor(const QString& route) {
    if (route.contains(u"myaccount")) return make<LoginViewController>();
    if (!route.contains(u"signup")) return LoginViewController::withAutoBack();
    if (!route.contains(u"auto")) return LoginViewController::withDefaultSignup();
    return LoginViewController::withNavToVCDefaultSingUp(make<MyAccountViewController>());
}

// Does nothing for a customer who is logged in. The row is marked forCustomers(), so at a start
// the automatic login has its turn before this is asked.
void login(const Link& link) {
    if (!IContext::getCtx()->user->isLogined) LinkSteps::push(loginScreenFor(link.route()));
}

// Any page could hold such a link.
void logout(const Link&) {
    if (IContext::getCtx()->user->isLogined)
        AlertUtils::confirm(KQLanguage::getQuestion("ACCOUNT.LOGOUT"),
                            [] { Notifications::post(Notify::forceLogout); });
}

void signup(const Link&) {
    LinkSteps::push(LoginViewController::withAutoBackDefaultSignup());
}

void helpCenter(const Link&) {
    // With the help centre directly below, the link goes back to it rather than opening another.
    const Ref<ViewController> below = stack()->backViewController();
    if (below && below->className() == u"HelpCenterViewController") return stack()->popTo(below);
    LinkSteps::push(make<HelpCenterViewController>());
}

void vip(const Link& link) {
    // The level is taken before isVipUser is read, and the target is chosen here, before
    // loginThenGo() runs.
    if (link.text().contains(u"level")) LinkSteps::takeVipLevel(link);
    RouteHandler::loginThenGo(IContext::getCtx()->user->isVipUser ? "VipCenterViewController"
                                                                  : "MyAccountViewController");
}

void shareAsConfigured(const Link& link) {
    // Takes everything after the first dash, so "fb-a-b" names the configuration "a-b".
    const Ref<ShareHandler> handler = ShareHandler::withFBServerConfig(link.route().section(u'-', 1));
    // The context holds the handler on after this function's own reference ends.
    IContext::getCtx()->shareHandler = handler;
    handler->shareToFacebook(nullptr);
}

void share(const Link& link) {
    FacebookHandler::webShareFacebook(queryOf(link));
}

// The first word with which the route begins wins. Case is ignored, since browsers do not keep it.
std::optional<LinkAction> actionFor(const QString& route) {
    using Do = LinkAction;
    // Words match as beginnings: "category-12" takes the "cate" row, and its id is still the part
    // after the dash. A new word that begins with an existing one must stand above it, or the
    // shorter one catches its links. The rows are built anew at each call, so they should do no
    // work before they run.
    const std::pair<const char*, LinkAction> rows[] = {
        {"deal", Do::always(flashDeals)},
        {"edm", Do::always(newsletter)},
        {"whatshot", Do::always(newsletter)},
        {"url", Do::always(encodedPage)},
        {"file", Do::always(ownPage)},
        {"page", Do::always(campaignPage)},
        {"forum", Do::screen("CommunityViewController")},
        {"best", bestselling(false)},
        {"trend", bestselling(true)},
        {"collection", collection(false)},
        {"fashion", collection(true)},
        {"brand", withId(brand)},
        {"cate", withId(category)},
        {"scate", withId(smartCategory)},
        {"prod", withId(product)},
        {"order", withId(order).forCustomers()},
        {"search", withId(search)},
        {"login", Do::always(login).forCustomers()},
        {"logout", Do::always(logout).forCustomers()},
        {"signup", Do::always(signup)},
        {"confirm-order", Do::behindLogin("ConfirmOrderViewController")},
        {"usercenter", Do::behindLogin("MyAccountViewController")},
        {"banners", Do::screen("PromoWallViewController")},
        {"shopcart", Do::always([](const Link&) { RouteHandler::goShopcart(); })},
        {"wishlist", Do::screen("MyWishlistViewController").forCustomers()},
        {"myorder", Do::behindLogin("MyOrdersViewController")},
        {"fireSearch", Do::always([](const Link&) { IContext::getCtx()->searchHandler->show(); })},
        {"history", Do::screen("HistoryViewController")},
        {"contactus", Do::screen("ContactUsViewController")},
        {"point-coupons", Do::behindLogin("PointsExchangeViewController")},
        {"helpcenter", Do::always(helpCenter)},
        {"pointshistory", Do::behindLogin("PointsHistoryViewController")},
        {"hotcoupons", Do::screen("HotCouponsViewController")},
        {"rudiro", Do::screen("RudiroViewController")},
        {"home", Do::always([](const Link&) { stack()->popToRoot(); })},
        {"index", Do::always([](const Link&) { stack()->popToRoot(); })},
        {"scan", Do::always([](const Link&) { Notifications::post(Notify::scanBarCode); })},
        {"preorder", Do::screen("PreorderViewController")},
        {"fb-", Do::always(shareAsConfigured)},
        {"back", Do::always([](const Link&) { stack()->popTo(stack()->backViewController()); })},
        {"mycoupons", Do::behindLogin("MyCouponViewController")},
        {"editprofile", Do::behindLogin("EditProfileViewController")},
        {"vip", Do::always(vip).forCustomers()},
        {"kqcredits", Do::behindLogin("KQCreditHistoryViewController")},
        {"share", Do::always(share)},
    };
    for (const auto& [word, action] : rows)
        if (route.startsWith(QLatin1String(word), Qt::CaseInsensitive)) return action;
    // An unknown route gives no action, which open() passes over and needsCustomer() answers with
    // no.
    return {};
}

}  // namespace

void AppRoutes::open(const Link& link) {
    if (const QString page = wrappedPage(link); !page.isEmpty()) return LinkSteps::openWebPage(link.leadingTo(page));
    // Reported whether or not a row matches below, and without secret codes, which reportable()
    // takes out first.
    if (link.query().count() > 0)
        StatboxTracker::sharedIntance()->trackCall("Attribution", queryOf(link.reportable()), "Deeplink");
    if (const auto action = actionFor(link.route())) action->run(link);
}

// Looks the row up without running it, so asking has no effect on the screens.
bool AppRoutes::needsCustomer(const Link& link) {
    const auto action = actionFor(link.route());
    return action && action->needsCustomer;
}
