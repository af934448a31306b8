#include "community/compose/select_forum_view_controller.h"

#include "platform/core/pending.h"

SelectForumViewController::SelectForumViewController(int, const Callback<void(const KelbForum&)>&) {
    PENDING("SelectForumViewController::SelectForumViewController");
}
