#include "promotions/edm_page_web_view_controller.h"

#include "platform/core/pending.h"

EDMPageWebViewController::EDMPageWebViewController(const QString& url, const QString& topTitle)
    : WebViewController(url, topTitle) {
    PENDING("EDMPageWebViewController::EDMPageWebViewController");
}
