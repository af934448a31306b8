#pragma once

#include "toolkit/text/label.h"

// A label that is light grey while a finger is on it, and clear afterwards. Its user switches its touches on.
class KelbHoverLabel : public Label {
public:
    using Label::Label;

    void touchesBegan(const Touch& touch) override;
    void touchesEnded(const Touch& touch) override;
    void touchesCancelled(const Touch& touch) override;
};
