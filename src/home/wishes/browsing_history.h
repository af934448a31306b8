#pragma once

#include "app/net/kq_cloud.h"
#include "platform/core/notifications.h"

// The products viewed on this device, for the lists that show them.
struct BrowsingHistory {
    // The latest first. It answers as the shop does, so that the pages are counted like those of any other list.
    static Ref<CloudFuture> getHistoryDatas(int page, const KQCloud::Finish& finish);
    // Asks before it clears them.
    static void tapTrashHistory();

    static constexpr Notification<> cleared{"notify.history.cleared"};
};
