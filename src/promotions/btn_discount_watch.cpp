#include "promotions/btn_discount_watch.h"

#include "platform/core/pending.h"

BtnDiscountWatch::BtnDiscountWatch(QRectF frame) : View(frame) {
    PENDING("BtnDiscountWatch::BtnDiscountWatch");
}

void BtnDiscountWatch::setCellProd(const Ref<Record>& product) {
    PENDING("BtnDiscountWatch::setCellProd");
}
