/*
 * Sends a table of links into the app and checks which screens then lie above the home screen and
 * what the demo shop has been asked meanwhile. The same rows serve three runs: with a login in a
 * running app, with a login at a cold start, and as a guest for the rows that need a customer. The
 * logged-in runs count the requests before a link is opened and hand that number to a common
 * check, which searches only what came later. Further tests cover the VIP level, smart categories,
 * the addresses of web pages, and links that must open nothing.
 */
#include "catalog/tree/smart_cate_handler.h"
#include "routing/route_handler.h"
#include "routing/web/web_screen.h"
#include "tests/routing/links/links_test.h"
#include "user/kq_user.h"

namespace {

// Rows are written as plain value lists, so the order of the fields matters: a row that asks for
// nothing but needs a customer still has to write "" in the third place.
struct Address {
    QString link;
    // Empty: nothing opens.
    QString screen;
    // What one of the screen's requests then carries: "NAME=VALUE", or a value under any name; ";" between several.
    QString asks;
    bool needsCustomer = false;
};

constexpr bool gated = true;
constexpr auto product = "ProdDetailNewViewController";
constexpr auto list = "CategoryProdsViewController";
constexpr auto login = "LoginViewController";
constexpr auto orders = "MyOrdersViewController";
constexpr auto hub = "MyAccountViewController";
constexpr auto page = "WebViewController";
// Ends in "t=", so a row adds the value and, if need be, more parameters: "ordersDetail&ordersId="
// and so on. Built at run time from site, it has to stand above the table, since constants of one
// file are initialised in the order in which they are written.
const QString account = site + "/index.php?com=account&t=";
const QString order = "52010001";

// Example of a row: "1009;UK" for lamp-wp-eu-1009 wants one request that carries both the product
// and the warehouse UK, into which "eu" is turned. The unknown warehouse in lamp-wp-mars-1011
// leaves only the product to be asked for.
const Address addresses[] = {
    {site + "/app/id1002?from=box", product, "1002"},
    {site + "/index.php?com=shopcart&t=showCart", "CartViewController"},
    {site + "/Shopping_Cart.php", "CartViewController"},
    {site + "/index.php?com=cate&cate_id=4011", list, "cate_id=4011"},
    {site + "/lamp-p-1003.html?a=1&cate_id=7", product, "1003"},
    {site + "/login.html", login},
    {site + "/flash-deals.html", "NewFlashDealViewController"},
    {site + "/Contact-Us.html", "ContactUsViewController"},
    {site + "/index.php?com=customer&t=order", orders, "", gated},
    {site + "/index.php?com=coupon&t=showHotCoupons", "HotCouponsViewController"},
    {site + "/event-appdown-index.html", "PromoWallViewController"},
    {"http://us.shop.example/", list, "warehouse=USA"},
    {"http://eu.shop.example/", list, "warehouse=UK"},
    {site + "/usb-p-hub-reviews-p1004.html", "ProdReviewsViewController", "1004"},
    {site + "/usb-p-7-pnew-1005.html", product, "1005"},
    {site + "/app/id1014/", product, "1014"},
    {site + "/top-reviews-phone-pnew-case-p-1015.html", product, "1015"},
    {site + "/categories.html", "CategoryViewController"},
    {site + "/type-c-4012-cable-p-1006.html", product, "1006"},
    {site + "/usb-p-hub-p-1007.html", product, "1007"},
    {site + "/lamp-wp-eu-1009.html", product, "1009;UK"},
    {site + "/lamp-wp-uk-1012.html", product, "1012;UK"},
    {site + "/lamp-wp-usa-1010.html", product, "1010;USA"},
    {site + "/lamp-wp-mars-1011.html", product, "1011"},
    {site + "/audio-c-uk-4012.html", list, "cate_id=4012;warehouse=UK"},
    {site + "/audio-c-usa-4013.html", list, "cate_id=4013;warehouse=USA"},
    {site + "/audio-c-eu-4021.html", list, "cate_id=4021;warehouse=UK"},
    {site + "/usb-c-hubs-c-4022.html", list, "cate_id=4022"},
    {site + "/buy/desk-lamp.html", list, "keyword=desk lamp"},
    {site + "/search/caf%C3%A9-table?from=mail", list, "keyword=café table"},
    {site + "/fashion-collection-31.html", "PromoProdsViewController", "31"},
    {site + "/collection-summer-32.html", "PromoProdsViewController", "32"},
    {site + "/forum-topic-33.html", "MediaTopicViewController", "33"},
    {site + "/rudiro.html", "RudiroViewController"},
    {site + "/brands-list.html", "BrandListViewController"},
    {site + "/brands-recommendation.html", "BrandRecommendController"},
    {site + "/nordlys-b-3.html?utm_source=a/b", "NewBrandProdScrollView", "3"},
    {site + "/nordlys-products-4.html?filter=NewArrival", "BrandProductsViewController", "4;2"},
    {site + "/help_center.html", "HelpCenterViewController"},
    {site + "/Preorder.html", "PreorderViewController"},
    // A row that finds no id passes over the rows of its own group.
    {site + "/search/a-p-x/rudiro.html", "RudiroViewController"},
    {site + "/search/a-c-7/brands.html", "BrandListViewController"},
    {site + "/help_center/a-b-x?com=account&t=address", "AddressListViewController", "", gated},
    {account + "setting", "EditProfileViewController", "", gated},
    {account + "myReview", "MyReviewsViewController", "", gated},
    {account + "preorders", "MyPreordersViewController", "", gated},
    {account + "myCoupons", "MyCouponViewController", "", gated},
    {account + "points", "PointsExchangeViewController", "", gated},
    {account + "ordersList", orders, "", gated},
    {account + "ordersDetail&ordersId=" + order, "OrderDetailViewController", order, gated},
    {account + "ordersDetail", orders, "", gated},
    {account + "logout", ""},
    {account + "confirmEmail&encrypt=e1", hub, "e1", gated},
    {account + "other", hub, "", gated},
    {"http://news.shop.example/go?to=index.php%3Ft%3DupdateEmail", "EditMailViewController", "", gated},
    {site + "/index.php?com=newPwd&t=display&c=1", "ResetPasswordViewController"},
    {site + "/new-arrivals.html", list},
    {site + "/top-sellers-4031.html", list, "cate_id=4031"},
    {site + "/index.php?com=orderTrack&order_id=" + order, "OrderDetailViewController", order, gated},
    {site + "/unsubscribe.php?email=mia@shop.example", "UnsubscribeViewController"},
    {"http://news.shop.example/unsubscribe.php?inp_3=mia@shop.example", "UnsubscribeViewController"},
    {site + "/?admitad_uid=5", ""},
    {"http://news.shop.example/go/lamp-p-1012.html", product, "1012"},

    {"kelbrin://deal", "NewFlashDealViewController"},
    {"kelbrin://forum", "CommunityViewController"},
    {"kelbrin://best", "BestsellingViewController", "278,903,1123,277,2547"},
    {"kelbrin://trend-4032%2C4033", "BestsellingViewController", "4032,4033"},
    {"kelbrin://collection-34", "PromoProdsViewController", "34"},
    {"kelbrin://fashion-35", "PromoProdsViewController", "35"},
    {"kelbrin://brand-5", "BrandProdsViewController", "5"},
    {"kelbrin://cate-4111-0-%7B%22a%22%3A%221%2D2%22%7D", list, R"(cate_id=4111;filter={"a":"1-2"})"},
    {"kelbrin://cate-7", ""},
    {"kelbrin://prod-1013/?utm_source=a/b", product, "1013"},
    {"kelbrin://prod", ""},
    {"kelbrin://order-" + order, "OrderDetailViewController", order, gated},
    {"kelbrin://search-T%2Dshirt%20red-0", list, "keyword=T-shirt red"},
    {"kelbrin://login", "", "", gated},
    {"kelbrin://signup", login},
    {"kelbrin://confirm-order", "ConfirmOrderViewController", "", gated},
    {"kelbrin://usercenter", hub, "", gated},
    {"kelbrin://banners", "PromoWallViewController"},
    {"kelbrin://shopcart", "CartViewController"},
    {"kelbrin://wishlist", "MyWishlistViewController"},
    {"kelbrin://myorder", orders, "", gated},
    {"kelbrin://history", "HistoryViewController"},
    {"kelbrin://contactus", "ContactUsViewController"},
    {"kelbrin://point-coupons", "PointsExchangeViewController", "", gated},
    {"kelbrin://helpcenter", "HelpCenterViewController"},
    {"kelbrin://pointshistory", "PointsHistoryViewController", "", gated},
    {"kelbrin://hotcoupons", "HotCouponsViewController"},
    {"kelbrin://rudiro", "RudiroViewController"},
    {"kelbrin://preorder", "PreorderViewController"},
    {"kelbrin://mycoupons", "MyCouponViewController", "", gated},
    {"kelbrin://editprofile", "EditProfileViewController", "", gated},
    {"kelbrin://kqcredits", "KQCreditHistoryViewController", "", gated},
    {"kelbrin://whatshot", page, "t=whatshot"},
};

// Compares whole texts, by value alone or by name and value: "1002" is found under any name,
// "cate_id=4011" only under cate_id, and "7" is not found in "1007".
bool carries(const DemoRequest& request, const QString& wanted) {
    return std::ranges::any_of(request.params.entries(), [&](const Json::Entry& entry) {
        return wanted == entry.value.toText() || wanted == entry.key + u'=' + entry.value.toText();
    });
}

class Addresses : public LinksTest {
protected:
    // The caller has to count the requests before it opens the link. Counted afterwards, the
    // screen's own requests would be skipped and a row with something in asks would fail.
    void expectScreenOf(const Address& address, qsizetype earlierRequests) {
        SCOPED_TRACE(qPrintable(address.link));
        EXPECT_EQ(opened(), address.screen);
        // An empty text still splits into one empty part, so without this return the check would
        // demand a parameter with an empty value.
        if (address.asks.isEmpty()) return;
        // One request has to carry all the parts. For "4;2" it is not enough that one request
        // carries 4 and another 2. The requests are read anew at each call, which the waiting
        // below relies on.
        const auto isAsked = [&] {
            return std::ranges::any_of(shop.requests().mid(earlierRequests), [&](const DemoRequest& request) {
                return std::ranges::all_of(address.asks.split(';'), [&](auto one) { return carries(request, one); });
            });
        };
        // A web page sends its requests in its own time, so they are waited for. With other
        // screens they must have been sent by the time opened() returns.
        EXPECT_TRUE(app.top<WebScreen>() ? bool(eventually(isAsked)) : isAsked()) << qPrintable(address.asks);
    }
};

TEST_F(Addresses, EachOpensItsScreenWhileTheAppRuns) {
    storeLogin();
    app.start();
    for (const Address& address : addresses) {
        const qsizetype earlier = shop.requests().count();
        Application::open({.address = address.link});
        expectScreenOf(address, earlier);
        // Without this the screens of one row would still be listed by opened() in the next.
        goHome();
    }
}

// From the second start on the home screen is drawn from the cache, before the shop has said who is logged in.
TEST_F(Addresses, EachOpensItsScreenOnceAtAColdStart) {
    storeLogin();
    app.start();
    for (const Address& address : addresses) {
        // It leads on when the shop says only then that she is logged in.
        if (address.screen == login) continue;
        // Taken before the restart, so the requests of the start itself are searched as well.
        const qsizetype earlier = shop.requests().count();
        app.restart({.address = address.link});
        expectScreenOf(address, earlier);
    }
}

// No login is stored here, which makes her a guest. The text from opened() must be the login
// alone: the wanted screen may lie neither below nor above it.
TEST_F(Addresses, AGuestMeetsTheLoginWhereACustomerIsNeeded) {
    app.start();
    for (const Address& address : addresses) {
        if (!address.needsCustomer) continue;
        EXPECT_EQ(follow(address.link), login) << qPrintable(address.link);
        goHome();
    }
}

TEST_F(Addresses, TheVipCentreIsForMembersAndBelievesOnlyTheShopsOwnLinks) {
    storeLogin();
    app.start();
    // QString is spelled out for the second link because a braced list in a loop needs one type
    // for all its elements.
    for (const QString& link : {account + "level&level_name=", QString("kelbrin://vip?level_name=")})
        for (const bool isVip : {false, true})
            for (const bool isOfShop : {false, true}) {
                // Both are set afresh in each of the eight rounds, since a link from the shop
                // leaves "Gold" behind.
                ctx().user->isVipUser = isVip;
                ctx().user->levelName = "Silver";
                // Only the link marked as the shop's own may write the level: "Gold" is taken
                // over, while "Locked" from outside leaves "Silver" as it was. The cast to void
                // gives both branches the same type.
                isOfShop ? void(RouteHandler::canHandelURLByString(Link::ofShop(link + "Gold")))
                         : Application::open({.address = link + "Locked"});
                EXPECT_EQ(ctx().user->levelName, isOfShop ? "Gold" : "Silver");
                // Which screen opens depends on the user alone, not on the way the link came in.
                EXPECT_EQ(opened(), isVip ? "VipCenterViewController" : hub);
                goHome();
            }
}

TEST_F(Addresses, ASmartCategoryIsNamedWithoutTheMinusOfItsId) {
    app.start();
    const Json child{{"i", "4010"}, {"n", "Audio"}};
    SmartCateHandler::setLoadedCate(Json::list({Json{{"i", "-2"}, {"n", "Sound"}, {"c", Json::list({child})}}}), "1",
                                    "en-GB");
    // No category with the id -3 is loaded, so nothing opens. The next link says 2 and has to find
    // the one loaded as "-2".
    EXPECT_EQ(follow("kelbrin://scate-3"), "");
    EXPECT_EQ(follow("kelbrin://scate-2"), list);
}

TEST_F(Addresses, WebPagesOpenUnderTheirAddress) {
    const QString help = site + "/help/index.html";
    // Link and the address that the page then shows. "!END!" and what follows it are cut off,
    // while the hyphen in a=b-c stays. The url- link is encoded as a whole and may be decoded only
    // once: "%26" travels as "%2526" and must arrive as "%26", not as a separator. A page from a
    // file has no address.
    const std::pair<QString, QString> cases[] = {
        {help, help},
        {help + "?from=our-reviews-policy", help + "?from=our-reviews-policy"},
        {"kelbrin://http/www.shop.example/help/index.html?a=b-c!END!x", help + "?a=b-c"},
        {"kelbrin://url-" + QUrl::toPercentEncoding(help + "?q=a%26b"), help + "?q=a%26b"},
        {"kelbrin://page-http%2F%2Fwww.shop.example%2Fhelp%2Findex.html%2Futm_campaign%3Dx", help},
        {"kelbrin://edm-12", "http://deals.shop.example/deals/edm/app/app12.html"},
        {"kelbrin://file-Guara", ""},
    };
    app.start();
    for (const auto& [link, shown] : cases) {
        // The next line uses the web screen without asking whether there is one, so a wrong screen
        // has to end the test here.
        ASSERT_EQ(follow(link), page) << qPrintable(link);
        EXPECT_EQ(app.top<WebScreen>()->url(), shown);
        goHome();
    }
    follow(help + "?landscape=1");
    EXPECT_EQ(app.top()->className(), "LandscapeWebViewController");
}

TEST_F(Addresses, WhatIsBrokenOrHostileOpensNothing) {
    // Hyphens divide the parts of a kelbrin link, so this makes a link with a million empty parts.
    const QString megabyte(1'000'000, u'-');
    app.start();
    // Nothing is cleared between the links: a screen opened by one of them would stay and make
    // those after it fail too.
    for (const QString& link : QStringList{
             "", "kelbrin://", "kelbrin://%", "kelbrin://-?=&%zz", "kelbrin://prod-1001" + megabyte,
             site + "/a-p-1001.html?" + megabyte, "kelbrin://url-file%3A%2F%2F%2Fetc%2Fpasswd",
             "kelbrin://page-javascript:alert(1)", "kelbrin://httpfile//etc/passwd", "kelbrin://url-%2Fetc%2Fpasswd",
             "kelbrin://file-..%2Fconfig%2Fkits", "kelbrin://file-Guara.html", "file:///etc/a-p-1001.html"}) {
        // Only the first 60 characters are printed, or a failure would write out the megabyte.
        EXPECT_EQ(follow(link), "") << qPrintable(link.left(60));
    }
    // The shop's name stands here in the wrong places: as the front of a longer host, the end of
    // another, the user part, the query and the path. The handler itself is asked, and has to
    // decline.
    for (const char* link : {"http://www.shop.example.evil.test/new-arrivals", "http://evilshop.example/",
                             "http://www.shop.example@evil.test/", "http://evil.test/?www.shop.example/app/id1001",
                             "http://evil.test/news.shop.example", "http://evil.test/chat.livechat.example/licence"})
        EXPECT_FALSE(RouteHandler::canHandelURLByString(link)) << link;

    // All after "prod-" belongs to the id. Put into a request unescaped, it would add a parameter
    // t of its own with the value logout.
    follow("kelbrin://prod-1001&t=logout");
    for (const DemoRequest& request : shop.requests()) EXPECT_FALSE(carries(request, "t=logout"));
}

}  // namespace
