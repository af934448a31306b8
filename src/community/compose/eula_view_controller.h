#pragma once

#include "routing/web/web_screen.h"

// The forum's terms, above "Disagree" and "Agree". Both only close the page: no answer is kept.
class EULAViewController : public WebScreen {
public:
    EULAViewController();

    void viewDidLoad() override;
    void doBackPrev() override { KelbViewController::doBackPrev(); }

private:
    bool mayLoad(const QUrl& url, WebNavigation kind) override;
    void didStartLoad(WebView&) override {}
};
