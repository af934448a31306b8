/*
 * Builds requests in memory, hands them to route() or straight to the record classes, and compares
 * the JSON, pictures or records that come out. The fixture holds one DemoShop, whose state is
 * shared by both ways in: ask() goes through the routes, while call(), mia() and catalog() reach
 * the same records directly, so a change made on one side shows on the other. What ties the
 * requests to one visitor is the session cookie that ask() keeps. A DemoCall carries the cookie of
 * the moment it is made, so tests let the first ask() go before they create one.
 */
#include <QDirIterator>
#include <QRegularExpression>

#include "demo/records/addresses.h"
#include "demo/records/cards.h"
#include "demo/records/categories.h"
#include "demo/records/customers.h"
#include "demo/records/files.h"
#include "demo/records/language.h"
#include "demo/records/ledger.h"
#include "demo/routes.h"
#include "platform/store/resources.h"
#include "platform/store/settings.h"
#include "platform/store/whole_file.h"
#include "tests/support/platform_test.h"

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// The editions whose trees and phrases are checked. English has to stay first: the phrase test
// leaves out the first entry, because the English text is itself the key of the phrase file.
const QStringList languages{"en", "ru", "es", "it", "fr", "pt", "de", "ja", "nl", "ar", "tr"};

// Asks the routes directly, as one visitor who keeps the session's cookie.
class Shop : public PlatformTest {
protected:
    // Both sources of cookies go into one header, so the shop sees a single visitor with the
    // session and the app's own settings.
    DemoRequest request(const QString& address) const {
        HttpHeaders headers;
        headers.set("Cookie", sessionCookie + "; " + appCookies);
        return DemoRequest::read("GET", QUrl(address), headers, {});
    }
    DemoRequest requestWith(const QString& query) const { return request(shop.address("api", "/index.php?" + query)); }
    // Bound to the cookies as they stand now; a call made before the shop has set a session does
    // not belong to the visitor of the later requests.
    DemoCall call(const QString& query = {}) { return {requestWith(query), shop}; }

    Json ask(const QString& query) {
        const DemoReply reply = route(requestWith(query), shop);
        // Only the part before the first semicolon goes back to the shop; what follows are
        // attributes such as Max-Age. A reply without the header leaves the session as it was.
        if (const QString cookie = reply.headers.value("Set-Cookie"); !cookie.isEmpty())
            sessionCookie = cookie.section(';', 0, 0);
        return Json::parse(reply.body);
    }
    // A body that is no image gives a null QImage with a size of 0 x 0, by which the tests
    // recognise a missing picture.
    QImage picture(const QString& address) { return QImage::fromData(route(request(address), shop).body); }

    DemoCatalog& catalog() { return shop.state.get<DemoCatalog>(); }
    // Returns the shop's own record, not a copy, so changes made through it are what the routes
    // see. The account has to exist from the start, as the pointer is dereferenced at once.
    DemoCustomer& mia() { return *shop.state.get<DemoCustomers>().find(DemoCustomer::demoEmail); }
    // Parses the query as a request would be parsed, but stops before any JSON is made, so a test
    // can compare ids and their order.
    DemoProducts search(const QString& query) { return catalog().search(DemoQuery::of(requestWith(query))); }
    Json addToCart(const QString& query) { return ask("com=ajax&t=addToCart&" + query); }
    QStringList wishIds(const QString& device) {
        return ask("com=customer&t=getWishlistId&device_id=" + device)["result"].toTexts();
    }

    DemoShop shop{.hosts = Settings::get("hosts")};
    // Name and value of the last Set-Cookie; empty until a reply brings one.
    QString sessionCookie;
    // Settings such as _kqLang and currency, written as they stand in a Cookie header. A test sets
    // them before it builds the request.
    QString appCookies;
};

// The ids and names of a shipped tree; an id may stand only once.
void collect(const Json& records, QMap<QString, QString>& names) {
    for (const Json& record : records) {
        // A repeated id is reported and then overwrites the earlier name, so the walk goes on and
        // shows further repeats too.
        EXPECT_FALSE(names.contains(record["i"].toText())) << qPrintable(record["i"].toText());
        names.insert(record["i"].toText(), record["n"].toText());
        // Children share the map of their parents, which is why an id has to be unique across all
        // levels. A leaf has nothing to iterate, and that ends the recursion.
        collect(record["c"], names);
    }
}

// Flattens a tree of any depth into id and name, so inner categories are in the result as well as
// leaves.
QMap<QString, QString> shippedNames(const QString& prefix, const QString& language) {
    QMap<QString, QString> names;
    collect(Resources::json(prefix + languageKeyOf(language))["result"], names);
    return names;
}

// Keeps the order of the search, so comparing the ids checks the sorting too.
QStringList idsOf(const DemoProducts& products) {
    QStringList ids;
    for (const DemoProduct* product : products) ids.append(product->id);
    return ids;
}

TEST_F(Shop, EveryProductStandsInBothTreesOfEveryLanguage) {
    for (const QString& language : languages) {
        SCOPED_TRACE(qPrintable(language));
        const QMap<QString, QString> whole = shippedNames("cate_filter_", language);
        const QMap<QString, QString> smart = shippedNames("Cate-", language);
        for (const DemoProduct& product : catalog().products()) {
            // Products hang only at the third level; a path of another length would mean that one
            // was put on an inner category.
            ASSERT_EQ(DemoCategories::path(product.categoryId).size(), 3) << qPrintable(product.id);
            // An unknown id gives an empty name here. Without this line, a category missing from
            // both trees would pass the next one, as two empty names are equal.
            ASSERT_FALSE(whole[product.categoryId].isEmpty()) << qPrintable(product.id);
            ASSERT_EQ(smart[product.categoryId], whole[product.categoryId]) << qPrintable(product.id);
        }
    }
    // One known name shows that a file holds its own language; the loop above would also pass with
    // the same English tree eleven times.
    EXPECT_EQ(shippedNames("cate_filter_", "ja")["3268"], "照明");
}

TEST_F(Shop, TheCategoriesThatTheAppNamesAreWhereItExpectsThem) {
    const QMap<QString, QString> smart = shippedNames("Cate-", "en");
    for (const char* hidden : {"1152", "2150", "3883"}) {
        // The shop's own categories still know these ids, with a path of more than one step,
        // although the Cate- tree leaves them out.
        EXPECT_GT(DemoCategories::path(hidden).size(), 1) << hidden;
        EXPECT_FALSE(smart.contains(hidden)) << hidden;
    }
    // Other children and roots may stand beside these; only the named ones have to be there.
    EXPECT_THAT(DemoCategories::children("1696"), testing::IsSupersetOf({"3023", "3268"}));
    EXPECT_THAT(DemoCategories::roots(), testing::IsSupersetOf({"1098", "1729"}));
    // The app offers the eighth root only where the shop allows intimate goods.
    EXPECT_EQ(smart[DemoCategories::roots()[7]], "Sleepwear & Underwear");
}

TEST_F(Shop, EveryOfferedCategoryAndBrandHasProductsAndAPicture) {
    const Json pictures = Resources::json("cateImgs");
    // The ids come from all levels, so a search by an upper category has to find the products
    // further down.
    for (const QString& id : shippedNames("Cate-", "en").keys()) {
        EXPECT_FALSE(search("cate_id=" + id).isEmpty()) << qPrintable(id);
        EXPECT_FALSE(picture(pictures[id].toText()).isNull()) << qPrintable(id);
    }
    const Json brands = Resources::json("brands")["result"];
    // With an empty list the loop below would check nothing and pass.
    ASSERT_GT(brands.count(), 0);
    for (const Json& brand : brands) {
        EXPECT_FALSE(search("brand_id=" + brand["brand_id"].toText()).isEmpty()) << qPrintable(brand["name"].toText());
        EXPECT_EQ(QUrl(brand["image_url"].toText()).host(), Settings::text("hosts.images"));
        EXPECT_FALSE(picture(brand["image_url"].toText()).isNull()) << qPrintable(brand["name"].toText());
    }
}

TEST_F(Shop, EveryProductIsDrawnInTheShapeThatItsCardAnnounces) {
    for (const DemoProduct& product : catalog().products()) {
        const Json card = productCard(call(), product);
        // The card names the picture in its view size; asking for the grid size shows that the
        // announced proportion holds there too.
        const QImage image = picture(card["image_url"].toText().replace("/view/", "/grid/"));
        ASSERT_FALSE(image.isNull()) << qPrintable(card["image_url"].toText());
        // Cross multiplication compares proportions without rounding: a picture of 600 x 750 suits
        // a card of 4 to 5, as 600 * 5 = 750 * 4.
        EXPECT_EQ(image.width() * card["image_height"].toInt(), image.height() * card["image_width"].toInt());
        // Attributes and options have the same type, so one loop covers both. A value without an
        // id could not be named in a filter or in opt_value.
        for (const DemoFeature& feature : product.attributes + product.options)
            for (const DemoFeature::Value& value : feature.values)
                EXPECT_FALSE(value.id.isEmpty()) << qPrintable(product.id);
    }
}

TEST_F(Shop, PicturesComeInEverySizeAndOnlyThoseThatExist) {
    // A size of 0 x 0 stands for an address that must give no picture: an unknown size name,
    // colour, article or banner, or a banner that is too large. A banner of 1 x 1 is still drawn,
    // one of 90000 x 90000 is not. A query after the path, as in the first row, changes nothing.
    const std::pair<const char*, QSize> cases[] = {
        {"/thumb/view/square/lamp-teal-1.jpg?try=2", {600, 600}}, {"/thumb/large/tall/dress-red-2.jpg", {1200, 1500}},
        {"/thumb/wap360/square/lamp-teal-3.jpg", {360, 360}},     {"/images/square/lamp-teal-3.jpg", {1200, 1200}},
        {"/images/banner/640x90/ar/home.jpg", {640, 90}},         {"/images/banner/1x1/en/home.jpg", {1, 1}},
        {"/vi/drone-orange/mqdefault.jpg", {480, 360}},           {"/thumb/huge/square/lamp-teal-1.jpg", {0, 0}},
        {"/thumb/view/square/lamp-mauve-1.jpg", {0, 0}},          {"/thumb/view/square/sofa-teal-1.jpg", {0, 0}},
        {"/images/banner/90000x90000/en/home.jpg", {0, 0}},       {"/images/banner/640x90/en/nothing.jpg", {0, 0}}};
    for (const auto& [path, size] : cases)
        EXPECT_EQ(picture(QString("http://img1.shop.example") + path).size(), size) << path;
}

TEST_F(Shop, ACardFollowsTheParametersThenTheCookies) {
    struct Case {
        const char *query, *cookies, *name, *price;
    };
    // The third row shows that the query wins over the cookies. In the fourth, the unknown
    // language and currency of the query lead to English and dollars, not on to the Turkish of the
    // cookie.
    const Case cases[] = {{"", "", "Mid-Century", "US$1,024.18"},
                          {"", "_kqLang=jp-JP; currency=JPY", "ベルベット", "112,660JPY"},
                          {"lang=de-DE&currency=EUR", "_kqLang=ar-AR; currency=JPY", "Samtsessel", "€942.25"},
                          {"lang=xx&currency=XXX", "_kqLang=tr-TR", "Mid-Century", "US$1,024.18"}};
    for (const auto& [query, cookies, name, price] : cases) {
        appCookies = cookies;
        const Json card = productCard(call(query), *catalog().find("1012"));
        EXPECT_TRUE(card["products_name"].toText().startsWith(name)) << qPrintable(card["products_name"].toText());
        EXPECT_EQ(card["format_final_price"], price);
        // The dollar price is the same in each row; only the formatted one follows the currency.
        // At a rate of 110, 1024.18 dollars are 112659.8 yen, shown as 112,660.
        EXPECT_EQ(card["final_price_usd"], 1024.18);
    }
}

TEST_F(Shop, AQueryNarrowsAndSorts) {
    // The lists are in the expected order. Limits are read in the request's currency: 3300 yen at
    // 110 are 30 dollars, so pfrom leaves just the lamp that pto=30 has cut off. The second filter
    // narrows what the first has left, here to nothing. An unknown category finds nothing rather
    // than everything.
    const std::pair<const char*, QStringList> cases[] = {
        {"keyword=DESK+led", {"1004", "1061", "1118"}},
        {"keyword=Schreibtischlampe&sort=3", {"1118", "1004", "1061"}},
        {"keyword=desk+lamp&sort=4&pto=30", {"1004", "1118"}},
        {"keyword=desk+lamp&pfrom=3300&currency=JPY", {"1061"}},
        {"keyword=desk+lamp&warehouse=UK", {"1061"}},
        {R"(keyword=desk+lamp&filter=[{"filter_id":"1","filter_value_id":["105","111"]}])", {"1004", "1118"}},
        {R"(keyword=desk+lamp&filter=[{"filter_id":"1","filter_value_id":["105"]},{"filter_id":"7","filter_value_id":["706"]}])",
         {}},
        {"cate_id=1729,1100&catPreorder=1", {"1008", "1010", "1019", "1038"}},
        {"cate_id=1729&bestsellers=71", {"1001", "1006"}},
        {"cate_id=9", {}}};
    for (const auto& [query, ids] : cases) EXPECT_EQ(idsOf(search(query)), ids) << query;
}

TEST_F(Shop, ASuggestionIsAWholeNameWithoutItsDetails) {
    // The keyword may be a word that the suggestion itself no longer shows, as "vibration" in the
    // first row, and an English word also finds the product in the other languages.
    const std::pair<const char*, const char*> cases[] = {
        {"lang=en-GB&keyword=vibration", "Wireless Game Controller"},
        {"lang=de-DE&keyword=kettle", "Retro-Wasserkocher 1,7 l"},
        {"lang=jp-JP&keyword=vibration", "振動機能付きワイヤレスコントローラー"},
        {"lang=ar-AR&keyword=vibration", "ذراع تحكم لاسلكية"}};
    for (const auto& [query, name] : cases) {
        const QStringList words = ask(QString("com=search&t=getSearchKeyword&") + query)["result"].toTexts();
        // Behind the category; the other editions are called alike.
        EXPECT_EQ(words.mid(1), QStringList{name}) << query;
    }
}

TEST_F(Shop, EveryPhraseThatTheRoutesLookUpIsInEveryLanguage) {
    const Json phrases = demoJson("phrases.json");
    for (const auto& [english, translations] : phrases.entries()) {
        for (const QString& language : languages.mid(1)) {
            const QString text = translations[language].toText();
            EXPECT_FALSE(text.isEmpty()) << qPrintable(language + ": " + english);
            // These marks are filled with values later. A translation has to hold exactly those of
            // its English phrase, or a value would get lost or a bare mark would be shown.
            for (const char* mark : {"%1", "%2"})
                EXPECT_EQ(text.contains(mark), english.contains(mark)) << qPrintable(text);
        }
    }

    // The keys are taken from the source text itself: the first pattern finds what translated() is
    // given, the second the text after the request in the three reply functions. Only keys written
    // as literals can be found this way.
    const std::pair<QRegularExpression, Json> lookups[] = {
        {QRegularExpression(R"re(translated\("([^"]+)")re"), phrases},
        {QRegularExpression(R"re((?:loginMessage|refuse|confirm)\(request, "([^"]+)")re"),
         demoJson("login_messages.json")}};
    // The path is relative, so the test has to run from the directory that holds the demo folder.
    for (QDirIterator sources("demo", {"*.cpp"}, QDir::Files, QDirIterator::Subdirectories); sources.hasNext();) {
        const QString code = QString::fromUtf8(WholeFile::read(sources.next()));
        for (const auto& [lookup, texts] : lookups)
            for (auto found = lookup.globalMatch(code); found.hasNext();) {
                const QString key = found.next().captured(1);
                EXPECT_TRUE(texts.has(key)) << qPrintable(key);
            }
    }
}

TEST_F(Shop, PagesHoldEveryProductOnceAlsoInAVeryLargeCatalogue) {
    EXPECT_FALSE(DemoCatalog::page(search("cate_id=1729"), 3).isEmpty());
    catalog().resize(1000);
    const DemoProducts all = search("sort=3");
    QStringList ids;
    // Pages count from 1. With 101 of them, 1000 products fit at ten or more to a page, and pages
    // past the end have to be empty instead of repeating the last.
    for (int page = 1; page <= 101; ++page) ids += idsOf(DemoCatalog::page(all, page));
    // The call returns how many entries it has removed, so 0 says that no product stood on two
    // pages; the size after it says that none was lost.
    EXPECT_EQ(ids.removeDuplicates(), 0);
    EXPECT_EQ(ids.size(), 1000);
    // The ids run on from 1001, so 1000 products end at 2000.
    EXPECT_EQ(catalog().find("2000")->id, "2000");
    EXPECT_FALSE(catalog().find("2001"));
}

TEST_F(Shop, WhatTheProductPageOffersCanBePutIntoTheCart) {
    const Json description = ask("com=detail&t=getDetailCDN&pid=1008")["result"];
    QStringList valueIds, chosen;
    for (const Json& option : description["options"]) {
        // Takes the second value of each option, so that the choice differs from the first one on
        // offer.
        valueIds.append(option["values"].at(1)["options_values_id"].toText());
        // The cart wants pairs of option and value joined by a bar, in the manner of 1-111|6-602.
        chosen.append(option["option_id"].toText() + '-' + valueIds.last());
    }
    // The value ids, joined by dots in the order of the options, lead to a key, and under that key
    // a 1 says that the combination is on display.
    EXPECT_EQ(description["options_poa_isdisplay"][description["options_poa"][valueIds.join('.')].toText()], 1);
    // The bundled data call has to describe the options exactly as the product page does.
    EXPECT_EQ(ask(R"(com=data&t=getData&jsonParam={"product:getPoa":{"productId":1008}})").path("result.options"),
              description["options"]);

    const Json offer = ask("com=data&t=getDetailDynamic&pid=1008&warehouse=FR")["result"];
    EXPECT_EQ(offer["cur_warehouse"], "FR");
    EXPECT_EQ(addToCart("pid=1008&qty=2&warehouse=FR&opt_value=" + chosen.join('|'))["qty"], 2);
    DemoCall later = call();
    // With the options chosen above, each of the two pieces costs 40 more than the final price in
    // the offer.
    EXPECT_DOUBLE_EQ(cartOf(later).total(), 2 * (offer["final_price"].toFloat() + 40));
}

TEST_F(Shop, TheCartTakesOnlyWhatIsThere) {
    // All variants share these three pieces, and a request without a warehouse draws on CN. Two
    // pieces of 1-106 therefore leave room for one of 1-101 but not for two.
    catalog().find("1020")->stock["CN"] = 3;
    const Json first = addToCart("pid=1020&opt_value=1-106");
    EXPECT_GT(first["cart_id"].toInt(), 0);
    // The same choice again joins the existing row instead of opening a second one.
    EXPECT_EQ(addToCart("pid=1020&opt_value=1-106")["cart_id"], first["cart_id"]);
    // Two more would make four of three. The reply says so with a cart_id of 0.
    EXPECT_EQ(addToCart("pid=1020&opt_value=1-101&qty=2")["cart_id"], 0);
    // No choice where one is needed, a value that this product does not offer, a negative quantity
    // and an unknown product.
    for (const char* refused : {"pid=1020", "pid=1020&opt_value=1-111", "pid=1020&opt_value=1-106&qty=-1", "pid=7"})
        EXPECT_NE(addToCart(refused)["code"], "00") << refused;
    EXPECT_EQ(addToCart("pid=1020&opt_value=1-101")["qty"], 3);

    DemoCall later = call();
    // Three here and one in the other row would again be four. Going down to one is allowed and
    // leaves 1 + 1 = 2 pieces.
    EXPECT_FALSE(cartOf(later).setQuantity(first["cart_id"].toText(), 3, catalog()));
    EXPECT_TRUE(cartOf(later).setQuantity(first["cart_id"].toText(), 1, catalog()));
    EXPECT_EQ(cartOf(later).pieces(), 2);

    // Without the cookie the next request comes from a new visitor, whose cart begins at 1 and not
    // at the 2 left above.
    sessionCookie.clear();
    EXPECT_EQ(addToCart("pid=1077")["qty"], 1);
}

TEST_F(Shop, AFurtherPieceDoesNotTakeTheVipPriceFromTheOthers) {
    const QString one =
        "pid=1015&opt_value=" + catalog().find("1015")->cartFormat(catalog().find("1015")->choices()[0]);
    const QString row = addToCart(one + "&qty=5")["cart_id"].toText();
    // Reads the limit through the routes, as the app would, and gives 0 if the row is not in the
    // cart. The qint64 is needed because both returns of a lambda must have the same type.
    const auto limit = [&] {
        for (const Json& item : ask("com=shopcart&t=getCartProduct").path("result.cart_items"))
            if (item["cart_id"] == row) return item["limitQty"].toInt();
        return qint64(0);
    };
    DemoCall visit = call();
    // The guest's row comes into the account under its old id, so limit() still finds it.
    logIn(visit, mia());
    EXPECT_GT(limit(), 5) << "these cost the plain price anyway";

    // At two pieces the limit drops to those two. A third is refused, and the row stays as it is,
    // instead of changing the price of the others.
    ASSERT_TRUE(mia().cart.setQuantity(row, 2, catalog()));
    EXPECT_EQ(limit(), 2);
    EXPECT_NE(addToCart(one)["code"], "00");
    EXPECT_EQ(mia().cart.find(row)->quantity, 2);
}

TEST_F(Shop, AGuestsCartAndWishesJoinTheAccountAndStayThere) {
    for (const char* id : {"1001", "1012", "1003"})
        ask(QString("com=customer&t=addWishlist&device_id=a&products_id=") + id);
    ask("com=customer&t=deleteWishlist&device_id=a&products_id=1003");
    // The latest wish comes first. Wishes belong to the device that is named, so another device_id
    // sees none of them, even within the same session.
    EXPECT_THAT(wishIds("a"), ElementsAre("1012", "1001"));
    EXPECT_THAT(wishIds("b"), IsEmpty());
    addToCart("pid=1077");

    const int piecesBefore = mia().cart.pieces();
    // The product is among the guest's wishes and also in the account; joining them must not move
    // it to another group.
    const QString groupBefore = mia().wishes.groupOf("1012");
    DemoCall visit = call();
    // This changes the session that the cookie names, so later requests through ask() are answered
    // for the account too.
    logIn(visit, mia());
    EXPECT_EQ(visitorProfile(visit)["shopcart_num"], piecesBefore + 1);
    // Only what the guest brought along is selected for the order; older rows of the account stay
    // in the cart unselected.
    ASSERT_EQ(mia().cart.selectedRows().size(), 1);
    EXPECT_EQ(mia().cart.selectedRows().first().productId, "1077");
    EXPECT_THAT(wishIds("a"), testing::IsSupersetOf({"1001", "1002"}));
    EXPECT_EQ(mia().wishes.groupOf("1012"), groupBefore);

    logOut(visit);
    EXPECT_EQ(visitorProfile(visit), (Json{{"isLogin", 0}, {"shopcart_num", 0}}));
    EXPECT_THAT(wishIds("a"), IsEmpty());
    EXPECT_THAT(mia().wishes.productIds(), Contains("1001"));
}

TEST_F(Shop, AGuestsAddressJoinsTheBookOnceAndGetsOnlyWhatSheHasOrdered) {
    // Each row is a visit that begins as a guest: the product put into the cart, the address
    // entered, where the order then goes and how many addresses the account knows. Without a
    // street nothing is saved. In the second row the new address joins the book, but with nothing
    // ordered it does not become the destination. The third enters the same street and the book
    // stays at 5.
    const struct {
        const char *ordered, *street, *telephone, *goesTo;
        int known;
    } visits[] = {{"1077", "", "", "48 Maple Avenue", 4},
                  {"", "9 Hill Road", "6025550199", "48 Maple Avenue", 5},
                  {"1077", "9 Hill Road", "", "9 Hill Road", 5},
                  {"1077", "7 Hill Road", "", "7 Hill Road", 6}};
    DemoCustomer& next = *shop.state.get<DemoCustomers>().signUp("noah@shop.example", "secret");
    for (const auto& [ordered, street, telephone, goesTo, known] : visits) {
        addToCart(QString("pid=") + ordered);
        ask(QString("com=customer&t=saveCustomerAddress&is_shopcart=1&first_name=Ada&last_name=Quill&city=Phoenix"
                    "&postcode=85001&country_id=840&zone_name=Arizona&address=%1&telephone=%2")
                .arg(street, telephone));
        DemoCall visit = call();
        logIn(visit, mia());
        EXPECT_EQ(addressesOf(visit).shipTo()->street, goesTo);
        EXPECT_EQ(addressesOf(visit).defaultAddress()->street, "48 Maple Avenue");
        EXPECT_EQ(addressesOf(visit).all().size(), known);

        // Somebody else logs in after her, without a logout.
        logIn(visit, next);
        EXPECT_TRUE(addressesOf(visit).all().isEmpty());
        // The next row has to begin as a guest again.
        logOut(visit);
    }
}

TEST_F(Shop, TheNextOrderBeginsWithoutTheChoicesOfTheFormer) {
    const auto order = [this](const QString& change) { return ask("com=shopcart&t=" + change)["result"]; };
    addToCart("pid=1077");
    DemoCall visit = call();
    logIn(visit, mia());
    order(QString("selectCartAddress&addr_id=") + DemoAddressBook::inEmirates);
    order("setCartShipment&warehouse=CN&shipcode=cndhl_cndhl");
    const Json chosen = order("setCodPayment&selectCodpayment=1");
    EXPECT_NE(chosen["format_cod_fee"], "");

    // Settling the bill closes the order, and with it the choices of address, shipment and payment
    // made above.
    EXPECT_TRUE(DemoBill::of(visit).settle(visit, "cod_payment").isOK());
    addToCart("pid=1077");
    const Json next = order("getCartResult");
    EXPECT_EQ(next["default_shipping_country_code"], "US");
    EXPECT_EQ(next["cart_items"].at(0)["defaultShip"], "airmail_airmail");
    EXPECT_EQ(next["format_cod_fee"], "");
    // The address alone does not bring the fee back, as the payment has not been chosen again.
    order(QString("selectCartAddress&addr_id=") + DemoAddressBook::inEmirates);
    EXPECT_EQ(order("getCartResult")["format_cod_fee"], "");
}

TEST_F(Shop, ARemovedGroupTakesItsWishesAlong) {
    DemoWishes wishes;
    const QString group = wishes.addGroup("Garden");
    wishes.add("1001");
    wishes.add("1002");
    // Naming a group for a wish that exists already moves it there, so the default group keeps
    // only 1002.
    wishes.add("1001", group);
    EXPECT_FALSE(wishes.removeGroup(DemoWishes::defaultGroup));
    EXPECT_EQ(wishes.removeGroup(group), QStringList{"1001"});
    // The group no longer exists, so the wish falls back to the default one.
    wishes.add("1003", group);
    EXPECT_THAT(wishes.productIds(DemoWishes::defaultGroup), ElementsAre("1003", "1002"));
}

TEST_F(Shop, AnOrderTakesItsPiecesFromTheStockUntilItIsCancelled) {
    DemoOrders& orders = mia().orders;
    // Refers to the shop's own stock: what is set here is what the order finds, and what the order
    // takes shows here. One lamp missing for the demo cart is enough to refuse the whole order.
    int& lamps = catalog().find("1004")->stock["CN"];
    lamps = 0;
    EXPECT_FALSE(orders.place(mia().cart, catalog(), startDate()));

    lamps = 1;
    // Has to be read before the order is placed, since that empties the cart.
    const double total = mia().cart.total();
    const DemoOrder* order = orders.place(mia().cart, catalog(), startDate());
    ASSERT_TRUE(order);
    EXPECT_EQ(order->total, total);
    EXPECT_EQ(lamps, 0);
    EXPECT_EQ(mia().cart.pieces(), 0);

    // An order that has moved on one step can still be cancelled, but only once, and a cancelled
    // one moves no further.
    EXPECT_TRUE(orders.advance(order->id));
    EXPECT_TRUE(orders.cancel(order->id, catalog()));
    EXPECT_FALSE(orders.cancel(order->id, catalog()));
    EXPECT_FALSE(orders.advance(order->id));
    EXPECT_FALSE(orders.cancel(orders.all().last().id, catalog()));
    // One and not two, although cancel() was called twice for this order.
    EXPECT_EQ(lamps, 1);
}

TEST_F(Shop, RatesAndSmartCategoriesComeAsTheAppReadsThem) {
    const Json rates = ask("com=detail&t=getCurrencyRate");
    // The entry is a list whose places count: the rate comes first, the currency's name second.
    EXPECT_EQ(rates["rate"]["JPY"], Json::list({110, "JPY", 0, 0}));
    EXPECT_EQ(rates["currencyLoss"], 1);
    EXPECT_EQ(ask("com=cate&t=getCatTree&lang=de-DE&v=2")["result"].at(0)["n"], "Elektronik");
}

}  // namespace
