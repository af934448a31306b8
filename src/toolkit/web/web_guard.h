#pragma once

#include <QUrl>

#include "platform/core/callback.h"

// What a web page is about to ask for.
struct WebRequest {
    QUrl url;
    // Whose wish it is: the page that asks, then each address that has redirected it since. An empty one stands for
    // HTML text and for an address that the app was given. None at all for the customer's own step in the history.
    QList<QUrl> askers;
    // In the main frame.
    bool isPage = false;
    bool sendsForm = false;
};

// One rule for every web page, whatever its screen allows. Main thread.
class WebGuard {
public:
    // Until the app closes. The rule itself tells the customer of a page that it refuses.
    static void set(Callback<bool(const WebRequest&)> rule);
    // Yes while there is no rule.
    static bool allows(const WebRequest& request);
};
