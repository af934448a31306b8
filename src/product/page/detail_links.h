#pragma once

#include "platform/core/callback.h"
#include "routing/links/link.h"

// Where the links in the texts and banners of the product page lead.
class DetailLinks {
public:
    // A web address, or a word such as "OurGran" or "CATE123". Others are ignored.
    static void didSelectLink(const QString& link, const QString& productId, const Callback<>& afterLogin);
    // In the screen that the app has for the address, else in its browser.
    static void openAddress(const Link& link);
    static void tapGranDetail();
};
