#pragma once

class Link;

// The links of the shop's newsletters point at the news site, which redirects to the real page. Main thread.
class NewsletterLink {
public:
    static bool matches(const Link& link);
    // Asks the news site once, under a HUD, and routes its answer. Without one the link opens as a web page.
    static void follow(const Link& link);
};
