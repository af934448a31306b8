#pragma once

#include "platform/core/ref.h"

class DrawerController;

// The shop's drawer around the context's root stack, with new panes: the menu on the side where lines begin, the wish
// list on the other. Also allows the swipe back over the full screen where the language runs left to right.
Ref<DrawerController> makeAppDrawer();
