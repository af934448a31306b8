/*
 * Gives tests of the home screen their shared tools: canned index replies, a start with a login
 * already stored, and helpers that act on the running app. Posting and scrolling settle the app
 * before they return, so a test can check the screen on its next line.
 */
#pragma once

#include "app/core/app_state.h"
#include "app/core/i_context.h"
#include "app/core/notify.h"
#include "app/net/kq_cloud.h"
#include "demo/records/customers.h"
#include "platform/core/notifications.h"
#include "platform/store/keychain.h"
#include "tests/support/blank_screen.h"
#include "tests/support/shopper_test.h"
#include "toolkit/lists/collection_view.h"
#include "user/kq_user.h"
#include "user/user_keys.h"

// The app on its home screen.
class HomeTest : public ShopperTest {
protected:
    static constexpr auto indexPath = "/index.php?com=index&t=getIndexData";
    static constexpr auto pagePath = "/index.php?com=index&t=showRecommendation";

    static IContext* ctx() { return IContext::getCtx(); }
    Ref<CollectionView> list() { return app.find<CollectionView>("MainCollectionView"); }

    // Index data of these keys alone.
    void replyIndex(Json data) { shop.reply(indexPath, success(data.set("isLogin", 0))); }

    QString bannerPicture() const { return shop.address("images", "/images/banner/750x200/en/deals.jpg"); }

    // The demo customer's login is stored, as after an earlier run.
    static StartOptions withStoredLogin() {
        // The login is stored when the prepare callback runs, not when these options are built.
        return {.prepare = [] { storeLogin(); }};
    }

    // Carried is deduced from the notification, but only the name is passed on, so the payload's
    // type is not checked against it.
    template <class Carried>
    void post(const Notification<Carried>& notification, const Payload& payload = {}) {
        Notifications::post(notification.name, payload);
        app.settle();
    }

    void scrollTo(double y) {
        list()->setContentOffset({0, y});
        app.settle();
    }
};
