#include "promotions/btn_discount_watch.h"

#include "platform/core/pending.h"
#include "routing/open_pending_screen.h"
#include "toolkit/view/label.h"
#include "ui/style/decoration.h"

BtnDiscountWatch::BtnDiscountWatch(QRectF frame) : View(frame) {
    PENDING("BtnDiscountWatch::BtnDiscountWatch");
    constexpr QChar bell(0xf0a2);
    setIdentifier("PriceAlert");
    Decoration::addGlyph(*this, bounds(), bell, 14, {0xaa, 0xaa, 0xaa})->setAlignment(Alignment::Center);
    onTap(this, [] { openPendingScreen("PriceAlert"); });
}

void BtnDiscountWatch::setCellProd(const Ref<Record>& product) {
    PENDING("BtnDiscountWatch::setCellProd");
}
