#pragma once

#include <QNetworkCookie>
#include <QWebEngineCookieStore>

#include "platform/core/callback.h"
#include "platform/queues/busy.h"

class QWebEngineProfile;
class QWebEngineUrlRequestInfo;

// Keeps the web engine's cookies and the app's store alike. The engine takes and tells changes in order but says
// nothing when it is done, so each step ends with a cookie of our own, the marker, and waits for that to come back.
class WebCookies : public QObject {
public:
    explicit WebCookies(QWebEngineProfile& profile);
    // The profile's pages then go without cookies.
    ~WebCookies() override;

    // Takes what pages have changed, then gives the engine what the app has changed.
    void exchange(Callback<> done = {});
    // Those of a domain that do not say "SameSite" count as just set.
    void renew(const QString& domain);
    // Of each request on its way out. One that has cookies withheld neither brings any along nor sets any.
    void announce(const QWebEngineUrlRequestInfo& request, bool isWithheld);
    // Of the request announced last, which may be for the address of the very document that asks.
    void setWithheld(bool isWithheld, bool isForOwnDocument);
    // Whether it last came without them, as a page.
    bool cameWithout(const QUrl& page) const;
    // It is not sent.
    void forgetAnnounced() { newest_ = {}; }

private:
    struct Request {
        QUrl url;
        double since = 0;
        bool isPage = false;
        // The engine may name its own address as that of the page.
        bool passesForPage = false;
        bool isOfOtherSite = false;
        bool isWithheld = false;
    };
    enum class Step { Idle, Collecting, Giving };

    void noteNewest();
    static void note(const Request& request, QHash<QUrl, double>& withheld);
    bool isWithheldFrom(const QWebEngineCookieStore::FilterRequest& request);
    void begin();
    void sendMarker();
    void markerArrived();
    void engineChanged(const QNetworkCookie& cookie, bool isAdded);
    void takeFromPages();
    bool giveToPages();
    void send(QNetworkCookie cookie, const QDateTime& expiry = {});

    QWebEngineCookieStore& engine_;
    // What the engine holds, what it held at the last marker, and what it was given since.
    QList<QNetworkCookie> held_, agreed_, given_;
    Step step_ = Step::Idle;
    QList<Callback<>> served_, waiting_;
    Request newest_;
    // The addresses that were asked for without cookies; those that the shop's own pages have asked for, with when.
    QSet<QUrl> withheld_;
    QSet<QUrl> guestPages_;
    QHash<QUrl, double> withheldFromOwn_, withheldPages_;
    int markers_ = 0;
    Busy busy_;
};
