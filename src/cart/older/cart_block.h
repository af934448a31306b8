#pragma once

#include "cart/older/cart_page_delegate.h"
#include "toolkit/text/label.h"

// A part of the one-page cart. It is drawn from one reply and thrown away with the next, so what is to happen after a
// request belongs to the page. It draws left to right and ends with mirror().
class CartBlock : public View {
public:
    using Page = Weak<CartPageDelegate>;

protected:
    static constexpr double bandHeight = 15;
    // Below the band and the title.
    static constexpr double contentTop = 55;
    static constexpr double smallRowHeight = 60;
    static constexpr QChar trashCan{0xf014};

    // As wide as the screen, without a height.
    explicit CartBlock(const Page& page);

    // The grey band, the title and a line below it, which is answered. A count of items follows the title.
    Ref<View> addHeading(const QString& title, std::optional<int> count = {}, int countFontSize = 12);
    // Picture, name and price of a product that is not in the cart, and a badge unless its text is empty.
    Ref<View> addSmallRow(View& list, int index, const Json& product, double infoWidth, const QString& badge);
    // The framed word at the end of such a row.
    Ref<Label> addSmallButton(View& row, const QString& title);
    static Ref<Label> addTrashCan(View& parent, QRectF frame, QColor color);
    void mirror();

    // Fetches the product and opens its options for the line, to change it or to buy it again.
    void openSelector(Json line, bool isShopcartUpdate);
    // The completion for a removal, which is remembered once the shop has agreed.
    ChangeEnds removalOf(const Json& product);

    // The page outlives the drawing of its blocks and their taps.
    const Page page;
};
