#pragma once

#include "platform/core/json.h"
#include "toolkit/view/pending_screen.h"

// The form for a post with photos.
class PostImageViewController : public PendingScreen {
public:
    PostImageViewController(const QString& forumId, const Json& product, const QString& orderId);
};
