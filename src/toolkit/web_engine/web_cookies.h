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
    // The request that is about to go there neither brings cookies along nor sets any.
    void withholdFrom(const QUrl& url);

private:
    struct Withheld {
        QUrl url;
        double since;
    };
    enum class Step { Idle, Collecting, Giving };

    bool isWithheldFrom(const QUrl& url);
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
    QList<Withheld> withheld_;
    int markers_ = 0;
    Busy busy_;
};
