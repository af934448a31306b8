#pragma once

#include "ui/base/paged_rows.h"

// The shop's wish list, page by page.
struct WishPages {
    static constexpr auto path = "/index.php?com=customer&t=wishlist";
    static constexpr auto allGroups = "all";

    static Ref<CloudFuture> ask(KelbViewController& screen, const QString& groupId, int page,
                                const KQCloud::Finish& finish);
};
