#pragma once

#include "platform/core/callback.h"
#include "platform/json/json.h"

// Why the app was started. All of it may be absent.
struct LaunchOptions {
    // Reads `--open ADDRESS` and `--push FILE`, also joined by "="; other arguments are left to others.
    // Nothing when `error` says why.
    static std::optional<LaunchOptions> fromArguments(const QStringList& arguments, QString& error);

    Json push;
    QString address;
    QString sourceApp;
};

// Something the customer did, in the app or on a web page, that the app can take up again.
struct Activity {
    static constexpr auto webBrowsing = "NSUserActivityTypeBrowsingWeb";

    QString kind;
    QString webAddress;
    QString title;
    QStringList keywords;
    Json details;
};

// An entry of the menu on the app's icon.
struct QuickAction {
    QString type;
    QString title;
    int icon = 0;
};

// What the app hears from the system, on the main thread. Each `done` must be called.
class ApplicationDelegate : public Counted {
public:
    virtual void didLaunch(const LaunchOptions& options) {}
    virtual void didBecomeActive() {}
    virtual void didEnterBackground() {}

    virtual bool openAddress(const QString& address, const QString& sourceApp) { return false; }
    virtual bool continueActivity(const Activity& activity) { return false; }
    virtual void performQuickAction(const QuickAction& action, const Callback<>& done) { done(); }

    virtual void didRegisterForPush(const QByteArray& token) {}
    virtual void didFailToRegisterForPush(const QString& error) {}
    virtual void didReceivePush(const Json& payload, const Callback<>& done) { done(); }
    virtual void willShowNotification(const Json& payload, const Callback<void(bool systemShowsIt)>& done) {
        done(false);
    }
    virtual void didAnswerNotification(const Json& payload, const Callback<>& done) { done(); }
};
