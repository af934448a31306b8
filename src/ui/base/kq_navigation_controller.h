#pragma once

#include "toolkit/screens/navigation_controller.h"

// The app's root stack. A push that comes before the one in front of it has shown its screen is dropped.
class KQNavigationController : public NavigationController {
public:
    using NavigationController::finishChange;
    using NavigationController::NavigationController;

    void push(const Ref<ViewController>& screen, bool animated = true) override;

protected:
    void didShow(const Ref<ViewController>& screen) override;

private:
    bool shouldIgnorePushingViewControllers_ = false;
};
