#pragma once

#include <QNetworkCookie>
#include <QObject>

#include "platform/core/callback.h"
#include "platform/queues/busy.h"

class QWebEngineCookieStore;
class QWebEngineProfile;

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
    void announce(const QUrl& url, bool isWithheld);
    // Of the request announced last.
    void setWithheld(bool isWithheld) { requests_.last().isWithheld = isWithheld; }

private:
    struct Request {
        QUrl url;
        double since;
        bool isWithheld;
    };
    enum class Step { Idle, Collecting, Giving };

    bool isWithheldFrom(const QUrl& url) const;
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
    // Those that have cookies withheld, and the last.
    QList<Request> requests_;
    int markers_ = 0;
    Busy busy_;
};
