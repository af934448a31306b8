#pragma once

class QUrl;
class WebWindows;
class WebView;

// The web engine, which lies in a library beside the program: linked in, it would slow every start.
class WebPlugin {
public:
    // At the start: an update may replace its file before the first use, and the new one fits only the new program.
    static void hold();
    // Loads it at first use. It stays until the process ends.
    static const WebPlugin& get();
    static bool isLoaded();

    // The view takes them over, as its widget.
    virtual WebWindows& openWindows(WebView& view) const = 0;
    // For the next customer: see WebView.
    virtual void beginAnew() const = 0;
    // The test shop keeps back its answer to this address, or no longer: meanwhile the load counts as idle.
    virtual void setHeld(const QUrl& url, bool held) const = 0;

protected:
    ~WebPlugin() = default;
};

// The library's entry.
extern "C" const WebPlugin* kelbrinWebPlugin();
