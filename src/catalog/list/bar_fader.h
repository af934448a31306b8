#pragma once

#include "toolkit/lists/scroll_view.h"

// Has a bar make way while the customer goes down a list, and brings it back at the first move toward the top.
class BarFader : public Counted {
public:
    BarFader(const Ref<View>& bar, ScrollView& list);

    // For a bar that was drawn anew.
    void forgetHeading() { heading_ = Heading::None; }

private:
    enum class Heading { None, Up, Down };

    void follow(QPointF contentOffset);

    const Ref<View> bar_;
    // The offset at the last step of a drag; none while no finger drags.
    std::optional<double> dragY_;
    Heading heading_ = Heading::None;
};
