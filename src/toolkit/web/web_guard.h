#pragma once

#include <QUrl>

#include "platform/core/callback.h"

// What a web page is about to ask for.
struct WebRequest {
    QUrl url;
    // Whose wish it is: the page that asks, then each address that has redirected it since. An empty one stands for
    // HTML text and for an address from outside. None at all: what the app or the shop names, and all it leads to.
    QList<QUrl> askers;
    bool sendsForm = false;
    bool isPicture = false;
};

// One rule for every web page, whatever its screen allows: it hears of pages, downloads and pictures. Everything else
// that other sites ask the shop for goes without her login, by the engine's own rules. Main thread.
class WebGuard {
public:
    // Until the app closes.
    static void set(Callback<bool(const WebRequest&)> mayGoOut, Callback<> tellRefused = {});
    // Yes while there is no rule.
    static bool mayGoOut(const WebRequest& request);
    // Tells the customer of a page that the rule has refused.
    static void tellRefused();
};
