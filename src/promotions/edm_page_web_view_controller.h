#pragma once

#include "routing/web/web_view_controller.h"

// The web page of a promotion.
class EDMPageWebViewController : public WebViewController {
public:
    explicit EDMPageWebViewController(const QString& url, const QString& topTitle = {});
};
