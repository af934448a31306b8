#pragma once

#include "toolkit/view/pending_screen.h"

// A web page that has the whole screen.
class FullScreenWebViewController : public PendingScreen {
public:
    explicit FullScreenWebViewController(const QString& url);
};
