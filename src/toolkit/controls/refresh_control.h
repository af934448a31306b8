#pragma once

#include <QMap>

#include "toolkit/lists/scroll_view.h"

// A band at one edge of a scroll view that runs an action when it is pulled into sight, and spins until stop().
class RefreshControl : public View {
public:
    enum class Phase { Stopped, Triggered, Loading };
    static constexpr double bandHeight = 60;

    Phase phase() const { return phase_; }
    bool isLoading() const { return phase_ == Phase::Loading; }
    // In the middle of the band, in place of the usual look of that phase.
    void setView(Phase phase, const Ref<View>& view);
    bool enabled() const { return enabled_; }
    void setEnabled(bool enabled);

    // Shows the spinner and runs the action, also when that is running already.
    void trigger();
    // Shows the spinner alone.
    void spin();
    void stop();

protected:
    explicit RefreshControl(const Ref<ScrollView>& list);

    template <class Control>
    static Ref<Control> attachTo(const Ref<ScrollView>& list, const Callback<>& action) {
        auto control = Control::of(list);
        if (!control) control = make<Control>(list);
        control->action_ = action;
        return control;
    }

    void init() override;
    void layoutSubviews() override;
    void didMoveToSuperview() override;
    // Nothing once the band has left it.
    Ref<ScrollView> list() const;
    void setPhase(Phase phase);

    virtual double top(const ScrollView& list) const = 0;
    // What the band needs beside the content at this moment.
    virtual QMarginsF room() const = 0;
    virtual void didScroll(ScrollView& list) = 0;
    virtual void willLoad(ScrollView& list) {}

private:
    void refresh();
    void follow();

    Weak<ScrollView> list_;
    Callback<> action_;
    QMap<Phase, Ref<View>> views_;
    Ref<View> shownView_;
    QMarginsF room_;
    Phase phase_ = Phase::Stopped;
    bool enabled_ = true;
};
