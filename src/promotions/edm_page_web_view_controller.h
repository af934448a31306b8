#pragma once

#include "routing/web/web_view_controller.h"

// The web page of a promotion. Statistics tell it from other web pages by its class.
class EDMPageWebViewController : public WebViewController {
public:
    using WebViewController::WebViewController;
};
