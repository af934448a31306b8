#pragma once

#include "toolkit/screens/navigation_controller.h"

// The app's root stack. A push that comes before the one in front of it has shown its screen is dropped. A way back
// ends at the first form that is half written, where the customer is asked whether it goes on.
class KQNavigationController : public NavigationController {
public:
    using NavigationController::finishChange;
    using NavigationController::NavigationController;

    void push(const Ref<ViewController>& screen, bool animated = true) override;
    void popTo(const Ref<ViewController>& screen, bool animated = true) override;

protected:
    void didShow(const Ref<ViewController>& screen) override;

private:
    bool shouldIgnorePushingViewControllers_ = false;
};
