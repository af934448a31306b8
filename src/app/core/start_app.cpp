/*
 * Connects the controls and registers the event observers before the launch, so both precede the
 * delegate's first work.
 */
#include "app/core/start_app.h"

#include "app/core/app_delegate.h"
#include "app/core/connect_controls.h"
#include "app/core/events_handler.h"
#include "platform/device/application.h"

void startApp(const LaunchOptions& options) {
    connectControls();
    EventsHandler::registerObservers();
    Application::launch(make<AppDelegate>(), options);
}
