#pragma once

#include "platform/device/application_delegate.h"

class QWindow;

// The running app as the system sees it. Main thread only, but for `state()`.
class Application {
public:
    enum class State { Active, Inactive, Background };

    static constexpr auto willEnterForeground = "UIApplicationWillEnterForegroundNotification";
    static constexpr auto didEnterBackground = "UIApplicationDidEnterBackgroundNotification";

    // Keeps the delegate for the run, tells it of the launch, then becomes active. A web address in the options
    // arrives afterwards as an activity, as a tapped link of the shop's site does.
    static void launch(const Ref<ApplicationDelegate>& delegate, const LaunchOptions& options = {});
    static Ref<ApplicationDelegate> delegate();
    static State state();
    // The app is in the background while this window is minimised or hidden.
    static void follow(QWindow* window);
    // The followed one, before which the app's other windows lie.
    static QWindow* window();

    // Answers an id above 0. `onExpiry` runs when the task has not ended after three minutes in the background.
    static int beginBackgroundTask(const Callback<>& onExpiry);
    static void endBackgroundTask(int id);

    static bool keepsAwake();
    static void setKeepAwake(bool on);
    static int badge();
    static void setBadge(int number);

    // The delegate hears the answer of the script's "application.registerForPush": the token in hex, or the failure.
    static void registerForPush();

    static void setQuickActions(const QList<QuickAction>& actions);
    static QList<Activity> activities();
    static void addActivity(const Activity& activity);
    static Json searchIndex();
    static void addToSearchIndex(const QString& id, const QString& domain, const Json& details);

    // What the system does to the app.
    // A link or a push message has been tapped while the app runs.
    static void open(const LaunchOptions& options);
    static void enterBackground();
    static void enterForeground();
    static bool openAddress(const QString& address, const QString& sourceApp = {});
    static bool continueActivity(const Activity& activity);
    static void performQuickAction(const QuickAction& action);
    static void receivePush(const Json& payload);
    static void showNotification(const Json& payload);
    static void answerNotification(const Json& payload);
};
