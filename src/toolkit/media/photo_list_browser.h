#pragma once

#include "toolkit/media/photo_browser.h"

// The photo browser over a fixed list, which it keeps itself.
class PhotoListBrowser : public PhotoBrowser {
public:
    struct Picture {
        QString address;
        QString thumbnail;
        QString caption;
    };

    // Fades in, in a navigation controller of its own.
    static void show(ViewController& presenter, const QList<Picture>& pictures, const Options& options);

    class Source;
    PhotoListBrowser(const Ref<Source>& source, const Options& options);

private:
    // The browser itself holds it only weakly.
    const Ref<Source> source_;
};
