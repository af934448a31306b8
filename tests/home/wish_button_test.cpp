/*
 * Checks the heart buttons that save a product to the wishlist: what a tap sends, how the other
 * hearts follow, and what they show when a reply is late, refused or lost. All of them depend on
 * the handler's set of saved ids, of which a copy lies in the disk cache. Each test places its
 * buttons on a blank page and arranges the shop's replies before it taps. Holding or dropping a
 * reply decides what can happen between the tap and its outcome.
 */
#include "home/wishes/wish_button.h"

#include "app/core/notify.h"
#include "demo/records/catalog.h"
#include "home/wishes/wish_handler.h"
#include "platform/core/notifications.h"
#include "platform/store/disk_cache.h"
#include "tests/support/context_test.h"
#include "tests/support/test_app.h"
#include "toolkit/controls/spinner.h"
#include "toolkit/screens/navigation_controller.h"
#include "user/kq_user.h"
#include "user/login/login_view_controller.h"

namespace {

constexpr auto addPath = "/index.php?com=customer&t=addWishlist";
constexpr auto listPath = "/index.php?com=customer&t=getWishlistId";
constexpr auto deletePath = "/index.php?com=customer&t=deleteWishlist";

Json product(int productId, int savedBy = 0) {
    return {{"products_id", productId}, {"cate_id", "4011"}, {"wishlistAmount", savedBy}};
}

// The spinner is recognised as the topmost subview; the cast gives null for another kind of view.
// The button must have at least one subview.
bool isSpinning(const Ref<WishButton>& button) {
    return bool(button->subviews().last().as<Spinner>());
}

// Read from the disk cache and not from the handler, so a check of these ids is a check of what
// was stored.
QStringList savedIds() {
    return DiskCache().get("wishlistIds").keys();
}

class Hearts : public ContextTest {
protected:
    void SetUp() override {
        ContextTest::SetUp();
        for (const char* path : {addPath, deletePath}) shop.reply(path, {{"code", "00"}});
        // The stored ids are emptied before the handler is initialised, so that no test begins
        // with the hearts of another.
        DiskCache().set("wishlistIds", Json::dict());
        WishHandler::initRemoateWishlistIds();
        showPage();
    }

    void showPage() {
        page = make<ViewController>();
        page->view()->setBackground(Qt::white);
        ctx()->rootNavController = app.show(make<NavigationController>(page));
        ctx()->rootNavController->setBarHidden(true);
    }

    Ref<WishButton> place(const Ref<WishButton>& button, const Json& product) {
        // The count is taken before the button is added, so the buttons stand at 40, 105, 170 and
        // so on without overlapping.
        button->setY(40 + 65 * page->view()->subviews().size());
        page->view()->addSubview(button)->setCellProd(product);
        return button;
    }
    Ref<WishButton> card(int productId) { return place(WishButton::insideCard(), product(productId)); }
    Ref<WishButton> sentence(const Json& product) {
        return place(WishButton::afterProdDesc({0, 0, 375, 30}, product), product);
    }

    TestApp app;
    Ref<ViewController> page;
};

TEST_F(Hearts, AllHeartsOfAProductFollowOneTap) {
    const auto tapped = card(7), other = card(8);
    sentence(product(7, 3));
    EXPECT_TRUE(app.sees("Saved by 3 so far"));
    shop.hold(addPath);
    app.tap(tapped);
    // The second tap falls into the wait for the first reply and must do nothing: one request is
    // counted below.
    app.tap(tapped);
    EXPECT_TRUE(isSpinning(tapped));
    shop.release(addPath);
    // The number leaves the customer out: 3 others before the tap and still 3 after it. The
    // sentence was not tapped itself.
    EXPECT_TRUE(app.sees("Saved by you and 3 more"));
    EXPECT_TRUE(tapped->isAddedWishList() && !isSpinning(tapped));
    EXPECT_FALSE(other->isAddedWishList());
    EXPECT_EQ(savedIds(), QStringList{"7"});
    EXPECT_EQ(shop.requests(addPath).count(), 1);
    EXPECT_EQ(shop.requests(addPath).last().param("device_id"), ctx()->user->deviceId);

    app.tap(tapped);
    EXPECT_TRUE(app.sees("Saved by 3 so far"));
    EXPECT_EQ(shop.requests(deletePath).last().param("products_id"), "7");
    EXPECT_EQ(savedIds(), QStringList());
}

TEST_F(Hearts, ALateReplyBelongsToTheTappedProductNotToTheReusedOrGoneButton) {
    // The block drops the button before the replies are released, so they cannot depend on its
    // being there.
    shop.hold(addPath);
    {
        const auto button = card(7);
        app.tap(button);
        // A list reuses its buttons for other products. The spinner belongs to product 7 and has
        // to stop here, though the request for 7 goes on.
        button->setCellProd(product(8));
        EXPECT_FALSE(isSpinning(button));
        app.tap(button);
        button->setCellProd(product(9));
        button->removeFromSuperview();
    }
    shop.release(addPath);
    settle();
    EXPECT_THAT(savedIds(), testing::UnorderedElementsAre("7", "8"));
}

TEST_F(Hearts, ARefusedChangeIsToldAndChangesNothing) {
    const auto button = card(7);
    shop.reply(addPath, {{"code", "03"}, {"result", "The list is full"}});
    app.tap(button);
    clock.advance(0.5);
    EXPECT_TRUE(app.sees("The list is full"));
    EXPECT_FALSE(button->isAddedWishList() || isSpinning(button) || WishHandler::isProdInWish("7"));
    // A refused save must not use up one of a guest's free saves.
    EXPECT_EQ(ctx()->user->saveWishCount, 0);

    clock.advance(10);
    // The body is valid JSON but a list where an object is expected, so it counts as a failure,
    // not as a success without a message.
    shop.replyText(addPath, "[]");
    app.tap(button);
    EXPECT_FALSE(button->isAddedWishList() || isSpinning(button));

    shop.reply(addPath, success());
    app.tap(button);
    shop.drop(deletePath);
    // With the removal and the list both lost, nothing is known about the shop's state, and the
    // heart keeps what it showed before.
    shop.drop(listPath);
    app.tap(button);
    EXPECT_TRUE(button->isAddedWishList() && !isSpinning(button));
    EXPECT_EQ(savedIds(), QStringList{"7"});
}

TEST_F(Hearts, AfterALostAnswerTheyShowWhatTheShopHas) {
    const auto button = card(7);
    shop.drop(addPath);
    for (const bool isSaved : {true, false}) {
        // A lost answer leaves open whether the shop made the change, so the list decides. In the
        // first round it holds 7 and the heart goes on; in the second it holds only 5 and the
        // heart goes off.
        shop.reply(listPath, success(isSaved ? Json::list({5, 7}) : Json::list({5})));
        app.tap(button);
        EXPECT_EQ(button->isAddedWishList(), isSaved);
        EXPECT_FALSE(isSpinning(button));
        EXPECT_EQ(WishHandler::isProdInWish("7"), isSaved);
        // The heart is on now, so the next round's tap sends a removal, whose answer has to be
        // lost as well.
        shop.drop(deletePath);
    }
}

TEST_F(Hearts, OnAnOpenPageTheyGoWithTheCustomerAndTheNextOnesCome) {
    WishHandler::addProdId("7");
    const auto hers = card(7), his = card(8), tapped = card(9);
    shop.hold(addPath);
    app.tap(tapped);
    // The ids are forgotten before the logout is announced, because the hearts redraw from them on
    // hearing of it.
    WishHandler::forgetOnLogout();
    Notifications::post(Notify::userLogout);
    EXPECT_FALSE(hers->isAddedWishList());
    // A save under way outlives the logout: the spinner stays until the reply, which then switches
    // the heart on.
    EXPECT_TRUE(isSpinning(tapped));
    shop.release(addPath);
    settle();
    EXPECT_TRUE(tapped->isAddedWishList() && !isSpinning(tapped));

    shop.reply(listPath, success(Json::list({8})));
    WishHandler::reloadFromShop();
    clock.advance(10);
    EXPECT_TRUE(his->isAddedWishList() && !hers->isAddedWishList());
}

TEST_F(Hearts, AGuestsSixthSaveOffersTheLogin) {
    // With 4 saves behind him the guest may make a fifth. Taking that one back does not return the
    // save, so the next heart asks for the login and sends nothing.
    ctx()->user->saveWishCount = 4;
    const auto fifth = card(5), sixth = card(6);
    app.tap(fifth);
    app.tap(fifth);
    EXPECT_FALSE(fifth->isAddedWishList());
    app.tap(sixth);
    clock.advance(0.5);
    app.tap("OK");
    clock.advance(1);
    EXPECT_TRUE(app.top<LoginViewController>());
    EXPECT_EQ(shop.requests(addPath).count(), 1);

    ctx()->user->isLogined = true;
    ctx()->rootNavController->pop(false);
    app.tap(sixth);
    EXPECT_TRUE(sixth->isAddedWishList());
}

TEST_F(Hearts, ARemovalByIdLowersOnlyACountThatHeldTheCustomer) {
    sentence(product(7, 1));
    // The customer had not saved product 7, so its count of 1 belongs to someone else and stays.
    Notifications::post(Notify::wishProductRemoved, ProductOrId("7"));
    EXPECT_TRUE(app.sees("Saved by 1 so far"));

    const auto button = sentence(product(8));
    WishHandler::addProdId("8");
    Notifications::post(Notify::wishProductReset, "8");
    EXPECT_TRUE(app.sees("You saved this"));
    // Here the customer was the one counted, so the count goes from 1 back to 0.
    Notifications::post(Notify::wishProductRemoved, ProductOrId("8"));
    EXPECT_TRUE(app.sees("Be the first to save this"));
    EXPECT_FALSE(WishHandler::isProdInWish("8"));
    place(WishButton::insideDetail({0, 0, 187, 45}, product(8)), product(8));
    app.tap(button);
    EXPECT_TRUE(app.sees("(1)"));
}

TEST_F(Hearts, TheLargestCountSurvivesOneMoreWish) {
    // Adding the customer to INT_MAX would overflow an int. The total stays at 2147483647, and
    // without the customer 2147483646 others are left.
    app.tap(sentence(product(7, INT_MAX)));
    EXPECT_TRUE(app.sees("Saved by you and 2147483646 more"));
}

TEST_F(Hearts, EveryKindStaysInsideItsFrameAlsoWhenMirrored) {
    for (const QString language : {"en-GB", "ar-AR", "de-DE"}) {
        restart(language);
        showPage();
        const Json wished = product(7, 128);
        const QList<Ref<WishButton>> buttons = {
            make<WishButton>(), WishButton::insideCard(), WishButton::insideRow({0, 0, 40, 40}),
            WishButton::insideDetail({0, 0, 187, 45}, wished), WishButton::afterProdDesc({0, 0, 375, 30}, wished)};
        for (const Ref<WishButton>& button : buttons) place(button, wished)->rtlToParent();
        app.keepPicture("hearts-" + language);
        // All five show product 7, so one tap gives each its saved look, and the frames below are
        // checked in that state.
        app.tap(buttons[3]);
        app.keepPicture("hearts-saved-" + language);
        for (const Ref<WishButton>& button : buttons)
            for (const Ref<View>& child : button->subviews())
                EXPECT_TRUE(button->bounds().contains(child->frame())) << qPrintable(language);
    }
}

TEST_F(Hearts, TheDemoShopRemembersWhatAGuestSaved) {
    // From here the demo shop answers by itself instead of with the canned replies of SetUp.
    shop.recover();
    QString productId;
    shop.withState<DemoCatalog>([&](DemoCatalog& catalog) { productId = catalog.products().first().id; });
    app.tap(card(productId.toInt()));
    // Reading the ids back from the shop shows that the save was kept there and not only in the
    // app.
    WishHandler::reloadFromShop();
    clock.advance(10);
    EXPECT_EQ(savedIds(), QStringList{productId});
}

}  // namespace
