// Whatever can be tapped on the first screens leads somewhere, and back again.

#include "home/menu/menu_key.h"
#include "home/wishes/wish_button.h"
#include "tests/walk/customer_test.h"
#include "ui/cells/prod_cell.h"

namespace {

class DeadEnds : public CustomerTest {
protected:
    // The app runs in Arabic, which is why some targets below are given as Arabic labels.
    void SetUp() override {
        startIn("ar-AR");
        clock.advance(patience);
    }

    // Compares the screen itself and not its class, so a second copy of the same page would not
    // count as having come back.
    void expectToLeadOnAndBack(const Target& what) {
        SCOPED_TRACE(qPrintable(what.name));
        const Ref<ViewController> origin = app.top();
        tap(what);
        expectPageAndGoBack();
        EXPECT_EQ(app.top(), origin);
    }

    // Pages differ in how they are left, so the first control found decides. TopBackBtn comes last
    // and is not looked for beforehand.
    void expectPageAndGoBack() {
        if (app.find("Search.cancel")) return tap("Search.cancel");
        if (app.find("DetailBackPrevBtn")) return tap("DetailBackPrevBtn");
        if (app.find("WebPrev")) return tap(text("CLOSE"));
        tap("TopBackBtn");
    }
};

TEST_F(DeadEnds, NoneOnTheHomeScreen) {
    for (const Target& what : QList<Target>{"BannerCarousel", "NewUserStrip", "القسائم", "MiddleBanner",
                                            text("MORE.GO"), "FlashdealStrip", "StickBarSearch", "BottomCart"})
        expectToLeadOnAndBack(what);
}

// A row leads away from the menu, so the menu is opened anew for each. That TopMenuBtn can be
// tapped again shows that the way back worked.
TEST_F(DeadEnds, NoneInTheMenu) {
    for (const char* row : {"MenuHeader", "الطلبات المسبقة", MenuKey::orders, MenuKey::newsletter, MenuKey::hotCoupons,
                            MenuKey::promotions, MenuKey::blog, MenuKey::settings, MenuKey::contact}) {
        SCOPED_TRACE(row);
        tap("TopMenuBtn");
        tap(row);
        expectPageAndGoBack();
    }
}

TEST_F(DeadEnds, NoneInAListOrAmongTheWishes) {
    tap("HomeAllCategories");
    tap(text("ALL"));
    tap("TopRightItem");
    for (const Target& what : QList<Target>{"TopSearchBar", "BannerCarousel", inSight<ProdCell>().value(0)})
        expectToLeadOnAndBack(what);

    // Marks a product first, so that the wish list has an entry whose price alert and quick
    // purchase can be tapped. A product must be in sight here.
    tap(inSight<ProdCell>().value(0)->wishBtn);
    tap("TopBackBtn");
    tap("TopWishBtn");
    tap("WishListMode");
    tap("PriceAlert");
    EXPECT_TRUE(app.seesPart(text("LABEL.PRICE.REMINDER")));
    tap("QuickBuy");
    tap(text("CANCEL"));
    EXPECT_TRUE(app.find("WishListMode"));
}

// Cancelling an outside login must lead back to the very same login screen, ready for the next
// one.
TEST_F(DeadEnds, NoneOnTheLoginScreen) {
    tap("NewUserStrip");
    tap(text("MENU.LOGIN"));
    const Ref<ViewController> login = app.top();
    for (const char* key : {"LOGIN.WITH.FACEBOOK", "LOGIN.WITH.GOOGLE", "LOGIN.WITH.VK"}) {
        SCOPED_TRACE(key);
        tap(text(key));
        tap(text("CANCEL"));
        EXPECT_EQ(app.top(), login);
    }
}

}  // namespace
