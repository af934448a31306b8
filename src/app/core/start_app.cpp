#include "app/core/start_app.h"

#include "platform/device/application.h"
#include "ui/view/navigation_controller.h"
#include "ui/view/screen_registry.h"
#include "ui/view/window.h"

namespace {

class FirstScreenDelegate : public ApplicationDelegate {
public:
    void didLaunch(const LaunchOptions&) override {
        const auto window = make<Window>();
        window->makeKeyAndVisible();
        window->setRoot(make<NavigationController>(makeScreen("HomeViewController")));
    }
};

}  // namespace

void startApp(const LaunchOptions& options) {
    Application::launch(make<FirstScreenDelegate>(), options);
}
