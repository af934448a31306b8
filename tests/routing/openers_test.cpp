#include "account/service/chat_view_controller.h"
#include "app/core/app_state.h"
#include "app/core/i_context.h"
#include "app/core/notify.h"
#include "app/net/cookie_utils.h"
#include "demo/records/customers.h"
#include "home/wishes/right_wish_new_view_controller.h"
#include "platform/core/notifications.h"
#include "platform/device/pasteboard.h"
#include "product/page/prod_detail_new_view_controller.h"
#include "routing/route_handler.h"
#include "routing/web/google_translate_view.h"
#include "tests/support/app_test.h"
#include "tests/support/blank_screen.h"
#include "tests/support/logged_events.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/screens/screen_registry.h"
#include "toolkit/window/window.h"
#include "user/kq_user.h"
#include "user/login/login_view_controller.h"
#include "user/user_keys.h"

namespace {

class Openers : public AppTest {
protected:
    void SetUp() override {
        AppTest::SetUp();
        app.start();
        app.waitForScreens();
    }
    static IContext& ctx() { return *IContext::getCtx(); }
    static Ref<NavigationController> stack() { return ctx().rootNavController; }
    Ref<ViewController> arrived() {
        app.waitForScreens();
        return app.top();
    }
};

TEST_F(Openers, AGuestLogsInFirstAndACustomerGoesStraightOn) {
    const Callback<> gates[] = {
        &RouteHandler::openOrderList,
        [] { RouteHandler::loginThenGoToVC(makeScreen("MyOrdersViewController")); },
        [] { RouteHandler::loginThenBlock([] { stack()->push(makeScreen("MyOrdersViewController")); }); },
    };
    for (const Callback<>& gate : gates) {
        ctx().user->logout();
        ctx().user->usermail = DemoCustomer::demoEmail;
        gate();
        ASSERT_TRUE(arrived().as<LoginViewController>());
        app.type("LoginPass", DemoCustomer::demoPassword);
        app.tap("LoginSubmit");
        EXPECT_EQ(arrived()->className(), "MyOrdersViewController");
        stack()->pop(false);

        gate();
        EXPECT_EQ(arrived()->className(), "MyOrdersViewController");
        EXPECT_EQ(stack()->screens().size(), 2);
        stack()->pop(false);
    }
}

TEST_F(Openers, TheCartIsOpenedOnceAndAfterThatReturnedTo) {
    EXPECT_FALSE(RouteHandler::backHasViewController("CartViewController"));
    RouteHandler::goShopcart();
    const Ref<ViewController> lowest = arrived();
    EXPECT_EQ(lowest->className(), "CartViewController");
    stack()->setScreens(stack()->screens() << makeScreen("CartViewController") << make<BlankScreen>());
    RouteHandler::goShopcart();
    EXPECT_EQ(arrived(), lowest);
    EXPECT_EQ(stack()->screens().size(), 2);
}

TEST_F(Openers, TheOldCartPretendsAnOldVersionOnlyForDevelopers) {
    RouteHandler::goShopcartOld();
    EXPECT_EQ(arrived()->className(), "ShopCartNewViewController");
    EXPECT_FALSE(CookieUtils::getCookieValues({"app_version"}).contains("app_version=4.1.0"));
    ctx().ENVS_DEBUG_APP_LEVEL = 1;
    RouteHandler::goShopcartOld();
    EXPECT_TRUE(CookieUtils::getCookieValues({"app_version"}).contains("app_version=4.1.0"));
}

TEST_F(Openers, OneNewsletterLinkYieldsOneEvent) {
    RouteHandler::openProdDetail("1001");
    EXPECT_EQ(arrived().as<ProdDetailNewViewController>()->getProdId(), "1001");
    ctx().state->isEDMEmailOpen = true;
    RouteHandler::openProdDetailFromJson({{"products_id", 1002}});
    EXPECT_EQ(arrived().as<ProdDetailNewViewController>()->getProdId(), "1002");
    RouteHandler::openMyAccount();
    EXPECT_EQ(loggedEvents("Email_"), QStringList{"Email_Product_Detail"});
}

TEST_F(Openers, TheWishListOpensOnItsSideInEitherDirection) {
    for (const char* language : {"en-GB", "ar-AR"}) {
        app.restart({.userDefaults = {{UserKey::language, language}}});
        app.waitForScreens();
        RouteHandler::openWishListRight();
        clock.advance(1);
        EXPECT_TRUE(app.top<RightWishNewViewController>()) << language;
    }
}

TEST_F(Openers, ThereIsOneChatAndItSlidesInAboveTheScreens) {
    RouteHandler::openLiveChatView("cart");
    const Ref<ChatViewController> chat = ctx().chatView;
    clock.advance(0.3);
    EXPECT_EQ(chat->superview(), stack()->view());
    EXPECT_EQ(chat->x(), 0);
    RouteHandler::openLiveChatView("order", "77");
    EXPECT_EQ(ctx().chatView, chat);
}

TEST_F(Openers, ATranslatedTextIsCopiedWhichIsSaidTheFirstTimeOnly) {
    RouteHandler::openTranslateView("Hallo");
    const Ref<GoogleTranslateView> translation = ctx().translateView;
    clock.advance(0.5);
    EXPECT_TRUE(app.seesPart("Copied"));
    clock.advance(2);
    RouteHandler::openTranslateView("Bonjour");
    clock.advance(0.5);
    EXPECT_FALSE(app.seesPart("Copied"));
    EXPECT_EQ(Pasteboard::text(), "Bonjour");
    EXPECT_EQ(ctx().translateView, translation);
    RouteHandler::closeFloatingViews();
    EXPECT_FALSE(ctx().translateView || translation->superview());
}

}  // namespace
