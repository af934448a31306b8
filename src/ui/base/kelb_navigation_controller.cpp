#include "ui/base/kelb_navigation_controller.h"

#include "home/home_view_controller.h"
#include "toolkit/view/gestures.h"

void KelbNavigationController::viewDidLoad() {
    edgeBackRecognizer()->setDelegate(this);
}

bool KelbNavigationController::shouldBeWaitedFor(Recognizer&, Recognizer& other) {
    const Ref<NavigationController> outer = navigationController();
    if (outer && outer->top().as<HomeViewController>()) return false;
    return dynamic_cast<EdgePan*>(&other);
}
