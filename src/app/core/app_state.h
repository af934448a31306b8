#pragma once

#include "platform/queues/task.h"

class ViewController;

// The flags of one run. Written on the main thread.
class AppState : public Counted {
public:
    AppState();

    // The home screen has drawn its data.
    bool isAppStarted() const { return started().isFinished(); }
    void setAppStarted() { started_.finish(true); }
    Task started() const { return started_.task(); }

    // Country keys. Without any, those of an earlier run count.
    Json middleEastKeys() const { return middleEastKeys_; }
    void setMiddleEastKeys(const Json& keys);

    // The screen in front of the app's own window, or nothing.
    Ref<ViewController> getCurrentVC() const;

    std::atomic<bool> isFirstUseApp = false;
    std::atomic<bool> isFullyStarted = false;
    std::atomic<bool> isUseAniProdShow = false;
    std::atomic<bool> isOpenIntimate = false;
    std::atomic<bool> isDisableLeftMenu = false;
    std::atomic<bool> isDisableRightMenu = false;
    std::atomic<bool> isUseAutoHideNav = false;
    std::atomic<bool> isQuickBuying = false;
    std::atomic<bool> isLaterContainerOpened = false;
    std::atomic<bool> isRegisterPushRunned = false;
    std::atomic<bool> isAutoLastStatusLoginCancel = false;
    std::atomic<bool> isEDMEmailOpen = false;

    int detailPageDescOpenMode = 1;
    static constexpr auto descOpenModeKey = "detailPageDescOpenMode";
    // When another code for cash on delivery may be asked for, by Clock::monotonic().
    double timeout = 0;

private:
    TaskSource started_;
    Json middleEastKeys_;
};
