#pragma once

#include "routing/web/browser_screen.h"

// A web page for which the screen is turned on its side. It is presented, and has only a small button to close it.
class LandscapeWebViewController : public BrowserScreen {
public:
    using BrowserScreen::BrowserScreen;
    static Ref<LandscapeWebViewController> withLocalHtml(const QString& name, const QString& topTitle = {},
                                                         const QString& anchor = {});

    void viewDidLoad() override;
    void viewWillAppear(bool animated) override;
    void viewDidAppear(bool animated) override;
    void viewWillDisappear(bool animated) override;
    void drawTopNaviBar() override {}
    // It would lie over the close button.
    bool hidesStatusBar() const override { return true; }

    void tapLandscapeClose();

private:
    void leaveBlankPage() override { dismiss(); }

    // No on a pad that the customer already holds sideways.
    bool hasTurnedDevice_ = false;
};
