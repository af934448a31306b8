/*
 * Turns an address of the shop's sites into a screen by walking a table of rows, each with a test
 * on the link, an action and, for some, a mark to jump to. WebRoutes::open runs the action of the
 * first row that matches; if that action hands over, the walk goes on at the next row or at the
 * marked one. namesScreen and needsCustomer ask the tests of the same table but run no action, so
 * they may say yes to a link that open hands over in the end. The table is built anew for each
 * call, because the page that asks is bound into some of its rows.
 */
#include "routing/links/web_routes.h"

#include "account/service/unsubscribe_view_controller.h"
#include "analytics/kq_analytics.h"
#include "analytics/recommend_tracker.h"
#include "app/core/i_context.h"
#include "app/core/notify.h"
#include "app/util/kelb_string.h"
#include "app/util/text_util.h"
#include "catalog/list/category_prods_view_controller.h"
#include "catalog/tree/cate_handler.h"
#include "catalog/tree/x_smart_cate.h"
#include "community/media_topic_view_controller.h"
#include "home/menu/menu_key.h"
#include "platform/core/notifications.h"
#include "product/product_handler.h"
#include "promotions/lists/promo_prods_view_controller.h"
#include "routing/links/newsletter_link.h"
#include "routing/route_handler.h"
#include "search/brands/brand_products_view_controller.h"
#include "search/brands/new_brand_prod_scroll_view.h"
#include "toolkit/web/web_view.h"
#include "user/credentials/edit_mail_view_controller.h"
#include "user/credentials/reset_password_view_controller.h"
#include "user/kq_user.h"
#include "user/login/login_view_controller.h"

namespace {

using enum LinkAction::Outcome;
using Outcome = LinkAction::Outcome;
using ListMode = CategoryProdsViewController::ListMode;
using Test = std::function<bool(const Link&)>;

// Warehouse numbers as the category list and the product page take them. 0 stands for no
// particular one: openCategory then leaves the list's warehouse alone.
constexpr int europe = 1;
constexpr int america = 2;

// Looks at the whole address, query included, so a fragment may match where the id is later not
// found in the path. The fragments are captured by value, since the test outlives the call that
// makes it.
Test has(const QStringList& fragments, Qt::CaseSensitivity sensitivity = Qt::CaseSensitive) {
    return [=](const Link& link) {
        return std::ranges::any_of(fragments,
                                   [&](const QString& one) { return link.text().contains(one, sensitivity); });
    };
}

Test hasAnyCase(const QStringList& fragments) {
    return has(fragments, Qt::CaseInsensitive);
}

// With no path given, startsWith gets an empty string and is true for each path, so on("usSite")
// takes the whole host.
Test on(const QString& hostSetting, const QString& pathBeginning = {}) {
    return [=](const Link& link) {
        return link.isOn(hostSetting) && link.path().startsWith(pathBeginning, Qt::CaseInsensitive);
    };
}

// Also tries the decoded address, because the parameter may arrive escaped, as in
// "t%3DupdateEmail".
bool changesMail(const Link& link) {
    return link.text().contains(u"t=updateEmail") || TextUtil::urlDecode(link.text()).contains(u"t=updateEmail");
}

bool isAffiliateLanding(const Link& link) {
    return link.isOn("web") && link.text().contains(u"?admitad_uid", Qt::CaseInsensitive);
}

// Empty unless it is 1 or more.
QString integerAfter(const QString& fragment, const QString& text,
                     Qt::CaseSensitivity sensitivity = Qt::CaseSensitive) {
    // Reads the number behind the first occurrence of the fragment: "-p-" in "/dress-p-1001.html"
    // gives "1001". A missing fragment counts as 0 and so gives an empty string, which callers
    // take as "no id".
    const qsizetype place = text.indexOf(fragment, 0, sensitivity);
    const qint64 number = place < 0 ? 0 : Json(text.mid(place + fragment.size())).toInt();
    return number < 1 ? QString() : QString::number(number);
}

QString either(const QString& first, const QString& second) {
    return first.isEmpty() ? second : first;
}

// Empty parts are skipped, so a slash at the end does no harm: "/a/nike-b-12/" gives "nike-b-12".
QString lastComponent(const Link& link) {
    return link.path().section(u'/', -1, -1, QString::SectionSkipEmpty);
}

// "UK" and "1001" of "…-wp-uk-1001.html".
std::pair<QString, QString> codeAndId(const QString& fragment, const QString& path) {
    const QString rest = path.section(fragment, 1);
    return {rest.section(u'-', 0, 0).toUpper(), integerAfter("-", rest)};
}

// An empty id, or one that the category tree does not know, hands the link over before anything is
// pushed, so that later rows still get their chance.
Outcome openCategory(const QString& id, int warehouse = 0) {
    const Ref<CateNode> node = id.isEmpty() ? nullptr : CateHandler::getCate(id);
    if (!node) return HandedOver;
    const auto list = make<CategoryProdsViewController>(node);
    if (warehouse) list->updateWarehouse(warehouse);
    LinkSteps::push(list, "Email_Product_List");
    return Handled;
}

Outcome categoryOfParameter(const Link& link) {
    return openCategory(integerAfter("cate_id=", link.text(), Qt::CaseInsensitive));
}

Outcome categoryOfWarehouse(const Link& link) {
    // For "/dresses-c-usa-1001.html" the rest is "usa-1001.html", which gives the code "USA", the
    // id "1001" and warehouse 2. If the path yields no id, the one that getURLCateID finds is
    // used; a code other than UK or USA gives 0.
    const auto [code, id] = codeAndId("-c-", link.path());
    return openCategory(either(id, TextUtil::getURLCateID(link.text())), code == u"UK"    ? europe
                                                                         : code == u"USA" ? america
                                                                                          : 0);
}

Outcome categoryOfEurope(const Link& link) {
    return openCategory(KelbString::clippingCharacter(link.text(), "-c-eu-"), europe);
}

Outcome category(const Link& link) {
    return openCategory(either(integerAfter("-c-", link.path()), TextUtil::getURLCateID(link.text())));
}

// Takes no id from the link: the category comes from the customer's ranking, best first. With an
// empty ranking it refuses rather than hands over, which ends the walk in WebRoutes::open instead
// of trying the rows below.
LinkAction favouriteCategoryIn(int warehouse) {
    return {[warehouse](const Link&) {
        const QList<Ref<XSmartCate>> ranked = RecommendTracker::sharedInstance()->getHomeSmartCateOrderByRanks();
        if (ranked.isEmpty()) return Refused;
        const auto list = make<CategoryProdsViewController>(ranked.first());
        list->updateWarehouse(warehouse);
        LinkSteps::push(list, "Email_Product_List");
        return Handled;
    }};
}

LinkAction searchAfter(const QString& fragment) {
    return {[fragment](const Link& link) {
        static const QRegularExpression end("[/?#]");
        // Cuts at the next slash, question mark or hash, then at the first dot.
        // "/buy/red-dress.html?x=1" gives the page "red-dress.html" and the keyword "red dress".
        // An address with nothing behind the fragment is handed over, so no empty search opens.
        const QString page = link.text().section(fragment, 1).section(end, 0, 0);
        if (page.isEmpty()) return HandedOver;
        const QString keyword = page.section(u'.', 0, 0).replace(u'-', u' ');
        LinkSteps::push(make<CategoryProdsViewController>(keyword, ListMode::Search), "Email_Product_List_Search");
        return Handled;
    }};
}

void newArrivals(const Link&) {
    LinkSteps::push(make<CategoryProdsViewController>(QString(), ListMode::NewArrivals), "Email_Newarrival");
}

void topSellers(const Link& link) {
    const QString id = KelbString::clippingCharacter(link.text(), "top-sellers-");
    LinkSteps::push(make<CategoryProdsViewController>(id, ListMode::TopSellers), "Email_Product_List");
}

void allCategories(const Link&) {
    Notifications::post(Notify::centerNavTo, MenuKeyOrWishGroup(MenuKey::categories));
}

Outcome scannedProduct(const Link& link) {
    // Cuts by length, not by text, because the row's test ignores case. "/app/id1001/x" leaves
    // "1001/x", and the section before the slash is "1001". What safeId turns into an empty string
    // is handed over.
    const QString id = LinkSteps::safeId(link.path().mid(QLatin1String("/app/id").size()).section(u'/', 0, 0));
    if (id.isEmpty()) return HandedOver;
    KQAnalytics::logEvent("Scan Qrcode Product");
    const bool isTest = IContext::debugLevel() > 0;
    // With a debug level above 0 a test campaign is hung on the address, so that keepCampaign gets
    // a query even from a plain code.
    const Link scanned(link.text() + (isTest ? "?utm_campaign=scantest&utm_source=sem&utmid=123" : ""));
    LinkSteps::keepCampaign(id, scanned.query());
    RouteHandler::openProdDetail(id);
    return Handled;
}

Outcome reviews(const Link& link) {
    const QString id = ProductHandler::scanProdReviewsProdIdFromUrl(link.text());
    if (id.isEmpty()) return HandedOver;
    LinkSteps::keepCampaign(id, link.query());
    RouteHandler::openProdReviews(id);
    return Handled;
}

Outcome newProduct(const Link& link) {
    const QString id = ProductHandler::scanProdNewIdFromUrl(link.text());
    if (id.isEmpty()) return HandedOver;
    LinkSteps::keepCampaign(id, link.query());
    RouteHandler::openProdDetail(id);
    return Handled;
}

// The id in the path goes before the one that getURLProductID finds. The page decides how the
// product opens: with one, inside it and along with the full address; without one, as from
// anywhere else in the app.
LinkAction product(const Ref<WebView>& webView) {
    return {[webView](const Link& link) {
        const QString id = either(integerAfter("-p-", link.path()), TextUtil::getURLProductID(link.text()));
        if (id.isEmpty()) return HandedOver;
        LinkSteps::keepCampaign(id, link.query());
        webView ? RouteHandler::openProdDetailInsideWebView(id, link.text(), webView)
                : RouteHandler::openProdDetail(id);
        return Handled;
    }};
}

// "/dress-wp-uk-1001.html" opens product 1001 with warehouse 1. EU counts as Europe here too,
// whereas categories have a row of their own for it. There is no second way to find the id: if the
// path has none, the link is handed over.
Outcome productOfWarehouse(const Link& link) {
    const auto [code, id] = codeAndId("-wp-", link.path());
    if (id.isEmpty()) return HandedOver;
    LinkSteps::keepCampaign(id, link.query());
    RouteHandler::openProdDetail(id, code == u"UK" || code == u"EU" ? europe : code == u"USA" ? america : 0);
    return Handled;
}

LinkAction collectionAfter(const QString& fragment, bool isFashion) {
    return {[=](const Link& link) {
        // The fallback takes a number from the end of the web address, for collections whose id
        // does not stand right behind the fragment.
        const QString id = either(integerAfter(fragment, link.path()), TextUtil::scanLastSplitInt(link.webAddress()));
        if (id.isEmpty()) return HandedOver;
        LinkSteps::push(make<PromoProdsViewController>(id, isFashion), isFashion ? "" : "Email_Collection");
        return Handled;
    }};
}

Outcome forumTopic(const Link& link) {
    const QString id = integerAfter("forum-topic-", link.path(), Qt::CaseInsensitive);
    if (id.isEmpty()) return HandedOver;
    LinkSteps::push(MediaTopicViewController::withTopicId(id, false));
    return Handled;
}

// Reads only the last part of the path, while the row's test looks at the whole address. A "-b-"
// that stands in the query therefore matches the row, finds no id and is handed over to the
// account rows.
Outcome brand(const Link& link) {
    const QString id = integerAfter("-b-", lastComponent(link));
    if (id.isEmpty()) return HandedOver;
    LinkSteps::push(make<NewBrandProdScrollView>(id, QString()));
    return Handled;
}

Outcome brandProducts(const Link& link) {
    const QString id = integerAfter("-products-", lastComponent(link));
    if (id.isEmpty()) return HandedOver;
    // The filter is looked for in the address as it stands and then in its decoded form, where an
    // escaped "filter%3Dnewarrival" becomes readable. Any value but "newarrival", or none, gives
    // "0".
    const QString filter = either(link.parameter("filter"), Link(TextUtil::urlDecode(link.text())).parameter("filter"));
    LinkSteps::push(make<BrandProductsViewController>(id, QString(KelbString::isEq(filter, "newarrival") ? "2" : "0")));
    return Handled;
}

void cart(const Link&) {
    RouteHandler::LogEventEmailOpenAPP("Email_Shopping_Cart");
    RouteHandler::goShopcart();
}

void login(const Link& link) {
    // The word may stand anywhere in the address, in any case, and turns the login screen to
    // signing up.
    if (link.text().contains(u"register", Qt::CaseInsensitive))
        return LinkSteps::push(LoginViewController::withAutoBackDefaultSignup(), "Email_Register");
    LinkSteps::push(make<LoginViewController>(), "Email_Login");
}

// Without an order id the list of orders opens instead, so this action never hands over for want
// of an id. The mail event is logged in both cases, unless the row names none.
LinkAction orderOf(const QString& parameter, const QString& mailEvent = {}) {
    const auto open = [=](const Link& link) {
        if (!mailEvent.isEmpty()) RouteHandler::LogEventEmailOpenAPP(mailEvent);
        const QString id = link.parameter(parameter);
        id.isEmpty() ? RouteHandler::openOrderList() : LinkSteps::openOrder(id);
    };
    return LinkAction::always(open).forCustomers();
}

// The level is taken from the link first. Whether the customer is a VIP is read inside the block,
// when it runs, since a login in between can change the answer.
void vipLevel(const Link& link) {
    LinkSteps::takeVipLevel(link);
    RouteHandler::loginThenBlock([] {
        IContext::getCtx()->user->isVipUser ? RouteHandler::loginThenGo("VipCenterViewController")
                                            : RouteHandler::openMyAccount();
    });
}

void confirmMail(const Link& link) {
    // Both fields are set on the user before the account screen opens, so that it finds them
    // there. A link without "encrypt" overwrites an earlier value with an empty one.
    const Ref<KQUser> user = IContext::getCtx()->user;
    user->isWebEmailConfirm = true;
    user->emailConfirmEncrypt = link.parameter("encrypt");
    RouteHandler::openMyAccount();
}

void changeMail(const Link& link) {
    // The block keeps its own copy of the text, because the link is a mere reference and may be
    // gone by the time the login is done.
    RouteHandler::loginThenBlock([text = link.text()] { LinkSteps::push(make<EditMailViewController>(text)); });
}

void resetPassword(const Link& link) {
    LinkSteps::push(make<ResetPasswordViewController>(link.text()));
}

void unsubscribe(const Link& link) {
    LinkSteps::push(make<UnsubscribeViewController>(link.text()));
}

// Where a link goes on when its row cannot read the id that it needs.
enum class Mark { NextRow, Forum, Account };

// handsOverTo counts only when the action returns HandedOver. A row without a mark is never equal
// to an awaited one, so it cannot end the skipping in WebRoutes::open.
struct Row {
    Test matches;
    LinkAction action;
    Mark handsOverTo = Mark::NextRow;
    // Of the rows to which others hand over.
    std::optional<Mark> mark;
};

// Addresses of other sites contain the same fragments: "/login.php", "/search/", or the product that a button shares.
// A web page shows such a site itself, and asks again when it leads on to the shop.
bool staysInPage(const Link& link, const Ref<WebView>& webView) {
    // Without a page nothing stays, so a link from a push goes through the table whatever its
    // host. With a page, one of these four hosts is enough to let it through.
    const auto isOn = [&](const char* host) { return link.isOn(host); };
    return webView && std::ranges::none_of(std::array{"domain", "usSite", "euSite", "liveChat"}, isOn);
}

// The first row that matches wins, and the order matters: many fragments contain others.
std::vector<Row> routeTable(const Ref<WebView>& webView) {
    using Do = LinkAction;
    // Wraps a function that has no use for the link. The t=logout row passes an empty one: that
    // link matches a row of its own, and its action opens nothing.
    const auto call = [](void (*open)()) { return Do::always([open](const Link&) { open(); }); };
    // Asks for "com=account" in exactly this case, even where the fragment of the row itself is
    // matched in any case.
    const auto inAccount = [](const Test& test) -> Test {
        return [test](const Link& link) { return link.text().contains(u"com=account") && test(link); };
    };
    const auto account = [&](const char* fragment) { return inAccount(hasAnyCase({fragment})); };
    // Inside a page this row never matches, and a newsletter's address is tried against the other
    // rows like any other.
    const auto isNewsletter = [isInPage = bool(webView)](const Link& link) {
        return !isInPage && NewsletterLink::matches(link);
    };
    const auto isCart = [](const Link& link) {
        return has({"=showCart"})(link) || hasAnyCase({"shopping_cart.php"})(link);
    };

    // Longer fragments must stay above those they contain: "-c-uk" and "-c-eu-" above "-c-",
    // "fashion-collection-" above "collection-", and the account rows with a "t=" above the plain
    // "com=account", which would swallow them all. A marked row must stay below the rows that hand
    // over to it, because the walk never goes back.
    return {
        {isNewsletter, Do::always(&NewsletterLink::follow)},
        {on("domain", "/app/id"), {scannedProduct}},
        {isCart, Do::always(cart)},
        {has({"&cate_id="}), {categoryOfParameter}},
        {has({"t=showLogin", "/login.html", "fb.php", "/login.php"}), Do::always(login)},
        {has({"deals.html"}), Do::screen("NewFlashDealViewController", "Email_Flashdeal")},
        {hasAnyCase({"/contact_us", "/contact-us"}), Do::screen("ContactUsViewController")},
        {has({"com=customer&t=order"}), Do::behindLogin("MyOrdersViewController")},
        {has({"t=showHotCoupons"}), Do::screen("HotCouponsViewController")},
        {has({"event-appdown-index.html"}), Do::screen("PromoWallViewController")},
        {on("usSite"), favouriteCategoryIn(america)},
        {on("euSite"), favouriteCategoryIn(europe)},
        {has({"-reviews-p"}), {reviews}},
        {has({"-pnew-"}), {newProduct}},
        {has({"categories.html"}), Do::always(allCategories)},

        {has({"-p-"}), product(webView), Mark::Forum},
        {has({"-wp-"}), {productOfWarehouse}, Mark::Forum},
        {hasAnyCase({"-c-uk", "-c-usa"}), {categoryOfWarehouse}, Mark::Forum},
        {hasAnyCase({"-c-eu-"}), {categoryOfEurope}, Mark::Forum},
        {has({"-c-"}), {category}, Mark::Forum},
        {has({"/buy/"}), searchAfter("/buy/"), Mark::Forum},
        {has({"/search/"}), searchAfter("/search/"), Mark::Forum},
        {has({"fashion-collection-"}), collectionAfter("fashion-collection-", true), Mark::Forum},
        {has({"collection-"}), collectionAfter("collection-", false), Mark::Forum},

        {.matches = has({"forum-topic-"}), .action = {forumTopic}, .mark = Mark::Forum},
        {has({"/rudiro.html"}), Do::screen("RudiroViewController")},
        {has({"brands.html", "brands-list.html"}), Do::screen("BrandListViewController")},
        {has({"brands-recommendation.html"}), Do::screen("BrandRecommendController")},
        {has({"-b-"}), {brand}, Mark::Account},
        {has({"-products-"}), {brandProducts}, Mark::Account},
        {has({"help_center"}), Do::screen("HelpCenterViewController", "Email_HelpCenter")},
        {hasAnyCase({"preorder.html"}), Do::screen("PreorderViewController", "Email_Preorder")},

        {.matches = account("t=level"), .action = Do::always(vipLevel).forCustomers(), .mark = Mark::Account},
        {account("t=address"), Do::behindLogin("AddressListViewController")},
        {account("t=setting"), Do::behindLogin("EditProfileViewController")},
        {account("t=myreview"), Do::behindLogin("MyReviewsViewController")},
        {account("t=preorders"), Do::behindLogin("MyPreordersViewController")},
        {account("t=wishlist"), call(&RouteHandler::openWishListRight)},
        {account("t=mycoupons"), Do::behindLogin("MyCouponViewController")},
        {account("t=points"), Do::behindLogin("PointsExchangeViewController")},
        {account("t=orderslist"), call(&RouteHandler::openOrderList).forCustomers()},
        {account("t=ordersdetail"), orderOf("ordersId", "Email_Order_Detail")},
        {account("t=logout"), call([] {})},
        {inAccount(has({"t=confirmEmail"})), Do::always(confirmMail).forCustomers()},
        {has({"com=account"}), call(&RouteHandler::openMyAccount).forCustomers()},

        {changesMail, Do::always(changeMail).forCustomers()},
        {hasAnyCase({"newpwd&t=display"}), Do::always(resetPassword)},
        {on("domain", "/new-arrivals"), Do::always(newArrivals)},
        {on("domain", "/top-sellers"), Do::always(topSellers)},
        {hasAnyCase({"?com=ordertrack"}), orderOf("order_id")},
        {has({"com=unsubscribe", "unsubscribe.php"}), Do::always(unsubscribe)},
        {on("liveChat", "/licence"), Do::always([](const Link& link) { RouteHandler::openLiveChatView(link.text()); })},
        {isAffiliateLanding, call([] { RouteHandler::LogEventEmailOpenAPP("Email_Index"); })},
    };
}

}  // namespace

LinkAction::Outcome WebRoutes::open(const Link& link, const Ref<WebView>& webView) {
    // A foreign address that a page asks for comes back as handed over before the table is even
    // built, which leaves it to the page.
    if (staysInPage(link, webView)) return HandedOver;
    Mark awaited = Mark::NextRow;
    for (const Row& row : routeTable(webView)) {
        // Reaching the awaited row ends the skipping before the row is tested, so the marked row
        // itself can take the link. If it does not match, the walk goes on below it as usual.
        if (row.mark == awaited) awaited = Mark::NextRow;
        if (awaited != Mark::NextRow || !row.matches(link)) continue;
        // A refusal ends the walk just as success does; HandedOver alone lets it continue.
        if (const Outcome outcome = row.action.run(link); outcome != HandedOver) return outcome;
        // If a "-p-" address has no readable id, the rows from "-wp-" to "collection-" are skipped
        // and the walk resumes at "forum-topic-". If the awaited mark stood above, all remaining
        // rows would be skipped and the link handed over.
        awaited = row.handsOverTo;
    }
    return HandedOver;
}

// Tells that some row matches, not that a screen will open: the action may still refuse, or find
// no id and hand over.
bool WebRoutes::namesScreen(const Link& link, const Ref<WebView>& webView) {
    return !staysInPage(link, webView) &&
           std::ranges::any_of(routeTable(webView), [&](const Row& row) { return row.matches(link); });
}

bool WebRoutes::needsCustomer(const Link& link) {
    // Where a newsletter's link leads is not known yet.
    return NewsletterLink::matches(link) || std::ranges::any_of(routeTable(nullptr), [&](const Row& row) {
               // Each matching row counts, not just the first, so the answer can be yes although
               // an earlier row would take the link. The flag is asked first and spares the test
               // for the other rows.
               return row.action.needsCustomer && row.matches(link);
           });
}
