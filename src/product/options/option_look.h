#pragma once

#include <QColor>

class View;

// What the chips, captions and buttons around a product's options have in common.
struct OptionLook {
    static constexpr QColor caption{0x9b, 0xa0, 0xa4};
    static constexpr QColor buy{0xfd, 0x52, 0x00};

    // An orange border with a tick in the corner, or a hairline.
    static void markChosen(View& chip, bool isChosen);
    // What a stock line says while it waits, after blanks that leave room for its spinner.
    static QString getPaddingLoading();
};
