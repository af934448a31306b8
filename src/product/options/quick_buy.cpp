#include "product/options/quick_buy.h"

#include "platform/core/pending.h"
#include "platform/device/device.h"
#include "routing/open_pending_screen.h"
#include "toolkit/view/label.h"
#include "ui/style/decoration.h"

Ref<QuickBuy> QuickBuy::cardNew() {
    return PENDING("QuickBuy::cardNew"), make<QuickBuy>(QRectF(40, 20, 40, Device::current().isPad() ? 75 : 60));
}

QuickBuy::QuickBuy(QRectF frame, QColor iconColor) : View(frame) {
    PENDING("QuickBuy::QuickBuy");
    constexpr QChar cart(0xf07a);
    setIdentifier("QuickBuy");
    Decoration::addGlyph(*this, bounds(), cart, 14, iconColor.isValid() ? iconColor : QColor(0x4d, 0x54, 0x5a))
        ->setAlignment(Alignment::Center);
    onTap(this, [] { openPendingScreen("QuickBuy"); });
}

void QuickBuy::setCellProd(const Ref<Record>& product, const Ref<ViewController>& screen) {
    PENDING("QuickBuy::setCellProd");
}
