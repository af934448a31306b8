#pragma once

#include "toolkit/text/label.h"

// The tags by which the app's own decorations are found again.
struct ViewTag {
    static constexpr int loader = -19;
    static constexpr int loaderFilling = -20;
    static constexpr int spot = -21;
    static constexpr int hairline = -22;
    static constexpr int pinnedHairline = -23;
    static constexpr int loadingSpinner = -778;
    static constexpr int reloadButton = -799;
    static constexpr int rightArrow = -812;
    static constexpr int spinner = -110110;
    static constexpr int progressCircle = 149462;
};

// Characters of the icon font.
struct Glyph {
    static constexpr QChar check{0xf00c};
    static constexpr QChar picture{0xf03e};
    static constexpr QChar angleLeft{0xf104};
    static constexpr QChar angleRight{0xf105};
    static constexpr QChar angleUp{0xf106};
    static constexpr QChar angleDown{0xf107};
    static constexpr QChar dot{0xf111};
};

// What lines, arrows and icons look like all over the app.
struct Decoration {
    static constexpr QColor hairlineColor{0xe6, 0xe6, 0xe6};
    static constexpr QColor arrowGray{0xc4, 0xc5, 0xc7};

    static double hairline();
    // How far bands, buttons and forms reach.
    static int screenWidth();
    static Ref<Label> addGlyph(View& parent, QRectF frame, const QString& glyph, double fontSize, QColor color);
    // In the middle of a picture that could not be fetched.
    static Ref<Label> addReloadButton(View& parent, const View::Action& action);
    // An arrow to the right gets the tag by which mirroring knows it.
    static Ref<Label> addArrow(View& parent, QRectF frame, QChar glyph, QColor color = arrowGray);
};
