#pragma once

#include "platform/queues/busy.h"
#include "toolkit/web/web_guard.h"
#include "toolkit/web/web_view.h"

// One load of a page, from the app's order or the page's own wish to its end. What is still asked about it ends with
// it.
struct PageLoad : Counted {
    // An order waits for the cookies, then for the engine to ask about it. Only what has gone out can be redirected.
    // The document that has arrived has replaced the former one, and may go on loading for ever.
    enum class Stage { Ordered, Given, Begun, GoneOut, Arrived };

    PageLoad(const QUrl& url, WebWish wish, WebNavigation kind = WebNavigation::Other)
        : url(url), wish(wish), kind(kind) {}

    // None yet for an order of HTML text or of a step in the history.
    QUrl url;
    WebWish wish;
    const WebNavigation kind;
    Stage stage = Stage::Ordered;
    // By the app, which names nobody.
    bool isOrdered = false;
    // As the app has ordered it, until it goes out.
    QUrl referer;
    // Another address in its place, until it goes out.
    QUrl instead;
    // Where the request itself has been led, until the engine has asked about that.
    QUrl sentTo;
    bool isStep = false;
    // In the history: of the page to which a step leads, or else of the one that is left.
    int place = 0;
    bool hasStarted = false;
    // What the engine tells is no longer about the page before.
    bool isHeard = false;
    // It ends once its page has been read.
    bool lacksEnd = false;
    // The document itself is there, though pictures and frames may still be missing.
    bool isParsed = false;
    // The number of her tap that has led to it, or 0.
    int tap = 0;
    // In place of a reload that would send a form once more.
    Callback<> orElse;
    // It is to bring what the page owes the screen.
    bool isAnswer = false;
    // Redirected from https to plain http.
    bool hasLeftHttps = false;
    Busy busy{"web page"};
};

// Who may speak for what stands in a page.
struct PageDocument {
    QUrl origin;
    // One of another site, or without an origin: it could be anybody's.
    bool hasForeignFrame = false;
    // She has gone back to it, and not touched it since: it sends no form once more.
    bool isShownAgain = false;
    // As of its load, see there.
    int tap = 0;
    // It has something to see, be it in a frame.
    bool isPainted = false;

    WebWish wish() const { return hasForeignFrame ? WebWish::Others : WebGuard::wishOf(origin); }
};
