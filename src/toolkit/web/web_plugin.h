#pragma once

class QUrl;
class WebPage;
class WebView;

// The web engine, which lies in a library beside the program: linked in, it would slow every start.
class WebPlugin {
public:
    // Loads it at first use. It stays until the process ends.
    static const WebPlugin& get();
    static bool isLoaded();

    // The page's new widget owns it.
    virtual WebPage& openPage(WebView& view) const = 0;
    // For the next customer: see WebView.
    virtual void beginAnew() const = 0;
    // The test shop keeps back its answer to this address, or no longer: meanwhile the load counts as idle.
    virtual void setHeld(const QUrl& url, bool held) const = 0;

protected:
    ~WebPlugin() = default;
};

// The library's entry.
extern "C" const WebPlugin* kelbrinWebPlugin();
