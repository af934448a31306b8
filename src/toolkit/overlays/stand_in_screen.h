#pragma once

#include "toolkit/screens/view_controller.h"

class StandIn;

// The plain screen in place of an outside service's own: its name, what it was given and a button for each answer.
class StandInScreen : public ViewController {
public:
    // Makes the kits use these screens for this run of the app.
    static void install();

    explicit StandInScreen(const Ref<StandIn>& standIn);

    void viewDidLoad() override;
    void viewDidAppear(bool animated) override;
    void didLeave() override;

private:
    double addGiven(View& page, double top);
    double addChoices(View& page, double top);

    Ref<StandIn> standIn_;
};
