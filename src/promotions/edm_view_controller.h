#pragma once

#include "routing/web/web_view_controller.h"

// The shop's newsletter of what is hot, without the site's own header.
class EDMViewController : public WebViewController {
public:
    EDMViewController();

private:
    void loadPage() override;
};
