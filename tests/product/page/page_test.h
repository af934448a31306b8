/*
 * Gives product page tests one way to open, scroll, read and leave a page in the demo shop. It
 * builds on the app, shop and clock of ShopperTest: open() takes the page from the app as it
 * stands, while openWith() first changes the shop's real-time reply and then hands over to open().
 * The helpers finish by settling the app or moving the clock where a change needs time to show.
 */
#pragma once

#include "app/core/i_context.h"
#include "app/core/kq_language.h"
#include "app/core/remote_config.h"
#include "demo/records/customers.h"
#include "platform/store/keychain.h"
#include "product/page/prod_detail_new_view_controller.h"
#include "tests/support/shopper_test.h"
#include "toolkit/lists/collection_view.h"
#include "toolkit/screens/navigation_controller.h"
#include "toolkit/text/label.h"
#include "user/user_keys.h"

class PageTest : public ShopperTest {
protected:
    static constexpr auto staticPart = "/cdn.html?com=detail&t=getDetailCDN";
    static constexpr auto realTimePart = "/index.php?com=data&t=getDetailDynamic";
    static constexpr auto getStock = "/index.php?com=ajax&t=getStock";
    static constexpr auto listName = "DetailMainCollectionView";

    static QString text(const QString& key) { return KQLanguage::get(key); }
    static IContext& context() { return *IContext::getCtx(); }

    // Until the bar and the back button have slid in.
    Ref<ProdDetailNewViewController> open(const QString& productId) {
        const auto page = app.open<ProdDetailNewViewController>(productId);
        clock.advance(1);
        return page;
    }

    // The demo shop's product, whose real-time part has these fields in place of its own.
    Ref<ProdDetailNewViewController> openWith(const QString& productId, const Json& fields) {
        // KQCloud::get below asks the shop before open() is reached, so the app has to be running
        // already.
        if (!IContext::getCtx()) app.start();
        // Clears what an earlier openWith() left at this address. Otherwise the second call in a
        // test would fetch and build on the first one's altered fields.
        shop.recover(realTimePart);
        shop.reply(realTimePart, success(KQCloud::get(realTimePart, {{"pid", productId}}).result().merge(fields)));
        return open(productId);
    }

    void leave() {
        // Without animation, so the page beneath is in place as soon as the app has settled.
        context().rootNavController->pop(false);
        app.settle();
    }

    // "" for a view that is missing or not drawn.
    QString shown(const QString& identifier) {
        const Ref<View> view = app.find(identifier);
        return view ? view->shownText() : QString();
    }

    // The button has to be on the screen, as the result is used unchecked.
    bool canBuy() { return app.find("DetailAddToCart")->userInteraction(); }
    Ref<CollectionView> list() { return app.find<CollectionView>(listName); }

    void scrollTo(double y) {
        list()->setContentOffset({0, y});
        app.settle();
    }
};
