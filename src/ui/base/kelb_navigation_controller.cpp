/*
 * Makes the stack the delegate of its own edge swipe, for which waiting is a matter between edge
 * pans alone.
 */
#include "ui/base/kelb_navigation_controller.h"

#include "toolkit/touch/gestures.h"
#include "ui/base/kelb_view_controller.h"

void KelbNavigationController::viewDidLoad() {
    edgeBackRecognizer()->setDelegate(this);
}

bool KelbNavigationController::shouldBeWaitedFor(Recognizer&, Recognizer& other) {
    const Ref<NavigationController> outer = navigationController();
    // Null without an outer stack, which skips the home check.
    const auto top = outer ? outer->top().as<KelbViewController>() : nullptr;
    if (top && top->isHome()) return false;
    return dynamic_cast<EdgePan*>(&other);
}
