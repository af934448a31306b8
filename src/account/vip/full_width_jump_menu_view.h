#pragma once

#include "toolkit/view/view.h"

// A row of the VIP centre that leads to another page. The caller places it.
class FullWidthJumpMenuView : public View {
public:
    // Without a full bottom its line begins a little way in, as between the rows of one group.
    FullWidthJumpMenuView(const QString& title, const Action& action, bool hasFullBottom);
};
