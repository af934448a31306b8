#pragma once

#include "toolkit/view/view.h"

// The floating overlay that translates a text.
class GoogleTranslateView : public View {
public:
    explicit GoogleTranslateView(const QString& text);

    void switchToMaxWithText(const QString& text);
};
