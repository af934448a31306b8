#pragma once

#include "cart/older/cart_block.h"
#include "cart/older/cart_group.h"

class TextField;

// Where the order goes, with the phone and the CPF number when the shop or a carrier asks for them.
class CartAddressView : public CartBlock {
public:
    CartAddressView(const CartGroup& group, const Page& page);

    // Tells the shop of the address that the device keeps for a guest, if any. `then` runs whatever the answer is.
    static void saveLocalAddress(const Callback<>& then);

private:
    void drawShippingAddress(View& box);
    void drawNoAddress(View& box);
    void drawCaption(double y, QChar glyph, const QString& caption);
    void drawInput(QChar glyph, const QString& caption, const Ref<TextField>& field);

    void tapShippingAddress();
    void goSelectShippingAddress();

    // Absent when there is none.
    const Json defAddr_;
};
