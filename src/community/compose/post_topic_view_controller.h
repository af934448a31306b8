#pragma once

#include "platform/core/json.h"
#include "toolkit/view/pending_screen.h"

// The form for a question about a product, or without one in a forum.
class PostTopicViewController : public PendingScreen {
public:
    PostTopicViewController(const QString& forumId, const Json& product);
};
