#pragma once

#include <QPointer>
#include <QWebEngineProfile>

#include "toolkit/web_engine/web_cookies.h"

class EnginePage;

// What all web pages of one customer share. Nothing of it reaches the disk.
class WebEngine {
public:
    WebEngine();
    ~WebEngine();

    // Starts it at first use.
    static WebEngine& current();
    // Those of this customer; none while the engine has not started.
    static QList<EnginePage*> pages();
    // With nothing that a page has stored, and with the pages that are still open.
    static void beginAnew();

    QWebEngineProfile& profile() { return *profile_; }
    WebCookies& cookies() { return *cookies_; }
    void add(EnginePage& page);

private:
    class Interceptor;

    void openProfile();

    std::unique_ptr<QWebEngineProfile> profile_;
    std::unique_ptr<WebCookies> cookies_;
    QList<QPointer<EnginePage>> pages_;
};
