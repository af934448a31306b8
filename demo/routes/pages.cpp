// Web pages: help, a page of test links, a payment provider that returns by a redirect, and the video service's player.

#include "demo/records/titled_page.h"
#include "demo/routes.h"
#include "platform/text/html.h"

namespace {

constexpr auto player = R"(<!doctype html><title>Video</title>
<style>
body { margin: 0; height: 100vh; display: flex; align-items: center; background: black }
div { width: 100%; overflow: hidden; line-height: 0 }
img { width: 100%; animation: approach 8s ease-in-out infinite alternate }
@keyframes approach { to { transform: scale(1.4) } }
</style>
<div><img src="%1"></div>)";

DemoReply help(DemoCall&) {
    return titledPage("Help", R"(
<h2>When will my parcel arrive?</h2><p>Most parcels leave our warehouse within a day and reach you within seven to
twelve working days.</p>
<h2>Can I send something back?</h2><p>Yes, within thirty days. <a id="returns" href="/help/returns.html">How returns
work</a></p>
<h2>Anything else?</h2><p><a id="mail" href="mailto:help@shop.example">Write to us</a>. We answer within a day.</p>)");
}

DemoReply returns(DemoCall&) {
    return titledPage("Returns",
                      "<p>Pack the product as it came, and we pay your money back once it has reached us.</p>");
}

// What the console's "#test" opens: links that the app should answer with screens of its own.
DemoReply testLinks(DemoCall&) {
    return titledPage("Test page",
                      R"(<p><a href="kelbrin://shopcart">Cart</a></p><p><a href="kelbrin://rudiro">Snap-up</a></p>
<p><a href="/brands.html">Brands</a></p>)");
}

// "/pay/start?return=ADDRESS": paying leads there with "result=paid", the link with "result=cancelled".
DemoReply startPayment(DemoCall& request) {
    return titledPage("Demo Bank", QString(R"(<p>No money moves here.</p>
<form method="post" action="/pay/end"><input type="hidden" name="return" value="%1">
<button id="pay" name="result" value="paid">Pay now</button></form>
<a id="cancel" href="/pay/end?result=cancelled&amp;return=%2">Back to the shop</a>)")
                                       .arg(Html::escape(request.param("return")),
                                            QString(QUrl::toPercentEncoding(request.param("return")))));
}

DemoReply endPayment(DemoCall& request) {
    const QString back = QUrl(request.param("return")).toEncoded();
    const QString result = request.param("result") == u"paid" ? "paid" : "cancelled";
    return DemoReply::redirect(back + (back.contains('?') ? '&' : '?') + "result=" + result);
}

// The demo has no films: its player moves the still picture.
DemoReply video(DemoCall& request) {
    const QString still = request.address("videoStills", "/vi/" + request.path().section('/', -1) + "/0.jpg");
    return DemoReply::page(QString(player).arg(Html::escape(still)));
}

const PathRoute helpRoute("/help/index.html", help);
const PathRoute returnsRoute("/help/returns.html", returns);
const PathRoute testRoute("web", "/app-test.html", testLinks);
const PathRoute startRoute("demoBank", "/pay/start", startPayment);
const PathRoute endRoute("demoBank", "/pay/end", endPayment);
const PathRoute videoRoute("videoPlayer", "/embed/*", video);

}  // namespace
