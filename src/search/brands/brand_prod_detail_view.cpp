#include "search/brands/brand_prod_detail_view.h"

#include "app/util/text_util.h"
#include "platform/device/device.h"
#include "routing/route_handler.h"
#include "search/brands/brand_parts.h"
#include "toolkit/text/label.h"
#include "ui/cells/product_cells.h"
#include "ui/style/shrunk_to_fit.h"
#include "ui/widgets/reply_picture.h"
#include "ui/widgets/row_view.h"

namespace {

void tapRowView(const Json& product) {
    if (!product.isMockItem()) RouteHandler::openProdDetailFromJson(product);
}

}  // namespace

BrandProdDetailView::BrandProdDetailView(QRectF frame, const Json& products) : View(frame) {
    const int columns = BrandParts::gridColumns();
    const QSizeF tile(width() / columns, Device::current().isPad() ? 120 : 125.5);
    int count = 0;
    for (const Json& product : products) {
        if (!TextUtil::isDictionaryNoNULL(product)) continue;
        addTile({QPointF(count % columns * tile.width(), count / columns * tile.height()), tile}, product);
        ++count;
    }
    rtlChilds();
    setHeight(addGrayBandNoTopLine(lastSubviewBottom())->bottom());
}

void BrandProdDetailView::addTile(QRectF frame, Json product) {
    setExchangeRate(product);
    const auto tile = addSubview(make<RowView>(frame));
    tile->setIdentifier("Brand.tile." + product.kq_productId());
    addReplyPicture(*tile, {0, 11.5, frame.width(), frame.height() - 36.5}, product.safeString("image_url"),
                    ContentMode::Fit);
    const auto price =
        tile->addLabel({0, frame.height() - 25.5, frame.width(), 25.5}, "13,#3E464A,center", productPriceText(product));
    price->setFont(shrunkToFit(price->font(), price->text(), price->width()));
    tile->onTap([product] { tapRowView(product); });
}
