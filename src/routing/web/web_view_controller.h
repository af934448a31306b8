#pragma once

#include "toolkit/view/pending_screen.h"

// A web page, or a page shipped with the app, under the app's bar.
class WebViewController : public PendingScreen {
public:
    explicit WebViewController(const QString& url, const QString& topTitle = {}, const QString& anchor = {});
    static Ref<WebViewController> withLocalHtml(const QString& name, const QString& topTitle = {},
                                                const QString& anchor = {});

    QString url() const { return url_; }
    // Empty for a web page.
    QString localFileName() const { return localFileName_; }

private:
    QString url_;
    QString localFileName_;
};
