#pragma once

#include <QUrl>

#include "platform/core/callback.h"

// What a web page is about to ask for.
struct WebRequest {
    // A part is whatever else belongs to a page, such as a style or what its scripts fetch; a film counts as a picture.
    enum class Kind { Page, Download, Frame, Picture, Part };

    QUrl url;
    // Whose wish it is: the page that asks, then each address that has redirected it since. An empty one stands for
    // HTML text and for an address from outside. None at all: the app's or the customer's own.
    QList<QUrl> askers;
    Kind kind = Kind::Page;
    bool sendsForm = false;
};

// "Without login": it neither brings any cookies along nor sets any.
enum class WebAnswer { No, WithoutLogin, Yes };

// One rule for every web page, whatever its screen allows. Main thread.
class WebGuard {
public:
    // Until the app closes.
    static void set(Callback<WebAnswer(const WebRequest&)> rule, Callback<> tellRefused = {});
    // Yes while there is no rule.
    static WebAnswer answerTo(const WebRequest& request);
    // Tells the customer of a page that the rule has refused.
    static void tellRefused();
};
