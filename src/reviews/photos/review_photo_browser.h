#pragma once

#include "toolkit/controls/photo_browser.h"

// One photo of a customer in its two sizes; where the shop names only one, both are that.
struct ReviewPhoto {
    QString small;
    QString large;
};

// The photo browser over a fixed list of customers' photos.
class ReviewPhotoBrowser : public PhotoBrowser {
public:
    static void show(ViewController& presenter, const QList<ReviewPhoto>& photos, const Options& options);

    class Source;
    ReviewPhotoBrowser(const Ref<Source>& source, const Options& options);

private:
    // The browser itself holds it only weakly.
    const Ref<Source> source_;
};
