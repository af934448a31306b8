#pragma once

#include <QNetworkCookie>
#include <QWebEngineCookieStore>

#include "platform/core/callback.h"
#include "platform/queues/busy.h"

class QWebEngineProfile;

// Keeps the web engine's cookies and the app's store alike. The engine takes and tells changes in order but says
// nothing when it is done, so each step ends with a cookie of our own, the marker, and waits for that to come back.
class WebCookies : public QObject {
public:
    WebCookies(QWebEngineProfile& profile, bool isForPayments);
    // The profile's pages then go without cookies.
    ~WebCookies() override;

    // Takes what pages have changed, then gives the engine what the app has changed.
    void exchange(Callback<> done = {});
    // The shop's count as just set. Without "SameSite" they come with another site's form in their first two minutes
    // only, and who takes longer at a bank would return logged out. A "Cookie" header of our own is no way: it is lost
    // beside any other cookie, and redirects take it to other sites.
    void renew();

private:
    enum class Step { Idle, Collecting, Giving };

    void begin();
    void sendMarker();
    void markerArrived();
    void engineChanged(const QNetworkCookie& cookie, bool isAdded);
    void takeFromPages();
    bool giveToPages();
    void send(QNetworkCookie cookie, const QDateTime& expiry = {});

    QWebEngineCookieStore& engine_;
    // Elsewhere no other site acts in the customer's name, whatever the shop's cookies say.
    const bool isForPayments_;
    // What the engine holds, what it held at the last marker, and what it was given since.
    QList<QNetworkCookie> held_, agreed_, given_;
    // Each comes back as added.
    QByteArrayList sent_;
    Step step_ = Step::Idle;
    QList<Callback<>> served_, waiting_;
    int markers_ = 0;
    Busy busy_;
};
