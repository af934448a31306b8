#pragma once

#include "ui/base/paged_rows.h"

// The shop's wish list, page by page.
struct WishPages {
    static constexpr auto path = "/index.php?com=customer&t=wishlist";
    static constexpr auto allGroups = "all";

    static Ref<CloudFuture> ask(KelbViewController& screen, const QString& groupId, int page,
                                const KQCloud::Finish& finish);
    // The products of a page. They count as wished from now on: the ids kept on the device may be older, or still to
    // come, and an empty heart would add what the customer wants to remove.
    static Json takeProducts(const Json& reply);
};
