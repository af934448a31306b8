#include "app/core/start_app.h"

#include "app/core/app_delegate.h"
#include "app/core/connect_controls.h"
#include "platform/device/application.h"

void startApp(const LaunchOptions& options) {
    connectControls();
    Application::launch(make<AppDelegate>(), options);
}
