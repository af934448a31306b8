/*
 * Puts one place-order segment on an otherwise empty page so that a test can drive it without the
 * rest of the checkout. BarePage holds the segment and is also its delegate, keeping what it is
 * told in public fields for the test to read. SegmentTest::show opens a new page, so bare and its
 * counters start afresh with it.
 */
#pragma once

#include "app/core/i_context.h"
#include "app/core/notify.h"
#include "checkout/page/place_order_segment_view.h"
#include "tests/checkout/checkout_test.h"
#include "user/kq_user.h"

// A place-order page that has nothing but the one segment of a test.
class BarePage : public KelbViewController, public PlaceOrderDelegate {
public:
    void add(const Ref<PlaceOrderSegmentView>& segment) {
        // The delegate comes before adding and drawing, so that a call the segment makes while it
        // is drawn finds the page.
        segment->setDelegate(this);
        containerView()->addSubview(segment)->drawIt();
    }

    void reloadPlaceOrderWithHUD() override {
        onPlaceOrderJsonUpdate(KQCloud::get("/index.php?com=shopcart&t=getCartResult").result());
    }
    void onPlaceOrderJsonUpdate(const Json& result) override {
        record = {result};
        Notifications::post(Notify::placeOrderState.name, result);
    }
    Ref<View> getContainerView() override { return containerView(); }
    void markBackgroundCalling() override { ++runningChanges; }
    void unmarkBackgroundCalling() override { --runningChanges; }
    void sendStaticsDataToCloud() override { ++reports; }
    QString getPaymentMethod() override { return "sofort"; }

    PlaceOrderRecord record;
    int runningChanges = 0;
    int reports = 0;
};

class SegmentTest : public CheckoutTest {
protected:
    static Ref<KQUser> user() { return IContext::getCtx()->user; }

    void show(const Ref<PlaceOrderSegmentView>& segment) {
        bare = app.open<BarePage>();
        bare->add(segment);
        app.settle();
    }

    Weak<BarePage> bare;
};
