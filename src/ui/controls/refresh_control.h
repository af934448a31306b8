#pragma once

#include "ui/view/view.h"

class ScrollView;

// A band at one edge of a scroll view that runs an action when it is pulled into sight, and spins until stop().
class RefreshControl : public View {
public:
    enum class Phase { Stopped, Triggered, Loading };

    Phase phase() const { return phase_; }
    bool isLoading() const { return phase_ == Phase::Loading; }
    // In the middle of the band, in place of the usual look of that phase.
    void setView(Phase phase, const Ref<View>& view);
    bool enabled() const { return enabled_; }
    void setEnabled(bool enabled);

    // Shows the spinner and runs the action, unless that is running already.
    void trigger();
    void stop();

private:
    Phase phase_ = Phase::Stopped;
    bool enabled_ = true;
};
