#pragma once

#include "platform/core/json.h"
#include "toolkit/view/pending_screen.h"

// The deals that end soon.
class NewFlashDealViewController : public PendingScreen {
public:
    // The query of a link presets category and order.
    explicit NewFlashDealViewController(const Json& deepLinkQuestions = {});

private:
    Json deepLinkQuestions_;
};
