/*
 * Draws a seal and a note side by side in one box, which reports taps to the analytics. The layout
 * is done once, in drawIt.
 */
#include "checkout/segments/place_order_safe_tips.h"

#include "analytics/kq_analytics.h"
#include "app/core/kq_language.h"
#include "platform/device/other_apps.h"
#include "platform/store/settings.h"
#include "toolkit/controls/html_label.h"

void PlaceOrderSafeTips::drawIt() {
    setCss("#page");
    const auto box = addSubview(make<View>(QRectF(10, 10, width() - 20, 60)));
    box->addIcon("ic_mcafee_secure", {0, 10, 112, 40});
    // The note's height depends on its text, so it is centred afterwards, at 27 in the box of 60,
    // slightly above the middle.
    addHtmlLabel(*box, {122, 0, box->width() - 132, 60}, "14,#soft,line0,lh1.2,fitHeight",
                 KQLanguage::get("BRAINTREE.VAULT"))
        ->setCenterY(box->height() / 2 - 3);
    box->onTap(this, &PlaceOrderSafeTips::tapSafeTipsLog);
    box->rtlChilds();
    setHeight(box->bottom());
}

void PlaceOrderSafeTips::tapMcafeeSec() {
    OtherApps::open("https://" + Settings::text("hosts.securitySeal") +
                    "/RatingVerify?ref=" + Settings::text("hosts.web"));
}

void PlaceOrderSafeTips::tapSafeTipsLog() {
    KQAnalytics::logEvent("Place_OrderV5", "Safe_Tips");
}
