#include "app/start/start_app.h"

#include "app/start/app_delegate.h"
#include "app/start/connect_controls.h"
#include "app/start/events_handler.h"
#include "platform/device/application.h"

void startApp(const LaunchOptions& options) {
    connectControls();
    EventsHandler::registerObservers();
    Application::launch(make<AppDelegate>(), options);
}
