#pragma once

#include "routing/links/link_action.h"

class WebView;

// The screens that the addresses of the shop's sites stand for. Main thread.
class WebRoutes {
public:
    // `webView` is the page that asks, if any. "Handed over" means that no row took the link.
    static LinkAction::Outcome open(const Link& link, const Ref<WebView>& webView);
    static bool namesScreen(const Link& link, const Ref<WebView>& webView);
    static bool needsCustomer(const Link& link);
};
