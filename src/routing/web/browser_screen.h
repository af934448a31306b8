#pragma once

#include "routing/web/web_screen.h"

// What the upright and the landscape browser share: a page of the web or of the app with an anchor, the addresses that
// mean something to the screen itself, and sharing.
class BrowserScreen : public WebScreen {
public:
    explicit BrowserScreen(const Link& link, const QString& topTitle = {}, const QString& anchor = {});

    // Empty for a web page.
    QString localFileName() const { return localFileName_; }
    // Yes: the back button leaves at once, whatever the page's history holds.
    bool isNoCheckBack() const { return isNoCheckBack_; }
    void setIsNoCheckBack(bool leaves) { isNoCheckBack_ = leaves; }

    void doBackPrev() override;
    void tapPrev();
    // On a pad the share sheet stands beside the sender.
    void tapShareWeb(const Ref<View>& sender);

protected:
    // The name of one of the app's pages, without ".html". Any other name loads nothing.
    void setLocalHtml(const QString& name);
    bool showsLocalPage() const { return !localUrlPath_.isEmpty(); }
    bool hasTopTitle() const;
    void drawTitle();
    void loadFirstPage();

    bool mayLoad(const QUrl& url, WebNavigation kind) override;
    // The router has opened a screen for the address.
    virtual void didRoute(const QUrl& url);
    // The router does not know the address.
    virtual bool mayLoadUnrouted(const QUrl& url, WebNavigation kind) { return mayStayInPage(url, kind); }
    void didFinishLoad(WebView& view) override;

private:
    void onFacebookRes(const QString& address);
    void share(const Json& page, const Ref<View>& sender);

    QString topTitle_;
    QString initAnchorName_;
    QString localFileName_;
    QString localUrlPath_;
    bool isNoCheckBack_ = false;
    bool isRegisterFacebookListen_ = false;
};
