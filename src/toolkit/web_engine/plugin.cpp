// All that the program sees of this folder.

#include <QQuickWindow>

#include "toolkit/web/web_plugin.h"
#include "toolkit/web_engine/page_windows.h"
#include "toolkit/web_engine/web_engine.h"

namespace {

class EnginePlugin : public WebPlugin {
public:
    // The program runs without OpenGL.
    EnginePlugin() { QQuickWindow::setGraphicsApi(QSGRendererInterface::Software); }

    // Both kinds of view, for payments or not, are opened through this one call.
    WebWindows& openWindows(WebView& view) const override { return PageWindows::open(view); }

    void beginAnew() const override { WebEngine::beginAnew(); }

    // Reaches the pages of ordinary and payment views alike, and starts no engine where none runs
    // yet.
    void setHeld(const QUrl& url, bool held) const override {
        for (PageWindows* page : WebEngine::pages()) page->setHeld(url, held);
    }
};

}  // namespace

const WebPlugin* kelbrinWebPlugin() {
    // Constructed at the first call, and the graphics API with it, which Qt wants chosen before
    // any quick window exists.
    static const EnginePlugin plugin;
    return &plugin;
}
