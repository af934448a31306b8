#pragma once

#include "home/home_index.h"
#include "platform/core/callback.h"

class IContext;
class KelbViewController;
class StartupScreenHandler;

// Gets the home screen its index data. At the start that is first what the last run kept, behind the splash, and then
// the shop's reply, which also says whether the session goes on. The callbacks run on the main thread.
class HomeLoader : public Counted {
public:
    HomeLoader(KelbViewController& home, const Ref<HomeIndex>& index);
    ~HomeLoader() override;

    void firstTimeLoad();
    void reloadHome();

    // With the recommendations that the last run kept.
    Callback<void(bool hasData, const Json& stored)> onFirstDrawing;
    // The shop has been asked, after a first drawing from kept data.
    Callback<> onStartedFromCache;
    Callback<void(bool hasData)> onReloaded;
    Callback<void(const Json& blocks)> onBlocks;

private:
    // On a worker.
    void startUp(const Json& cached, bool advertRemovesSplash);
    void initStepUserSession(const Json& fresh, int session);
    void initStepFinal(bool isDrawnFromCache, bool hasFreshData);
    void postFirstDrawing(bool hasData, bool removesSplash);
    Json getIndexData(int load);
    void parseIndexData(const Json& data, bool isCache);

    void takeIndexData(const Json& data, bool isCache);
    void showFloatEvent();
    void takeAppStoreVersion(const QString& version);

    IContext* const ctx;
    const Weak<KelbViewController> home_;
    const Ref<HomeIndex> index_;
    const Ref<StartupScreenHandler> startupScreenHandler_;
    // Counts the requests for the index data; only the newest one's reply is drawn.
    std::atomic<int> indexLoad_ = 0;
    // Of the latest fresh data. Main thread, like the flag.
    Json floatEvent_;
    bool isDrawn_ = false;
};
