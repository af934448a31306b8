#pragma once

#include "toolkit/pictures/image.h"
#include "toolkit/view/view.h"

class ImageView;

// The product page's first frame, drawn from the list's card while the product is being fetched.
class DetailPredrawView : public View {
public:
    explicit DetailPredrawView(const Json& card);

    // The address of the picture that a card shows.
    static QString getPredrawProdImg(const Json& card);

    // Empty until it has arrived.
    Image drawnImage() const;

private:
    void addLoadingIndicator();

    Ref<ImageView> picture_;
};
