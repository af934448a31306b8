#pragma once

#include "routing/web/web_screen.h"

// A web page that has the whole screen, above a bar with arrows for its history and CLOSE.
class FullScreenWebViewController : public WebScreen {
public:
    using WebScreen::WebScreen;

    void viewDidLoad() override;
    void viewDidAppear(bool animated) override;
    void drawTopNaviBar() override {}
    bool hidesStatusBar() const override { return true; }

    using WebScreen::showPageLoading;
    void showPageLoading(double offset) override;
    void removePageLoading() override;

    void tapClose() { close(); }
    void tapPrev();
    void tapNext();

private:
    void drawBottomToolbar();
    void didFinishLoad(WebView& view) override;

    Ref<View> bottomBar_;
    Ref<Label> btnPrev_, btnNext_;
    Ref<Spinner> indicator_;
};
