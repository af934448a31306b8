#pragma once

#include <QUrl>

#include "platform/store/resources.h"

// The script that the app puts into description pages; see pages/webview.js.
struct DescriptionScript {
    static QString element(const QString& name) { return "<script>" + Resources::text(name, "js") + "</script>"; }
    // The web engine does not ask before a script goes to "about:", so ours has a scheme of its own.
    static bool isLoadSignal(const QUrl& url) { return url.scheme() == u"apploadok" || url == QUrl("about:loadOK"); }
};
