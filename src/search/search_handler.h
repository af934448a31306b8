#pragma once

#include "platform/core/ref.h"

// The search overlay that every screen can open.
class SearchHandler : public Counted {
public:
    void show();
    // A search then reloads the product list on top instead of opening another.
    void showButSearchNotJump();
    void setLastKeyWord(const QString& keyword);
};
