#pragma once

#include "toolkit/screens/navigation_controller.h"
#include "toolkit/touch/recognizer.h"

// A stack whose swipe back from the edge runs beside any other gesture.
class KelbNavigationController : public NavigationController, public RecognizerDelegate {
public:
    using NavigationController::NavigationController;

    void viewDidLoad() override;
    bool shouldRunTogether(Recognizer& recognizer, Recognizer& other) override { return true; }
    bool shouldBeWaitedFor(Recognizer& recognizer, Recognizer& other) override;
};
