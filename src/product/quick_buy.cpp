#include "product/quick_buy.h"

#include "platform/core/pending.h"
#include "platform/device/device.h"

Ref<QuickBuy> QuickBuy::cardNew() {
    return PENDING("QuickBuy::cardNew"), make<QuickBuy>(QRectF(40, 20, 40, Device::current().isPad() ? 75 : 60));
}

QuickBuy::QuickBuy(QRectF frame, QColor iconColor) : View(frame) {
    PENDING("QuickBuy::QuickBuy");
}

void QuickBuy::setCellProd(const Ref<Record>& product, const Ref<ViewController>& screen) {
    PENDING("QuickBuy::setCellProd");
}
