#pragma once

#include "platform/core/ref.h"

// A message with buttons, in a window of its own.
class Alert : public Counted {
public:
    // With one button, which closes it.
    static void show(const QString& title, const QString& message, const QString& cancelTitle);
};
