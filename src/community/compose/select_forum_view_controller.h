#pragma once

#include "app/net/kelb_forum.h"
#include "platform/core/callback.h"
#include "toolkit/view/pending_screen.h"

// Lets the customer choose a forum.
class SelectForumViewController : public PendingScreen {
public:
    SelectForumViewController(int forumId, const Callback<void(const KelbForum&)>& okBlock);
};
