/*
 * Checks that the wished product ids held on the device follow the shop's list, and when the shop
 * is asked for it. Tests set the shop's answer, drive WishHandler and move a simulated clock, then
 * read the ids or count the requests. What is on disk outlives a restart, so a second start shows
 * what was kept.
 */
#include "home/wishes/wish_handler.h"

#include "app/core/i_context.h"
#include "app/core/notify.h"
#include "platform/core/notifications.h"
#include "platform/store/disk_cache.h"
#include "product/product_handler.h"
#include "tests/support/context_test.h"
#include "user/kq_user.h"

namespace {

using testing::UnorderedElementsAre;

constexpr auto idsPath = "/index.php?com=customer&t=getWishlistId";

class WishedProducts : public ContextTest {
protected:
    void load(const Json& productIds) {
        shop.reply(idsPath, {{"code", "00"}, {"result", productIds}});
        WishHandler::reloadFromShop();
        clock.advance(10);
    }

    // A start asks the shop only after ten seconds, so the clock has to move that far for the
    // request to go out.
    void startAgain() {
        restart();
        WishHandler::initRemoateWishlistIds();
        clock.advance(10);
    }
};

TEST_F(WishedProducts, TheShopIsAskedAfterTenSecondsAndItsListIsKept) {
    QStringList announced;
    Notifications::observe(Notify::wishProductReset, [&](const QString& id) { announced.append(id); });
    // One id is text and one a number; both come out as text. A missing code is no failure, unlike
    // a code of "05".
    shop.reply(idsPath, {{"result", Json::list({"7", 12})}});
    WishHandler::addProdId("3");
    WishHandler::initRemoateWishlistIds();
    clock.advance(9.9);
    EXPECT_FALSE(WishHandler::isProdInWish("3"));
    EXPECT_EQ(shop.requests(idsPath).count(), 0);
    clock.advance(0.2);
    EXPECT_EQ(announced, QStringList({"7", "12"}));
    EXPECT_EQ(shop.requests(idsPath).last().param("device_id"), ctx()->user->deviceId);

    startAgain();
    EXPECT_THAT(WishHandler::wishlistIds(), UnorderedElementsAre("7", "12"));
    EXPECT_EQ(shop.requests(idsPath).count(), 1);
}

TEST_F(WishedProducts, AnEmptyListIsAListToo) {
    load(Json::list({7}));
    load(Json::list());
    // The two loads make both requests. A third would mean that a kept empty list was taken for no
    // list.
    startAgain();
    EXPECT_TRUE(WishHandler::wishlistIds().isEmpty());
    EXPECT_EQ(shop.requests(idsPath).count(), 2);
}

TEST_F(WishedProducts, AfterAFailureTheNextStartAsksAgainAlsoWhenAProductWasSaved) {
    shop.fail(idsPath, 503);
    startAgain();
    // Code "05" makes this a failure despite its empty list. Were that list kept, the next start
    // would not ask and 7 would not arrive.
    shop.reply(idsPath, {{"code", "05"}, {"result", Json::list()}});
    startAgain();
    WishHandler::addProdId("3");
    WishHandler::saveWishListToCache();
    shop.reply(idsPath, {{"code", "00"}, {"result", Json::list({3, 7})}});
    startAgain();
    EXPECT_THAT(WishHandler::wishlistIds(), UnorderedElementsAre("3", "7"));
}

TEST_F(WishedProducts, WhatWasSavedWithoutTheShopsListIsNotTakenForTheWhole) {
    const auto saveOne = [] { WishHandler::announceChange({{"products_id", 3}}, true); };
    load(Json::list({7}));
    WishHandler::forgetOnLogout();
    saveOne();
    startAgain();
    EXPECT_TRUE(WishHandler::isProdInWish("7"));

    // No initRemoateWishlistIds runs before this save. If 3 alone were written as the whole list,
    // the next start would miss 7.
    restart();
    saveOne();
    startAgain();
    EXPECT_TRUE(WishHandler::isProdInWish("7")) << "a start by a link does not load the wishes";
}

TEST_F(WishedProducts, AListOlderThanAChangeIsAskedForAgain) {
    shop.hold(idsPath);
    load(Json::list({3, 7}));
    // The request has to be under way before 7 is taken off; its answer is then out of date and a
    // second request follows.
    settle();
    WishHandler::announceChange({{"products_id", 7}}, false);
    shop.reply(idsPath, {{"result", Json::list({3})}});
    shop.release(idsPath);
    settle();
    EXPECT_THAT(WishHandler::wishlistIds(), UnorderedElementsAre("3"));
    EXPECT_EQ(shop.requests(idsPath).count(), 2);

    shop.hold(idsPath);
    load(Json::list({3}));
    settle();
    ProductHandler::priceAlertSaveWishList("8");
    shop.reply(idsPath, {{"result", Json::list({3, 8})}});
    shop.release(idsPath);
    settle();
    EXPECT_THAT(WishHandler::wishlistIds(), UnorderedElementsAre("3", "8")) << "a price alert adds its product";
}

TEST_F(WishedProducts, ALogoutLeavesNothingOfTheCustomer) {
    load(Json::list({7}));
    WishHandler::forgetOnLogout();
    EXPECT_FALSE(WishHandler::isProdInWish("7"));
    EXPECT_FALSE(DiskCache().has("wishlistIds"));

    shop.hold(idsPath);
    load(Json::list({7}));
    IContext::getCtx()->user->logout();
    WishHandler::forgetOnLogout();
    // The request began before the logout, so its late answer must not put 7 back.
    shop.release(idsPath);
    settle();
    EXPECT_FALSE(WishHandler::isProdInWish("7"));
}

}  // namespace
