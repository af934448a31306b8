#pragma once

#include "platform/core/ref.h"

class Json;
class ViewController;

// The floating icon of a running event.
class FloatEventHandler {
public:
    static void processStartupEvent(const Json& event, const Ref<ViewController>& screen);
};
