#pragma once

class Link;

// Which of the shop's addresses may be opened because somebody else asks for it: a link, a push, a scanned code,
// another site's page, a text that another customer wrote. Many calls of the shop change something by a mere GET and in
// the customer's name, so an address that is not listed here is refused, on every host of the shop.
class ShopPages {
public:
    // Also for every address of another site, and for the shop's own word. Any thread.
    static bool mayOpen(const Link& link);
    static void tellRefused();

    // From now on no web page gets any further.
    static void guardWebPages();
};
