#pragma once

#include "platform/core/ref.h"
#include "platform/core/shared.h"

// The measures of the screen and the layout numbers that follow from them, the app's version and the API host.
// The measures change only when a pad is turned; they are for the main thread.
class AppEnvs : public Counted {
public:
    // Needs the context with its user.
    AppEnvs();

    // "http://" and the API host for a value of `ENVS_HOST_BETA_USE`.
    static QString hostServerFor(int environment);
    // The address for a cookie that every host of the shop is to get.
    static QString allShopHosts();

    // To be called again after a change of host; the handlers of language and currency call it for theirs.
    void initAppCookies() const;
    // None of these holds a secret.
    QStringList appCookieNames() const;
    void updateCardColumn4Landscape();
    void updateCardColumn4Portrait();

    int screenWidth = 0;
    int screenHeight = 0;
    int statusBarHeight = 20;
    int topStatusBarVersionHeight = 20;
    int screenHeightNoNavBar = 0;
    int screenHeightNoStatusBar = 0;
    int leftMenuWidth = 260;
    int rightWishWidth = 260;

    int cardColumnCount = 2;
    int prodCardSpacing = 5;
    int prodCardWidth = 0;
    int prodRowWidth = 0;
    int cardRowBtnWidth = 0;
    int cardRowBtnHeight = 0;
    // 0 or 1; whoever changes it also writes the user default `prodListStyleKey`.
    int prodListStyle = 0;
    static constexpr auto prodListStyleKey = "prodListStyle2";

    bool isRetina = false;
    bool isIPhone6 = false;
    bool isIPhone6Plus = false;
    bool isIPhoneBig = false;
    bool isLandscape = false;
    // Set and cleared by the pop-ups themselves; no other one opens meanwhile.
    std::atomic<bool> isHasPop = false;

    // Versions as numbers have their dots removed: 5.6.2 is 562.
    int appStoreVersion = 0;
    int appVersionInt = 0;
    int appBuild = 0;
    int systemVersion = 0;
    QString appVersionStr;

    Shared<QString> hostServer;

private:
    void initMetrics();
    void initAppVers();
    void initHostServer();
    void initIRate() const;
    void setScreenSize(int width, int height);
    void layOutForPad(int width, int height);
};
