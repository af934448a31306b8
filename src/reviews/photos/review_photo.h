#pragma once

#include "toolkit/media/photo_browser.h"

// One photo of a customer in its two sizes; where the shop names only one, both are that.
struct ReviewPhoto {
    QString small;
    QString large;
};

void showReviewPhotos(ViewController& presenter, const QList<ReviewPhoto>& photos,
                      const PhotoBrowser::Options& options);
