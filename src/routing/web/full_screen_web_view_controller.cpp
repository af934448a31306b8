#include "routing/web/full_screen_web_view_controller.h"

#include "platform/core/pending.h"

FullScreenWebViewController::FullScreenWebViewController(const QString& url) {
    PENDING("FullScreenWebViewController::FullScreenWebViewController");
}
