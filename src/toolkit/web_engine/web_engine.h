#pragma once

#include <QNetworkProxy>
#include <QPointer>
#include <QWebEngineProfile>

#include "toolkit/web_engine/web_cookies.h"

class EnginePage;
class FileAskers;
class PageWindows;
class QWebEngineDownloadRequest;

// What the web pages of one customer share; those of payments are among themselves. Nothing of it reaches the disk.
class WebEngine {
public:
    explicit WebEngine(bool isForPayments = false);
    ~WebEngine();

    // Starts it at first use.
    static WebEngine& current();
    static WebEngine& ofPayments();
    // Those of this customer; none while the engine has not started.
    static QList<PageWindows*> pages();
    // With nothing that a page has stored, and with the pages that are still open.
    static void beginAnew();
    // After the app has changed its cookies.
    static void giveCookies();

    // Sites choose theirs by that of the app, which she can change.
    void followLanguage();

    bool isForPayments() const { return isForPayments_; }
    QWebEngineProfile& profile() { return *profile_; }
    WebCookies& cookies() { return *cookies_; }
    FileAskers& fileAskers() { return *fileAskers_; }
    void add(PageWindows& pages);

    // Before a page is asked for. `then` may run at once.
    void followProxy(const Callback<>& then);

private:
    static QList<WebEngine*> started();
    QList<PageWindows*> ownPages() const;
    void openProfile();
    void replaceProfile();
    void awaitBegunFiles();
    // Which page has asked for it. Nothing once she has left that.
    EnginePage* askerOf(const QWebEngineDownloadRequest& file, const QWebEngineProfile& profile) const;

    const bool isForPayments_;
    const std::unique_ptr<FileAskers> fileAskers_;
    std::unique_ptr<QWebEngineProfile> profile_;
    std::unique_ptr<WebCookies> cookies_;
    QList<QPointer<PageWindows>> pages_;
    // By which its pages go.
    QNetworkProxy proxy_;
    // Ends what profiles still tell, and the former ones with their files.
    QObject life_;
};
