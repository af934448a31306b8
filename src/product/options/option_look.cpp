/*
 * Gives a chip its chosen or plain look, and builds the text of a stock line that is waiting.
 */
#include "product/options/option_look.h"

#include "app/core/kq_language.h"
#include "toolkit/pictures/image_view.h"
#include "ui/style/decoration.h"
#include "ui/style/shop_look.h"

void OptionLook::markChosen(View& chip, bool isChosen) {
    constexpr int tickTag = -1;
    // The old tick goes first in either case, so repeated calls don't pile up ticks and a chip no
    // longer chosen loses its own.
    chip.removeChildByTag(tickTag);
    if (!isChosen) return chip.setBorder(Decoration::hairline(), Decoration::hairlineColor);
    chip.setBorder(1, ShopLook::accent);
    const QRectF corner(int(chip.width()) - 12, int(chip.height()) - 12, 12, 12);
    chip.addSubview(make<ImageView>(corner, Image::named("triChecked")))->setTag(tickTag);
}

QString OptionLook::getPaddingLoading() {
    return QString(8, u' ') + KQLanguage::get("CHECKING.STOCKS");
}
