#pragma once

#include "platform/core/ref.h"
#include "platform/core/shared.h"

class AppEnvs;
class AppState;
class CacheHandler;
class ChatViewController;
class GoogleTranslateView;
class KQUser;
class NavigationController;
class SearchHandler;
class ShareHandler;
class ViewController;
class Window;
struct ADParams;
struct AppSession;
struct PushConfig;
struct RemoteConfig;
struct StartupParams;

// What the whole app shares during one run: `IContext::getCtx()->envs->screenWidth`.
// Written on the main thread; switches and models are read from any.
class IContext : public Counted {
public:
    // Makes the context unless there is one. Main thread.
    static IContext* sharedInstance();
    // Null before sharedInstance() and once the app has closed.
    static IContext* getCtx();

    // 0 without a context.
    static int debugLevel();
    // A console line in debug runs only.
    static void debugLog(const QString& text);

    // Opens the database and the caches and makes the search overlay, in place of earlier ones.
    void restoreOnStartup();

    // Above 0 console lines, above 1 POSTs, above 2 replies, above 10 the developer's aids.
    std::atomic<int> ENVS_DEBUG_APP_LEVEL = 0;
    // 0 the live host, 1 and 2 the test host, 3 the pre-release host.
    std::atomic<int> ENVS_HOST_BETA_USE = 0;
    std::atomic<bool> ENVS_AUTO_UI_TEST = false;
    std::atomic<bool> ENVS_DISABLE_ALL_HTTPS = false;
    // Stands in for the device's id unless it is empty.
    Shared<QString> mockDeviceId;
    // The class of the screen that was shown last.
    Shared<QString> vcName;

    Ref<AppEnvs> envs;
    Ref<RemoteConfig> remoteConfig;
    Ref<PushConfig> pushConfig;
    Ref<ADParams> adParams;
    Ref<StartupParams> startupParams;
    Ref<AppState> state;
    Ref<KQUser> user;
    Ref<AppSession> session;
    Ref<CacheHandler> cacheHandler;

    Ref<NavigationController> rootNavController;
    Ref<ViewController> rootViewController;
    Ref<Window> rootWindow;

    // The collector of device data for the fraud screening of card payments.
    Ref<Counted> btData;
    Ref<SearchHandler> searchHandler;
    Ref<ShareHandler> shareHandler;
    Ref<ChatViewController> chatView;
    Ref<GoogleTranslateView> translateView;

private:
    void readDebugSwitches();
    void readDebugConfig();
    void makeModels();
};
