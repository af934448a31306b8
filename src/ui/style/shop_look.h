#pragma once

#include <QColor>

// The colours that recur on the shop's screens. In a style string each goes by its name after a "#", wherever a
// hexadecimal colour may stand: "b14,#accent", "#page,{#rule:1}".
struct ShopLook {
    // Prices, main buttons, whatever is chosen.
    static constexpr QColor accent{0xff, 0x66, 0x00};
    // Texts, from the strongest to the weakest.
    static constexpr QColor ink{0x33, 0x33, 0x33};
    static constexpr QColor soft{0x66, 0x66, 0x66};
    static constexpr QColor quiet{0x99, 0x99, 0x99};
    static constexpr QColor faint{0xcc, 0xcc, 0xcc};
    // Thin lines, and the ground between white blocks.
    static constexpr QColor rule{0xee, 0xee, 0xee};
    static constexpr QColor page{0xf7, 0xf7, 0xf7};

    // Not valid for any other name.
    static QColor named(QStringView name);
};
