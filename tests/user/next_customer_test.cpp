// Two customers use the app one after the other.

#include "app/core/i_context.h"
#include "app/core/notify.h"
#include "cart/cart_requests.h"
#include "cart/saved/saved_product_list.h"
#include "demo/records/customers.h"
#include "home/wishes/wish_handler.h"
#include "tests/support/shopper_test.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/screens/screen_registry.h"
#include "user/kq_user.h"

namespace {

class NextCustomer : public ShopperTest {
protected:
    static IContext& ctx() { return *IContext::getCtx(); }
    static KQUser& user() { return *ctx().user; }

    void open(const QString& screen) {
        ctx().rootNavController->push(makeScreen(screen));
        app.waitForScreens();
    }
};

TEST_F(NextCustomer, AnAnswerThatComesAfterTheLogoutTellsAndChangesNothing) {
    const auto tap = [this](const char* screen, const char* button) {
        return [=, this] {
            open(screen);
            app.tap(button);
        };
    };
    const QString add = "/index.php?com=ajax&t=addToCart", wish = "/index.php?com=customer&t=addWishlist";
    const struct {
        QString slow;
        std::function<void()> ask;
    } cases[] = {
        {SavedProductList::loadPath, [this] { open("CartViewController"); }},
        {wish, tap("CartViewController", "CartWish")},
        {"/index.php?com=shopcart&t=moveTempToCart", tap("MySaveForLaterViewController", "QuickBuy")},
        {CartRequests::loadPath,
         [&] {
             shop.cutShort(add);
             Notifications::post(Notify::quickAddCart, Json{{"pid", "1077"}, {"qty", 1}});
         }},
        {add,
         [] {
             Notifications::post(Notify::quickAddCart, Json{{"pid", "1077"}, {"qty", 1}});
         }},
    };
    app.start();
    for (const auto& [slow, ask] : cases) {
        SCOPED_TRACE(qPrintable(slow));
        logIn();
        addToCart("1004");
        addToCart("1005");
        shop.withState<DemoCustomers>([](DemoCustomers& all) {
            DemoCart& cart = all.find(DemoCustomer::demoEmail)->cart;
            cart.saveForLater(cart.rows().first().id);
        });
        shop.hold(slow);
        ask();
        app.settle();
        ASSERT_FALSE(shop.requests(slow).isEmpty());
        Notifications::post(Notify::forceLogout);
        clock.advance(9);
        ASSERT_FALSE(user().isLogined);
        const QStringList seen = app.texts();
        shop.recover();
        app.settle();
        EXPECT_EQ(app.texts(), seen);
        EXPECT_EQ(user().shopcartNum, 0);
        EXPECT_TRUE(WishHandler::wishlistIds().isEmpty());
    }
}

}  // namespace
