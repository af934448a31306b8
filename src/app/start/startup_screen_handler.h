#pragma once

#include "platform/json/json.h"
#include "platform/queues/task.h"

class IContext;
class Image;
class ImageView;
class Label;
class ViewController;

// Covers the first seconds of the home screen: the splash, the full-screen advert, and after them the question
// whether the shop may send pushes. The home screen keeps one. Main thread, unless an operation says otherwise.
class StartupScreenHandler : public Counted {
public:
    // The advert's page opens on this screen's stack.
    explicit StartupScreenHandler(const Ref<ViewController>& controller);
    ~StartupScreenHandler() override;

    // Draws the splash. Yes when the cached home data has an advert that is ready: that one takes the splash away.
    bool drawAppFakeScreen(const Json& cachedHomeData);
    // Fetches a valid advert that is not on disk yet, and shows it if the home screen is still in front. Else it waits
    // for the next run. Any thread.
    void checkIsFullScreenAD(const Json& homeData);
    void removeSplashScreen();
    // Any thread.
    static void askPush();

    // The address of the advert's picture, or "" when none is due. Asking spends a rule such as "everyday".
    static QString getValidFullScreenADImage(const Json& homeData);

private:
    void drawAppFakeScreenDefault();
    void dropSplash();
    void downloadAD(const QString& url, const QString& link, const TaskSource& source);
    void drawFullscreenAD(const Image& image, const QString& link, const TaskSource& source);
    Ref<Label> addSkipLabel();
    void countDown(const Ref<Label>& skip, int hundredths, const QString& link, const TaskSource& source);
    void endFullscreenAD(const QString& link, const TaskSource& source);
    void animateRemoveFullScreenAD(const TaskSource& source);
    void tapFullScreenAD();
    void tapSkip();

    IContext* const ctx_;
    const Weak<ViewController> controller_;
    Ref<ImageView> splashView_;
    Ref<ImageView> fullsceenADView_;
    bool isFullscreenStoped_ = false;
    bool isTapedFullscreenAD_ = false;
    bool isAskedPush_ = false;
};
