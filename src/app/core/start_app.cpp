#include "app/core/start_app.h"

#include "app/core/connect_controls.h"
#include "app/core/i_context.h"
#include "app/core/init_context.h"
#include "platform/device/application.h"
#include "ui/view/navigation_controller.h"
#include "ui/view/screen_registry.h"
#include "ui/view/window.h"

namespace {

class FirstScreenDelegate : public ApplicationDelegate {
public:
    void didLaunch(const LaunchOptions&) override {
        initContext();
        IContext* ctx = IContext::getCtx();
        ctx->rootViewController = makeScreen("HomeViewController");
        ctx->rootNavController = make<NavigationController>(ctx->rootViewController);
        ctx->rootWindow = make<Window>();
        ctx->rootWindow->makeKeyAndVisible();
        ctx->rootWindow->setRoot(ctx->rootNavController);
    }
};

}  // namespace

void startApp(const LaunchOptions& options) {
    connectControls();
    Application::launch(make<FirstScreenDelegate>(), options);
}
