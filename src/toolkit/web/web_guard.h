#pragma once

#include <QUrl>

#include "platform/core/callback.h"

// Whose wish it is that a page asks for something. Of all that have had a hand in it the least trusted counts.
enum class WebWish {
    // Another site's, or that of a text or an address from outside.
    Others,
    // Of a page of the shop, until somebody else redirects it.
    ShopsPage,
    // What the app or the shop's replies name, and all that it leads to.
    Shops
};

// What a web page is about to ask for.
struct WebRequest {
    QUrl url;
    WebWish wish = WebWish::Others;
    bool sendsForm = false;
    bool isPicture = false;
};

// One rule for every web page, whatever its screen allows: it hears of pages, downloads and pictures. Everything else
// that other sites ask the shop for goes without her login, by the engine's own rules. Main thread.
class WebGuard {
public:
    struct Rule {
        Callback<bool(const QUrl& page)> speaksForShop;
        Callback<bool(const WebRequest&)> mayGoOut;
        // Tells the customer of a page that has been refused.
        Callback<> tellRefused;
    };

    // Until the app closes. While there is none, everything may go out.
    static void set(const Rule& rule);
    // Of what that page asks for.
    static WebWish wishOf(const QUrl& page);
    static bool mayGoOut(const WebRequest& request);
    static void tellRefused();
};
