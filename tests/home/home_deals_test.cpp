/*
 * Puts the flash deal strip, the preorder strip and the middle banner of the home screen onto a
 * plain page and checks their heights, texts, links and logged events. place() sets up one
 * navigation controller for the test and stacks each module below the former, so taps can open
 * real screens and come back. The products are made up by deals(), where each number shown on
 * screen tells which product it belongs to. Heights are compared exactly, as the home screen is
 * built from modules of different height.
 */
#include "app/core/kq_language.h"
#include "app/core/notify.h"
#include "home/home_flashdeal_view.h"
#include "home/home_middle_banner_view.h"
#include "home/home_preorder_view.h"
#include "platform/core/notifications.h"
#include "product/page/prod_detail_new_view_controller.h"
#include "routing/web/web_view_controller.h"
#include "tests/support/context_view_test.h"
#include "tests/support/logged_events.h"
#include "tests/support/test_kits.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/text/label.h"
#include "user/language/language_handler.h"

namespace {

constexpr double headerBottom = 55;
// Half of a width of 375 and 45 more, which is 232.5. Three deals in two columns need two rows, so
// their strip is 55 + 2 * 232.5 = 520 high.
constexpr double rowHeight = 375.0 / 2 + 45;

class HomeDeals : public ContextViewTest {
protected:
    template <class T>
    Ref<T> place(const Ref<T>& module) {
        // Only the first module sets up the controller; later ones join the same page.
        if (!ctx()->rootNavController) {
            ctx()->rootNavController = app.show(make<NavigationController>(make<ViewController>()));
            ctx()->rootNavController->setBarHidden(true);
        }
        const Ref<View> page = ctx()->rootNavController->screens().first()->view();
        // Starts below the last module, but not higher than 20, so that modules do not cover each
        // other and can be tapped.
        module->setY(std::max(20.0, page->lastSubviewBottom()));
        return page->addSubview(module);
    }

    Json deals(int count) const {
        Json products = Json::list();
        // Product 2, for example, costs US$2.99, is 30% off, and has 2000 pieces left and 22
        // preorders. The first has a discount of 0, for which no badge may appear.
        for (int number = 1; number <= count; ++number)
            products.append({{"products_id", number},
                             {"image_url", shop.address("images", "/images/banner/300x300/en/deals.jpg")},
                             {"format_final_price", QString("US$%1.99").arg(number)},
                             {"format_products_price", QString("US$%1.50").arg(10 + number)},
                             {"discount", 30 * (number - 1)},
                             {"products_left", 1000 * number},
                             {"preorder_num", 11 * number}});
        return products;
    }

    // Looks at the end of the log, so an event from an earlier tap does not count.
    bool wasReported(const QString& event) { return loggedEvents("Home ").endsWith(event); }

    TestKits kits;
};

TEST_F(HomeDeals, AStripIsAsHighAsItsRowsAndOnlyFlashDealsHideWithoutAny) {
    const auto flash = place(make<HomeFlashdealView>(deals(3)));
    const auto preorders = place(make<HomePreorderView>(deals(1)));
    EXPECT_EQ(flash->height(), headerBottom + 2 * rowHeight);
    for (const char* text : {"US$2.99", "2000 pcs left"}) EXPECT_TRUE(app.sees(text));
    EXPECT_TRUE(app.seesPart("30%"));
    EXPECT_FALSE(app.sees("0%\nOFF"));

    // An empty list, null and an object that is no list all mean that there are no products. The
    // flash deals then disappear, while the preorders keep their header of 55.
    for (const Json& nothing : {Json::list(), Json::null(), Json{{"id", 1}}}) {
        flash->updateProds(nothing, false);
        preorders->updateProds(nothing, false);
        EXPECT_EQ(flash->height(), 0);
        EXPECT_FALSE(app.sees("Flash Deals"));
        EXPECT_EQ(preorders->height(), headerBottom);
    }
    // A strip that was hidden has to come back, without the tiles of its former products.
    flash->updateProds(deals(1), false);
    EXPECT_TRUE(app.sees("1000 pcs left"));
    EXPECT_FALSE(app.sees("2000 pcs left"));
}

TEST_F(HomeDeals, TapsOpenTheProductOrTheWholeList) {
    place(make<HomeFlashdealView>(deals(2)));
    place(make<HomePreorderView>(deals(2)));
    const struct {
        const char *target, *screen, *event;
    } cases[] = {{"Flash Deals", "NewFlashDealViewController", "Home Flashdeal_More"},
                 {"Preorder", "PreorderViewController", "Home Preorder_More"},
                 {"2000 pcs left", "ProdDetailNewViewController", "Home Flashdeal_Prod"},
                 {"22 preorders", "ProdDetailNewViewController", "Home Preorder_Prod"}};
    for (const auto& expected : cases) {
        app.tap(expected.target);
        app.waitForScreens();
        EXPECT_EQ(app.top()->className(), expected.screen);
        EXPECT_TRUE(wasReported(expected.event));
        // Both product targets belong to number 2. On the other screens the cast gives null and
        // the check is skipped.
        if (const auto page = app.top<ProdDetailNewViewController>()) EXPECT_EQ(page->getProdId(), "2");
        // Back without animation, so that the next target can be tapped at once.
        ctx()->rootNavController->pop(false);
    }
}

TEST_F(HomeDeals, TheHeaderFollowsTheLanguageAndItsDirection) {
    place(make<HomeFlashdealView>(deals(2)));
    place(make<HomePreorderView>(deals(2)));
    for (const QString language : {"en-GB", "de-DE", "jp-JP", "ar-AR"}) {
        SCOPED_TRACE(qPrintable(language));
        // Language, texts and direction are all set before the notification, so whoever hears it
        // already finds the new ones.
        LanguageHandler::setLanguageKey(language);
        KQLanguage::setLanguage(language);
        RTLHelper::initRTL();
        Notifications::post(Notify::languageChange);
        for (const char* name : {"FlashdealStrip", "PreorderStrip"})
            app.find<HomeDealStrip>(name)->updateProds(deals(2), false);
        app.keepPicture("deals-" + language);
        const auto title = app.find<Label>(KQLanguage::get("LABEL.HOME.FLASHDEAL"));
        const auto more = app.find<Label>(KQLanguage::get("MORE.GO"));
        ASSERT_TRUE(title && more);
        EXPECT_FALSE(title->isCutOff() || more->isCutOff());
        // The margin is 10 on both sides: 375 - 10 = 365. In Arabic title and link change places.
        EXPECT_EQ((language == "ar-AR" ? more : title)->x(), 10);
        EXPECT_EQ((language == "ar-AR" ? title : more)->right(), 365);
    }
}

TEST_F(HomeDeals, TheMiddleBannerGrowsToItsPictureAndOpensItsLink) {
    const QString link = shop.address("web", "/some-campaign.html");
    QList<double> heights;
    const auto banner = [&](const QString& picture) {
        const auto view =
            place(make<HomeMiddleBannerView>(Json{{"banner_image", shop.address("images", picture)}, {"url", link}}));
        // Has to be set before settle() lets the picture arrive, or its height would go unheard.
        view->middleBannerLoadSuccess = [&](double height) { heights.append(height); };
        app.settle();
        return view;
    };
    EXPECT_EQ(banner("/missing.jpg")->height(), 0);
    const auto shown = banner("/images/banner/750x200/en/deals.jpg");
    // At a width of 375 the picture of 750 x 200 is 100 high, and the banner adds 10. The single
    // entry also shows that the missing picture has reported nothing.
    EXPECT_EQ(heights, QList<double>{110});
    app.tap(shown);
    app.waitForScreens();
    ASSERT_TRUE(app.top<WebViewController>());
    EXPECT_EQ(app.top<WebViewController>()->url(), link);
}

}  // namespace
