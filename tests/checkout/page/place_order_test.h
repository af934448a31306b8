#pragma once

#include "app/core/i_context.h"
#include "app/core/notify.h"
#include "app/util/ex_util.h"
#include "checkout/methods/place_order_pay_checkbox.h"
#include "checkout/methods/place_order_paymethod.h"
#include "tests/checkout/checkout_test.h"
#include "tests/support/sight.h"
#include "tests/support/view_search.h"
#include "toolkit/overlays/progress_overlay.h"
#include "toolkit/text/label.h"
#include "user/kq_user.h"

// The place-order page with ways to read it.
class PlaceOrderTest : public CheckoutTest {
protected:
    static KQUser& user() { return *IContext::getCtx()->user; }
    static QString saved() { return EXUtil::getVal(PlaceOrderPaymethod::savedMethodKey); }
    static void save(const QString& method) { EXUtil::setKey(PlaceOrderPaymethod::savedMethodKey, method); }

    // The customer's page, with these fields in place of the shop's own.
    void openWith(const Json& changes, const QString& addressId = DemoAddressBook::inUnitedStates) {
        startAsCustomer();
        shipTo(addressId);
        openPage(changes);
    }
    // As if a change had been answered so.
    void change(const Json& changes) { page->onPlaceOrderJsonUpdate(Json(page->record().json).merge(changes)); }
    QString shopsTotal() { return KQCloud::get(shopcart("getCartResult")).result().safeString("cart_amount"); }
    int asked(const QString& t) { return shop.requests("shopcart", t).count(); }

    // Also those that are scrolled away.
    template <class T>
    QList<Ref<T>> all() {
        app.settle();
        QList<Ref<T>> views;
        for (const Sight::Item& item : Sight().items)
            if (const Ref<T> view = item.view.as<T>()) views.append(view);
        return views;
    }
    // The chosen one is marked with a star.
    QString methods() {
        QStringList codes;
        for (const auto& box : all<PlaceOrderPayCheckbox>()) codes.append(box->selectValue + (box->isOn() ? "*" : ""));
        return codes.join(u' ');
    }
    bool isLocked() {
        return std::ranges::any_of(all<ProgressOverlay>(), [](const auto& overlay) {
            return overlay->isShown() && overlay->mode() != ProgressOverlay::Mode::Text;
        });
    }
    // The methods that have passed the gate.
    QStringList dispatched() {
        QStringList codes;
        for (const Json& event : TestKits::asked("facebook.logEvent"))
            if (event["name"] == "fb_mobile_initiated_checkout")
                codes.append(event["parameters"].safeString("fb_content_type"));
        return codes;
    }
    QString screenName() {
        app.waitForScreens();
        return app.top()->className();
    }
};
