#pragma once

#include "ui/base/paged_rows.h"

class PagedProducts;

// The shop's wish list, page by page.
struct WishPages {
    static constexpr auto path = "/index.php?com=customer&t=wishlist";
    static constexpr auto allGroups = "all";

    static Ref<CloudFuture> ask(KelbViewController& screen, const QString& groupId, int page,
                                const KQCloud::Finish& finish);
    // For a list in which a product stays when its heart is switched off. All that it shows counts as wished: the ids
    // kept on the device may be older, or still to come, and an empty heart would add what the customer wants to
    // remove.
    static void fill(const Ref<PagedProducts>& list);
};
