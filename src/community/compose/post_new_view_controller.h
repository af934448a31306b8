#pragma once

#include "platform/core/json.h"
#include "toolkit/view/pending_screen.h"

// The form for a new topic in a forum.
class PostNewViewController : public PendingScreen {
public:
    explicit PostNewViewController(const Json& forumId = {});
};
