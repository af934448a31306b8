/*
 * Draws the two kinds of row on the pre-orders screen. `showProduct()` empties the cell and lays
 * out what both kinds share, so each render method calls it first; anything added earlier would be
 * removed. The render method then adds its own labels in the lower part of the 120 high row and
 * calls `rtlChilds()` last, when all labels are in place.
 */
#include "orders/preorders/preorder_cells.h"

#include "app/core/kq_language.h"
#include "app/util/text_util.h"
#include "orders/order_record.h"
#include "toolkit/pictures/image_view.h"
#include "toolkit/text/label.h"
#include "ui/drawer/rtl_helper.h"
#include "ui/style/shop_look.h"

namespace {

constexpr double textLeft = 100;

}  // namespace

void AwaitedProductCell::showProduct(const Json& entry, const QString& price) {
    const Json product = entry["productInfo"];
    View& row = *content();
    row.removeAllSubviews();
    if (const QString image = product.safeStringTrim("image_url"); !image.isEmpty()) {
        row.addSubview(make<ImageView>(QRectF(10, 10, 80, 80), Image(), ContentMode::Fit))
            ->setImageWithURL(TextUtil::fixUrlEncode4ImageUrl(image), {}, {.retryFailed = true}, {},
                              SpinnerStyle::Gray);
    }
    row.addLabel({textLeft, 0, width() - textLeft - 10, 40}, "12,#ink,line2", product.kq_productName());
    // The note starts 5 to the right of wherever the price label ends: a price label that keeps
    // its width of 80 ends at 180, so the note starts at 185 and takes the rest of the row less
    // 10.
    const double noteX = row.addLabel({textLeft, 50, 80, 17}, "b14,#accent,fitWidth", price)->right() + 5;
    if (const QString stock = entry.safeStringTrim("stockMessage"); !stock.isEmpty())
        row.addLabel({noteX, 43, width() - noteX - 10, 31}, "12,#quiet,line2", format("(%@)", stock));
    row.addLine(rowHeight - 1);
}

void PresaleAlertCell::renderCell4Presell(const Json& entry, const ProductAction& onBuy,
                                          const ProductAction& onRemove) {
    // A string of its own, because both tap handlers copy it, together with `onBuy` and
    // `onRemove`, and run after `entry` may have gone.
    const QString productId = entry["productInfo"].kq_productId();
    showProduct(entry, entry["productInfo"].safeString("format_final_price"));
    content()->addLabel({10, 100, 80, 12}, "10,#quiet,center", entry.safeString("add_time"));

    const bool canBuy = entry.intValueForKey("canBuyStatus") == 1;
    const auto buy = content()->addLabel({textLeft, 78, 100, 30}, {12, canBuy ? "#accent" : "#aaaaaa", "center"},
                                         KQLanguage::get("PREORDER.BUY.NOW"));
    buy->autoMaxWidth(140, 10);
    buy->border(1, canBuy ? ShopLook::accent : QColor(0xcbcbcb), 4);
    // The grey one takes the tap too, or the row would open the product.
    buy->onTap([=] {
        if (canBuy) onBuy(productId);
    });
    content()->addLabel({width() - 110, 78, 100, 30}, "12,#aaaaaa,center", KQLanguage::get("REMOVE"))->onTap([=] {
        onRemove(productId);
    });
    content()->rtlChilds();
}

void PlacedPreorderCell::renderCell4Preorder(const Json& entry) {
    showProduct(entry, entry.safeString("order_price"));
    // The picture ends at 90, so the date has the 30 that remain under it.
    content()->addLabel({10, 90, 80, 30}, "10,#quiet,center,line2", entry.safeString("date_purchased"));
    content()->addLabel(
        {textLeft, 90, width() - textLeft - 10, 30}, "12,#quiet",
        KQLanguage::getColon("DELIVERY.DATE") + RTLHelper::dateAfterCaption(entry.safeString("book_end_time")));
    content()->rtlChilds();
}
