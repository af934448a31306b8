#pragma once

#include "toolkit/view/view.h"

// The live chat, which floats above the screens.
class ChatViewController : public View {
public:
    explicit ChatViewController(const QString& refererPage);
    ChatViewController(const QString& orderId, const QString& refererPage);

    void switchToMax();
};
