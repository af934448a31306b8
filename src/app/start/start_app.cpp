/*
 * Empties the temporary folder and sets up controls and observers before the launch, so that they
 * are ready when the app delegate starts.
 */
#include "app/start/start_app.h"

#include "app/start/app_delegate.h"
#include "app/start/connect_controls.h"
#include "app/start/events_handler.h"
#include "platform/device/application.h"
#include "platform/store/folders.h"

void startApp(const LaunchOptions& options) {
    Folders::clearTemporary();
    connectControls();
    EventsHandler::registerObservers();
    Application::launch(make<AppDelegate>(), options);
}
