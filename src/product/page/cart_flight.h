#pragma once

#include "toolkit/view/view.h"

// The picture of what was added flies in an arc into a cart, whose badge then flips over to the new count. Flights do
// not disturb one another, and each ends with `Notify::cartNumChanged`, also when its screen has gone meanwhile.
struct CartFlight {
    // The accessories' addresses are joined by ","; those that are cached fly along.
    void start(const QString& imageUrl, const QString& accProdImgs) const;

    // The picture starts from its middle.
    Weak<View> host;
    Weak<View> cartIcon;
    Weak<View> badge;
    // Once the picture has faded.
    Callback<> refreshBadge;

private:
    void animationDownImg(const Image& image, const QString& accProdImgs) const;
    void animationDidStop(const Ref<Layer>& picture) const;
};
