#pragma once

#include "toolkit/screens/navigation_controller.h"

class KelbViewController;

// The app's root stack. A push that comes before the one in front of it has shown its screen is dropped. A way back
// past something half written goes on only once the customer has agreed; until then everything stays as it is.
class KQNavigationController : public NavigationController {
public:
    using NavigationController::finishChange;
    using NavigationController::NavigationController;

    void push(const Ref<ViewController>& screen, bool animated = true) override;
    void popTo(const Ref<ViewController>& screen, bool animated = true) override;
    // After a choice that changes all that is open. She has not asked to leave what she is writing: then it only closes
    // the screen on which she has chosen.
    void goHomeFrom(ViewController& screen);
    // The first of those that would ask on the way back to that screen.
    Ref<KelbViewController> formAbove(const Ref<ViewController>& screen) const;
    // At once where there is none, otherwise when she has agreed to leave each of them.
    void leaveFormsAbove(const Ref<ViewController>& screen, const Callback<>& goOn);

protected:
    void didShow(const Ref<ViewController>& screen) override;

private:
    bool shouldIgnorePushingViewControllers_ = false;
};
