#pragma once

#include "toolkit/view/view.h"

class ImageView;

// What the views of the cart share.
struct CartLook {
    // The cart's name in statistics.
    static constexpr auto page = "CartV5";
    static constexpr QColor orange{0xff, 0x72, 0x00};
    // A button that can be used, or was just now.
    static constexpr QColor lit{0xfd, 0x73, 0x00};

    static void log(const char* label);
    // An address is fetched, with a spinner; anything else names a picture of the app, or none.
    static void showPicture(ImageView& view, const QString& source, const Callback<>& onLoaded = {});
    // A spinner on a white mask, which takes the view's taps.
    static void showWaiting(View& view, bool waits);
};
