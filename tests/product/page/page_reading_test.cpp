/*
 * Runs product pages against a demo shop and checks them as a reader meets them: pictures,
 * scrolling, description, links, menus, banners and price alerts. A test scripts the shop's
 * replies or the app's settings where it needs to, opens a page, taps or scrolls, moves the test
 * clock on, and reads back views, requests, logged events or calls to outside apps. App, shop and
 * clock keep their state from step to step, so a later expectation depends on every tap and second
 * before it. Replies have to be in place before the step that asks for them.
 */
#include "account/service/chat_view_controller.h"
#include "app/core/app_state.h"
#include "app/core/notify.h"
#include "home/wishes/wish_handler.h"
#include "platform/device/device.h"
#include "platform/device/pasteboard.h"
#include "product/page/detail_bottom_banners.h"
#include "product/page/detail_links.h"
#include "product/page/detail_top_prod_imgs_banner.h"
#include "product/product_price_watcher.h"
#include "routing/route_handler.h"
#include "tests/product/page/page_test.h"
#include "tests/support/logged_events.h"
#include "toolkit/controls/endless_scroll.h"
#include "toolkit/media/photo_browser.h"
#include "toolkit/pictures/image_view.h"
#include "toolkit/web/web_view.h"
#include "ui/base/paged_products.h"
#include "ui/drawer/drawer_controller.h"

namespace {

constexpr auto showRelate = "/cdn.html?com=detail&t=showRelate";
constexpr auto getNewBanners = "/index.php?com=cate&t=getNewBanners";

class PageReading : public PageTest {
protected:
    // Looked up afresh at each call, so it follows the page that is open now. A test that needs
    // the same banner after something covers it must keep the Ref.
    Ref<DetailTopProdImgsBanner> pictures() { return app.find<DetailTopProdImgsBanner>("ProdSlideShow"); }
    Ref<ImageView> currentPicture() { return pictures()->getCurrentItemView()->subviews().first().as<ImageView>(); }
    // How far the picture's own top edge lies below the banner's: 0 at rest, and more while
    // scrolling holds the picture back.
    double pictureTop() { return currentPicture()->convert(QPointF(), pictures()).y(); }
    QString picture(const QString& file) { return shop.address("images", "/thumb/view/square/" + file); }

    // The addresses of their pictures.
    QStringList bottomBanners() {
        QStringList names;
        // Subviews that are not image views are passed over, so the list holds pictures in subview
        // order, which the tests compare as display order.
        for (const Ref<View>& view : app.find("ProdBottomBanners")->subviews())
            if (const auto banner = view.as<ImageView>()) names.append(banner->currentUrl());
        return names;
    }

    void swipePictures() {
        // A drag to the left brings the next picture. The second that follows lets the slide
        // finish before current() is read.
        app.drag("ProdSlideShow", {-250, 0});
        clock.advance(1);
    }
};

TEST_F(PageReading, TheCardsPictureComesFirstAndGrowsSharperInItsPlace) {
    app.start();
    const std::pair<const char*, QStringList> cases[] = {{"handbag-red-1.jpg", {"red-1", "red-2", "red-3"}},
                                                         {"handbag-red-3.jpg", {"red-3", "red-1", "red-2"}},
                                                         {"handbag-teal-1.jpg", {"teal-1", "red-1", "red-2", "red-3"}}};
    // The card's picture leads and the rest keep their order. One that the product already has is
    // moved, not repeated: red-3 gives red-3, red-1, red-2. Teal-1 is not among the three, so it
    // is put in front and the count shown becomes 4.
    for (const auto& [file, expected] : cases) {
        RouteHandler::openProdDetailFromJson({{"products_id", "1015"}, {"image_url", picture(file)}});
        clock.advance(1);
        EXPECT_EQ(pictures()->thumbImgs().replaceInStrings(QRegularExpression(".*handbag-|\\.jpg"), ""), expected);
        EXPECT_TRUE(app.sees(QString::number(expected.size())));
        // The card supplied a /thumb/ address. By now the same file has to be showing from
        // /large/square/, which proves the swap happened without changing the picture.
        EXPECT_TRUE(currentPicture()->currentUrl().endsWith(QString("/large/square/") + file));
        leave();
    }

    // Set between pages, so it has to take effect at the next open() without a restart. The two
    // keys differ in case, and 1017 is the product expected to match one of them.
    context().remoteConfig->remoteConfigLargeProdNameKeys = QString("drone,TENT");
    for (const auto& [id, size] : {std::pair{"1015", "/view/"}, {"1017", "/large/"}}) {
        open(id);
        EXPECT_TRUE(currentPicture()->currentUrl().contains(size)) << id;
        leave();
    }
}

TEST_F(PageReading, ThePicturesMoveOnUnlessTheyWereJustDraggedOrAreCovered) {
    open("1015");
    // With the second spent in open() this makes 16.5 seconds, enough for one move from picture 0
    // to 1.
    clock.advance(15.5);
    EXPECT_EQ(pictures()->current(), 1);
    clock.advance(10);
    swipePictures();
    // The drag came 10 seconds after the last check and took 1 to 2. Undisturbed, the next move
    // would fall due within these 5 seconds and wrap to 0, so a 2 here shows that the drag
    // restarted the wait.
    clock.advance(5);
    EXPECT_EQ(pictures()->current(), 2);
    clock.advance(14);
    // 20 seconds after the drag the pictures are moving again, and after the last of three comes
    // the first.
    EXPECT_EQ(pictures()->current(), 0);

    // A nudge during the rest must not leave them resting for ever.
    swipePictures();
    pictures()->autoSwipeThumbNext();
    clock.advance(1);
    const int nudged = pictures()->current();
    // The swipe alone would take 0 to 1, so any other value shows that the nudge moved the
    // pictures too. Where it lands is left open, and the checks below count on from there.
    EXPECT_NE(nudged, 1);
    clock.advance(15);
    EXPECT_EQ(pictures()->current(), (nudged + 1) % 3);

    // Kept before the tap, because pictures() searches the screen and the browser is about to
    // cover the banner.
    const Ref<DetailTopProdImgsBanner> covered = pictures();
    app.tap("ProdPictureCount");
    // Longer than the 15 seconds that brought a move above, so an unchanged index means that the
    // covered banner stands still.
    clock.advance(16);
    EXPECT_TRUE(app.find("Thumbnail3"));
    EXPECT_EQ(covered->current(), (nudged + 1) % 3);
}

TEST_F(PageReading, OnAPadTheTappedOneOfTwoPicturesOpens) {
    // Kind and size are given at start, before any page is laid out. At 768 wide two pictures fit
    // side by side, about 384 each: x = 190 falls in the left one and 580 in the right.
    app.start({.device = [](Device& device) {
        device.kind = Device::Kind::Pad;
        device.portraitSize = {768, 1024};
    }});
    open("1015");
    for (const int tapped : {1, 0}) {
        app.tapAt(pictures()->convert(QPointF(tapped == 0 ? 190 : 580, 200)));
        clock.advance(1);
        ASSERT_TRUE(app.top<PhotoBrowser>());
        EXPECT_EQ(app.top<PhotoBrowser>()->current(), tapped);
        // Closed without animation and settled, so that the next round finds the banner on the top
        // screen again.
        app.top()->dismiss(false);
        app.settle();
    }
}

TEST_F(PageReading, AChosenOptionShowsItsPictureOnItsOwnPageOnly) {
    const auto page = open("1015");
    const auto choose = [&](const QString& uuid, const QString& path) {
        // The page's uuid is part of the notification's name, so several open product pages do not
        // answer to each other's options. Posting under "other" must leave this page at picture 0.
        Notifications::post(Notify::productSwipeImgChange + uuid, path);
        app.settle();
    };
    choose("other", "square/handbag-red-3.jpg");
    EXPECT_EQ(pictures()->current(), 0);
    choose(page->getUuid(), "square/handbag-red-3.jpg");
    // Only the end of an address is posted. It is matched to the product's own red-1, red-2,
    // red-3, where red-3 has index 2.
    EXPECT_EQ(pictures()->current(), 2);
    choose(page->getUuid(), "square/handbag-teal-1.jpg");
    // A picture from outside the three is shown without adding a fourth, unlike the card's
    // picture, which does lengthen the list.
    EXPECT_EQ(pictures()->thumbImgs().size(), 3);
    EXPECT_TRUE(currentPicture()->currentUrl().endsWith("handbag-teal-1.jpg"));
}

TEST_F(PageReading, ScrollingSlowsThePictureAndOffersTheWayBack) {
    open("1015");
    scrollTo(100);
    clock.advance(2);
    // The picture moves at half the speed of the page: 100 scrolled leaves it 50 down in its
    // banner.
    EXPECT_EQ(pictureTop(), 50);
    EXPECT_FALSE(app.find("DetailBackTopBtn"));
    scrollTo(900);
    // Meanwhile another picture slides in.
    clock.advance(16);
    app.tap("DetailBackTopBtn");
    clock.advance(2);
    EXPECT_EQ(list()->contentOffset().y(), 0);
    // pictureTop() measures the picture that is current now, not the one that was shifted at 900.
    // The newcomer has to be back at 0 as well.
    EXPECT_EQ(pictureTop(), 0);
    EXPECT_FALSE(app.find("DetailBackTopBtn"));
}

TEST_F(PageReading, InNoDirectionDoesTheWayBackToTheTopCoverReadMore) {
    // One language reads from left to right and the other from right to left, so button and link
    // may change sides. The restart lays every screen out in the new direction.
    for (const QString language : {"en-GB", "ar-AR"}) {
        app.restart({.userDefaults = {{UserKey::language, language}}});
        open("1001");
        const auto more = app.find(text("LABEL.DETAIL.READMORE"));
        // Converting to the list gives a place in its content, not on the screen. Taking 560 away
        // puts the link 560 below the list's top edge, low enough to come near the button.
        scrollTo(more->convert(QPointF(), list()).y() - 560);
        clock.advance(2);
        app.keepPicture("read-more-" + language);
        const auto button = app.find("DetailBackTopBtn");
        ASSERT_TRUE(button);
        // Both rectangles are converted the same way first, since the link sits inside the
        // scrolling list and raw bounds could not be compared.
        EXPECT_FALSE(button->convert(button->bounds()).intersects(more->convert(more->bounds())))
            << qPrintable(language);
    }
}

TEST_F(PageReading, TheSizeChartPushesTheRestDownAndLeavesThePageWhereItIs) {
    open("1002");
    scrollTo(420);
    // Measured before the tap, as the later checks are all differences from the closed state.
    const double closed = app.find("ProdOptions")->height(), content = list()->contentSize().height();
    app.tap("SizeChartLink");
    app.keepPicture("size-chart");
    const double grown = app.find("ProdOptions")->height() - closed;
    EXPECT_GT(grown, 100);
    // The content must grow by exactly what the options grew. A smaller gain would mean that the
    // chart overlaps what follows, a larger one that it leaves a gap.
    EXPECT_EQ(list()->contentSize().height(), content + grown);
    EXPECT_EQ(list()->contentOffset().y(), 420);
    app.tap("SizeChartLink");
    EXPECT_EQ(list()->contentSize().height(), content);
}

TEST_F(PageReading, AnOpenDescriptionStartsNoWebPageUntilItsTableIsInSight) {
    app.start();
    // Needs the context that start() creates, and must come before open(), so that the page is
    // built with its description already open.
    context().state->detailPageDescOpenMode = 2;
    open("1001");
    const auto table = app.find<WebView>("WebView");
    ASSERT_TRUE(table);
    scrollTo(300);
    // The WebView exists from the start, but its widget, the costly part, is made only once
    // scrolling brings the table into view.
    EXPECT_FALSE(table->widget());
    scrollTo(table->convert(QPointF(), list()).y() - 300);
    app.keepPicture("description");
    EXPECT_TRUE(table->widget());
    // The table's place is worked out again after loading. If something above it had changed
    // height, this would no longer equal the offset scrolled to.
    EXPECT_EQ(list()->contentOffset().y(), table->convert(QPointF(), list()).y() - 300);
}

TEST_F(PageReading, EachShareButtonSharesThisProductItsOwnWay) {
    const auto share = [&](const char* button) {
        app.tap(button);
        clock.advance(2);
    };
    const auto opened = [&] { return kits.asked("otherApps.open").last()["address"].toText(); };
    open("1015");
    share("swhatsapp");
    // Guards opened(), which takes the last entry and needs at least one.
    ASSERT_FALSE(kits.asked("otherApps.open").isEmpty());
    EXPECT_TRUE(opened().startsWith(u"whatsapp:") && opened().contains(u"1015")) << qPrintable(opened());
    share("semail");
    EXPECT_TRUE(opened().startsWith(u"mailto:") && opened().contains(u"1015")) << qPrintable(opened());

    share("sfacebook");
    // Logged out, the tap shares nothing. The same button is tapped again after logging in, and
    // the count of 1 shows that the first tap was not carried out late.
    EXPECT_TRUE(kits.asked("facebook.shareLink").isEmpty());
    logInOnScreen();
    share("sfacebook");
    EXPECT_EQ(kits.asked("facebook.shareLink").size(), 1);
    clock.advance(5);
    share("ssys");
    EXPECT_TRUE(app.find("ShareSheet"));
}

TEST_F(PageReading, TheNameAndTheMenuLeadToSearchWishesChatAndHome) {
    // The menu button belongs to the product page, so whatever a choice opened has to be closed
    // before the next one. That is why search, drawer and chat are each dismissed below.
    const auto choose = [&](const char* key) {
        app.tap("DetailBottomOption");
        clock.advance(1);
        app.tap(text(key));
        clock.advance(1);
    };
    open("1015");
    choose("SEARCH");
    app.tap("Search.cancel");
    clock.advance(1);
    choose("PAGE.TITLE.RIGHT.WISH");
    const Ref<DrawerController> drawer = context().rootViewController->drawerController();
    EXPECT_EQ(drawer->openSide(), DrawerSide::Right);
    drawer->closeDrawerAnimated(false);
    choose("LIVE.CHAT");
    ASSERT_TRUE(context().chatView);
    context().chatView->tapClose();
    clock.advance(1);
    choose("MENU.HOME");
    EXPECT_EQ(app.top()->className(), "HomeViewController");

    // The last choice went to the home screen, so the page has to be opened again for its name.
    open("1015");
    app.tap("ProdName");
    clock.advance(1);
    app.tap("Clasp");
    app.tap("WordPicker.search");
    clock.advance(2);
    EXPECT_FALSE(app.top<ProdDetailNewViewController>());
    EXPECT_TRUE(app.find("Leather Top-Handle Bag with Gold Clasp"));
}

TEST_F(PageReading, TheGuaranteeOpensItsPagesAndTheSwitchTurnsCardsIntoRows) {
    open("1015");
    // Brings the row to 150 below the list's top edge, since the taps that follow go to points and
    // need it on the screen.
    scrollTo(app.find("GrantRow")->convert(QPointF(), list()).y() - 150);
    const auto row = app.find("GrantRow");
    // The last of its links, and a place beside them.
    for (const QPointF place : {QPointF(row->width() - 25, row->height() - 25), QPointF(20, 20)}) {
        app.tapAt(row->convert(place));
        clock.advance(1);
        EXPECT_EQ(app.top()->className(), "WebViewController");
        leave();
        EXPECT_TRUE(app.top<ProdDetailNewViewController>());
    }
    // mid(1) drops the one event logged ahead of these taps. The corner link logs the payment
    // method, the free space the guarantee.
    EXPECT_EQ(loggedEvents("Product_Detail").mid(1),
              (QStringList{"Product_Detail Payment_Method", "Product_Detail Guarantee"}));

    const auto related = list().as<PagedProducts>();
    EXPECT_FALSE(related->showsRows());
    app.tap("ListModeSwitcher");
    EXPECT_TRUE(related->showsRows());
}

TEST_F(PageReading, TheListEndsAfterOneMorePageWithTheBestBanners) {
    Json banners = Json::list();
    // Expected are top, bcart, sea: collection links first, in the order sent, then a product
    // link. "/collection-2-p-3" ranks as a collection although it also contains "-p-", and with
    // three places taken, player and fail are left out.
    for (const auto& [image, link] : {std::pair{"top", "/collection-1"},
                                      {"sea", "/a-p-1001.html"},
                                      {"fail", "/other"},
                                      {"bcart", "/collection-2-p-3"},
                                      {"player", "/b-p-1002.html"}})
        banners.append({{"banners_image", image}, {"banners_url", link}});
    shop.reply(getNewBanners, success(banners));
    open("1015");
    EXPECT_EQ(list()->count(), 10);
    app.scrollToEnd(listName);
    EXPECT_EQ(list()->count(), 20);
    // The first ten arrived with the product page, so the first request for more already asks for
    // page 2.
    EXPECT_EQ(shop.requests(showRelate).last().param("page"), "2");

    // Held back so that the scroll is over before the reply arrives. The list must then still
    // stand at its new end, with the banners in view.
    shop.hold(getNewBanners);
    app.scrollToEnd(listName);
    shop.release(getNewBanners);
    clock.advance(1);
    EXPECT_EQ(bottomBanners(), (QStringList{"top", "bcart", "sea"}));
    EXPECT_EQ(list()->contentOffset(), list()->maxOffset());
    app.scrollToEnd(listName);
    // One page and one set of banners in all: reaching the end again asks the shop for nothing.
    EXPECT_EQ(shop.requests(showRelate).count() + shop.requests(getNewBanners).count(), 2);
}

TEST_F(PageReading, AFailedPageLeadsToTheBannersAndOneWithNothingNewToTheEnd) {
    // Set before the app runs. openWith() resets the real-time address alone, so this failure
    // still stands when the list asks for more.
    shop.fail(showRelate, 503);
    openWith("1015", {{"relate", Json::list()}});
    EXPECT_FALSE(app.find("GrantRow") || app.sees(text("NO.DATA")));
    app.scrollToEnd(listName);
    EXPECT_EQ(bottomBanners().size(), 3);
    leave();

    // The number and the ready-made text disagree on purpose. The tap on US$3.40 below finds the
    // card only if its price is formatted from final_price.
    const Json only =
        Json::list({Json{{"products_id", "1020"}, {"final_price", 3.4}, {"format_final_price", "€9.99"}}});
    shop.reply(showRelate, success(only));
    openWith("1017", {{"relate", only}});
    // The reply repeats the one product already listed, so it adds nothing. Two pulls must neither
    // duplicate it nor leave the list loading.
    for (int pull = 0; pull < 2; ++pull) app.scrollToEnd(listName);
    EXPECT_EQ(list()->count(), 1);
    EXPECT_EQ(shop.requests(getNewBanners).count(), 1);
    EXPECT_FALSE(EndlessScroll::of(list())->isLoading());
    app.tap("US$3.40");
    EXPECT_EQ(app.top<ProdDetailNewViewController>()->getProdId(), "1020");
}

TEST_F(PageReading, BannersAreAskedForTheDeepestCategoryFirst) {
    app.start();
    // The path runs from the top category down. It is turned round, and a comma follows every id,
    // the last one too.
    EXPECT_EQ(DetailBottomBanners::getRandomCateId("5-12-40"), "40,12,5,");
}

TEST_F(PageReading, TheSummaryCountsReviewsAndAnswersAndLeadsToThem) {
    // An average of 0 hides the reviews even though the amount is 3. Looking for the part "Review"
    // rules out singular and plural alike.
    openWith("1015", {{"reviewAmount", {{"average", 0}, {"amount", 3}}}, {"discussion_num", Json{{"text_num", 1}}}});
    EXPECT_FALSE(app.seesPart("Review"));
    app.tap("1 Question");
    EXPECT_EQ(app.top()->className(), "ProdQuestionsViewController");
    app.waitForScreens();

    // With an empty reviewAmount the summary falls back to avg_score and review_amount, which is
    // where the 27 comes from.
    openWith("1017", {{"reviewAmount", Json::dict()}, {"avg_score", 4.5}, {"review_amount", 27}});
    app.tap("27 Reviews");
    EXPECT_EQ(app.top()->className(), "ProdReviewsViewController");
}

TEST_F(PageReading, LinksAreKnownByTheirBeginning) {
    app.start();
    // Case counts for the app's own words: CATE1729 opens a category while cate1729 does nothing
    // and leaves the home screen on top. It does not count for HTTP. ShippingGuide2 shows that
    // extra characters at the end are allowed.
    const struct {
        const char *link, *screen, *event;
    } cases[] = {{"CATE1729", "CategoryProdsViewController", "Cate_Path"},
                 {"cate1729", "HomeViewController", nullptr},
                 {"COPYPID", "HomeViewController", "Copy_PID"},
                 {"ShippingGuide2", "WebViewController", "Shipping_Guide"},
                 {"HTTP://www.shop.example/help/index.html", "WebViewController", nullptr}};
    QStringList events;
    for (const auto& [link, screen, event] : cases) {
        DetailLinks::didSelectLink(link, "1015", {});
        clock.advance(1);
        EXPECT_EQ(app.top()->className(), screen) << link;
        if (event) events.append(QString("Product_Detail ") + event);
        leave();
    }
    // Compared as a whole list, so a link without an expected event would fail here if it logged
    // one.
    EXPECT_EQ(loggedEvents("Product_Detail"), events);
    // Left by COPYPID, made from the product id passed along with the link.
    EXPECT_EQ(Pasteboard::text(), "id1015");
}

TEST_F(PageReading, APriceAlertHoldsOnceTheShopAgreesAndEndsWithTheWish) {
    constexpr auto setAlert = "/index.php?com=customer&t=setPriceAlert";
    const auto isSet = [&] { return bool(app.find(text("PRICE.ALERT.IS.SET"))); };
    open("1001");
    app.tap("WarehouseUK");
    shop.reply(setAlert, refusal("Not now"));
    app.tap("ProdPriceAlert");
    EXPECT_TRUE(app.sees("Not now"));
    // A refusal must undo nothing later: neither the alert nor the wish that comes with it may
    // appear before the shop agrees.
    EXPECT_FALSE(isSet() || app.find(text("SAVED")));

    shop.recover();
    app.tap("ProdPriceAlert");
    // The warehouse tapped at the beginning travels with the request, also after the refusal.
    EXPECT_EQ(shop.requests(setAlert).last().param("warehouse"), "UK");
    EXPECT_TRUE(isSet() && app.find(text("SAVED")));

    app.restart();
    open("1001");
    // The alert outlives a restart, so the tap that follows removes it instead of setting it
    // again.
    EXPECT_TRUE(isSet());
    app.tap("ProdPriceAlert");
    EXPECT_EQ(shop.requests("customer", "deletePriceAlert").last().param("products_id"), "1001");
    EXPECT_FALSE(isSet());

    app.tap("ProdPriceAlert");
    clock.advance(10);
    // Setting the alert saved the product as a wish, so this tap takes the wish away, and the
    // alert has to go with it.
    app.tap("ProdWishBtn");
    EXPECT_FALSE(isSet() || ProductPriceWatcher::isProdSub("1001"));

    app.tap("ProdPriceAlert");
    clock.advance(10);
    leave();
    // Here the wish ends while no page of the product is open, and the id comes as a number where
    // the page uses text. The alert must be gone all the same on the next visit.
    WishHandler::announceRemoved(Json::list({1001}));
    open("1001");
    EXPECT_FALSE(isSet());
}

}  // namespace
