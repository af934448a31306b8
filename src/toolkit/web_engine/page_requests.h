#pragma once

#include <QWebEngineUrlRequestInterceptor>

#include "toolkit/web/web_guard.h"

class EnginePage;
struct PageLoad;

// Each request of one page, before it goes out: whose wish it is, whether it may, and where it really goes.
class PageRequests : public QWebEngineUrlRequestInterceptor {
public:
    explicit PageRequests(EnginePage& page);

    void interceptRequest(QWebEngineUrlRequestInfo& request) override;

private:
    WebWish wishOf(const QWebEngineUrlRequestInfo& request, PageLoad* load) const;
    bool mayGoOut(const QWebEngineUrlRequestInfo& request, PageLoad* load) const;
    QUrl refererOf(const QWebEngineUrlRequestInfo& request, PageLoad* load) const;

    EnginePage& page_;
};
