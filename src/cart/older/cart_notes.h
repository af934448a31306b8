#pragma once

#include "toolkit/view/view.h"

// The blocks of the one-page cart that show nothing of what is in it.
class CartNotes {
public:
    // Fills a page of that height.
    static Ref<View> drawNoItems(double height, const Callback<>& onContinue);
    // Stands above the saved products.
    static Ref<View> drawNoItemsButHasSaveLater(const Callback<>& onContinue);
    // For developers: prices the cart for any country.
    static Ref<View> drawShippingTo(const QString& countryId, const Callback<void(const QString&)>& onChange);
    // The security seal, with which the page ends.
    static Ref<View> drawNorton();
};
