#pragma once

#include <QHash>
#include <QSet>
#include <optional>

#include "toolkit/web/web_guard.h"

// Whose wish each request of one web page is. It hears what happens in the page, knows nothing of the engine, and has
// the WebGuard answer.
class WebWishes {
public:
    using Askers = QList<QUrl>;

    // A page that is to come into the main frame.
    struct Start {
        QUrl url;
        // Of an order of the app's; otherwise the page itself has asked.
        std::optional<Askers> orderedBy;
        bool isRedirect = false;
        // HTML text of nobody in particular is always allowed; what it asks for is another matter.
        bool isText = false;
        bool sendsForm = false;
    };

    // Those of an address that the app was given, which stay with it when it has failed and is asked for again.
    Askers askersOf(const QUrl& order, const Askers& given) const;
    // Those of a new window. Which frame wants it is not told.
    Askers askersOfWindow() const { return Askers{document()} + frames_.values(); }

    // Before anything is sent. After a no, what was shown stays.
    bool mayBegin(const Start& start);
    // On its way out the page under way, or its redirect, was given another address.
    void rewrite(const QUrl& url);
    void fail();
    // It has taken the place of the former one.
    void arrive(const QUrl& origin);

    // To a request on its way out. The initiator is the origin that the engine names, which for HTML text is its base;
    // the page is the one in the main frame, or for a moment still the former one.
    WebAnswer answerTo(const QUrl& url, WebRequest::Kind kind, const QUrl& initiator, const QUrl& page, bool sendsForm);

    // From now on everything is allowed: a payment's provider leads back to whatever the shop has told it.
    void trustAll() { trustsAll_ = true; }
    bool trustsAll() const { return trustsAll_; }

private:
    struct Load {
        QUrl url;
        Askers askers;
        bool isOrdered = false;
        bool isWithoutLogin = false;
    };

    // HTML text, also one that may still wait to take the former page's place, or a page that came without her login.
    bool asksAsNobody() const { return isNobodys_ || isNewestText_; }
    QUrl document() const { return asksAsNobody() ? QUrl() : origin_; }
    WebAnswer ask(const WebRequest& request) const;
    Askers askersOf(WebRequest::Kind kind, const QUrl& url, const QUrl& initiator, const QUrl& page);

    // Of the document in the main frame.
    QUrl origin_;
    bool isNobodys_ = false;
    // The newest load.
    bool isNewestText_ = false;
    Load load_, failed_;
    // The pages that came without her login.
    QSet<QUrl> nobodys_;
    // The hosts that its frames have been asked of, each with one address.
    QHash<QString, QUrl> frames_;
    bool trustsAll_ = false;
};
