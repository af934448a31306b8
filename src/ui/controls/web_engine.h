#pragma once

#include <QPointer>
#include <QWebEngineProfile>

#include "ui/controls/web_cookies.h"

class WebPage;

// What all web pages of one run share. Nothing of it reaches the disk. Only for the web view's own classes.
class WebEngine {
public:
    WebEngine();
    ~WebEngine();

    // Starts it at first use.
    static WebEngine& current();
    // Those of this run; none while the engine has not started.
    static QList<WebPage*> pages();

    QWebEngineProfile& profile() { return *profile_; }
    WebCookies& cookies() { return *cookies_; }
    void add(WebPage& page);

private:
    std::unique_ptr<QWebEngineProfile> profile_;
    std::unique_ptr<WebCookies> cookies_;
    QList<QPointer<WebPage>> pages_;
};
