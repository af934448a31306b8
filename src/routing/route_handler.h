#pragma once

#include "platform/core/callback.h"
#include "routing/links/link.h"

class Json;
class QUrl;
class ViewController;
class WebView;

// Opens the screen that an address or a tap asks for, on the root stack. Main thread.
// The tables of addresses are in links/. The screen openers stand in route_handler_openers.cpp. A screen's class is
// given by its name, as for makeScreen().
class RouteHandler {
public:
    // Yes when the address was handled.
    static bool canHandelURL(const QUrl& url);
    // For a web page that is about to load the address, and does unless the answer is yes. While the page may open no
    // screen (WebScreen::takeTurnToOpen), an address that names one leads nowhere.
    static bool canHandelURL(const QUrl& url, const Ref<WebView>& webView);
    // For whoever has the address as text: not every link of the app's own scheme survives in a QUrl.
    static bool canHandelURLByString(const Link& link);
    // For an address that names no screen: a page of the shop opens, unless a web page is about to load it itself.
    static bool loadWebURL(const Link& link, const Ref<WebView>& sourceWebView);
    // For a product's link in a web page: the product page begins with the name, price and picture shown there, if that
    // is a page of the shop.
    static void openProdDetailInsideWebView(const QString& productId, const QString& srcUrl,
                                            const Ref<WebView>& webView);

    // At once for a customer who is logged in, else after the login screen has succeeded.
    static void loginThenGo(const QString& className);
    static void loginThenGoToVC(const Ref<ViewController>& screen);
    static void loginThenBlock(const Callback<>& block);

    static void openProdDetail(const QString& productId);
    static void openProdDetail(const QString& productId, int warehouse);
    // The page shows what the card knows before its own requests return.
    static void openProdDetailFromJson(const Json& product);
    static void openProdReviews(const QString& productId);

    // Back to the lowest cart on the stack, or on to a new one.
    static void goShopcart();
    static void goShopcartOld();
    // Back to her orders, or on to new ones: also where she is writing something above them.
    static void goOrders();
    // Back to the lowest screen of that class; no when there is none.
    static bool backHasViewController(const QString& className);

    static void openWishListRight();
    static void openMyAccount();
    static void openOrderList();
    static void openWebViewUrl(const Link& link);

    // Views that float above the screens. There is one of each; a further call brings it back.
    static void openLiveChatView(const QString& refererPage, const QString& orderId = {});
    static void openTranslateView(const QString& text);
    // For a screen that opens below them.
    static void shrinkFloatingViews();
    // What they hold, a conversation or a translated text, is not for whoever uses the device next.
    static void closeFloatingViews();

    // Logs the first event after a newsletter's link, and no other.
    static void LogEventEmailOpenAPP(const QString& event);
    // The tap of a mask that is only there to swallow taps.
    static void doNothingMask() {}
};
