#pragma once

#include "platform/device/application_delegate.h"

class Window;

// Starts the app, step by step, and hands whatever the system tells it to the area concerned.
class AppDelegate : public ApplicationDelegate {
public:
    // Each step of the start-up is noted in the journal under this service, as it begins.
    static constexpr auto journalService = "startup";

    // Nothing before the launch.
    static Ref<AppDelegate> current();

    Ref<Window> window() const { return window_; }
    // Asks the customer, and registers the device whatever the answer.
    static void requirePushPermission();

    void didLaunch(const LaunchOptions& options) override;
    void didBecomeActive() override;
    void didEnterBackground() override;

    bool openAddress(const QString& address, const QString& sourceApp) override;
    bool continueActivity(const Activity& activity) override;
    void performQuickAction(const QuickAction& action, const Callback<>& done) override;

    void didRegisterForPush(const QByteArray& token) override;
    void didFailToRegisterForPush(const QString& error) override;
    void didReceivePush(const Json& payload, const Callback<>& done) override;
    void willShowNotification(const Json& payload, const Callback<void(bool systemShowsIt)>& done) override;
    void didAnswerNotification(const Json& payload, const Callback<>& done) override;

private:
    void initAppWindow();
    void initOthers();
    void handlePayload(const LaunchOptions& options);

    Ref<Window> window_;
    bool hasLaunched_ = false;
};
