#include "routing/web/web_view_controller.h"

#include "platform/core/pending.h"

WebViewController::WebViewController(const QString& url, const QString& topTitle, const QString& anchor) : url_(url) {
    PENDING("WebViewController::WebViewController");
    setTitle(topTitle);
}

Ref<WebViewController> WebViewController::withLocalHtml(const QString& name, const QString& topTitle,
                                                        const QString& anchor) {
    const auto screen = make<WebViewController>(QString(), topTitle, anchor);
    screen->localFileName_ = name;
    return screen;
}
