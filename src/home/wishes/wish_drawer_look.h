#pragma once

#include "ui/style/decoration.h"

// What the two pages of the wish drawer and its tab bar have in common.
struct WishDrawerLook {
    static constexpr auto barStyle = "#eff3f5";
    static constexpr double slideSeconds = 0.3;

    static double titleViewHeight() { return 44 + Decoration::hairline(); }
    // A square as high as the title bars, at the end of its parent, with a bin in its middle.
    static Ref<View> addTrashBox(View& parent) {
        const double side = titleViewHeight();
        const auto box = parent.addSubview(make<View>(QRectF(parent.width() - side, 0, side, side)));
        box->addIcon("icn_trash.png", 26, 0);
        return box;
    }
};
