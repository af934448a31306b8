/*
 * Gives a list the sizes and cells of its products, as cards in columns or as rows in a single
 * one. A size request goes through sizedItem, which has the picture's measures written into the
 * record; the request for a card's cell reads them from there, so sizes come first. fillProdCell
 * then serves both kinds of cell. Products whose pictures have appeared gather in
 * viewedProdsInScene until commitViewedProdsRank reports them.
 */
#include "ui/cells/product_items.h"

#include "analytics/product_tracker.h"
#include "app/core/app_envs.h"
#include "app/core/app_state.h"
#include "app/core/i_context.h"
#include "home/wishes/wish_button.h"
#include "platform/core/journal.h"
#include "platform/core/ratio.h"
#include "platform/json/record.h"
#include "product/options/quick_buy.h"
#include "toolkit/lists/collection_view.h"
#include "toolkit/motion/animation.h"
#include "toolkit/text/label.h"
#include "ui/base/kelb_view_controller.h"
#include "ui/base/kq_ui_handler.h"
#include "ui/cells/mock_card_cell.h"
#include "ui/cells/mock_row_cell.h"
#include "ui/cells/prod_card_cell.h"
#include "ui/cells/prod_row_cell.h"
#include "ui/cells/product_cells.h"
#include "ui/widgets/star_view.h"

namespace {

constexpr int rowSpacing = 10;

const AppEnvs& envs() {
    return *IContext::getCtx()->envs;
}

void configLayout(Waterfall& layout, int columns, double spacing) {
    layout.columns = columns;
    layout.insets = {spacing, spacing, spacing, spacing};
    layout.columnSpacing = layout.itemSpacing = spacing;
}

// The item at an index, with the size of its picture written into it. What is no dictionary counts as an empty one.
Json sizedItem(const Ref<RecordList>& items, int index) {
    const Ref<Record> item = items->at(index);
    if (!item) return {};
    if (!item->json.isDict()) log(format("item:%@", QString(item->json.serialize())));
    KQUIHandler::assertHeightWidthItem(*item);
    return item->json;
}

float rowImageHeight(const Json& product, int imageWidth) {
    // A picture of 300 by 400 has a ratio of 0.75, so at a width of 120 it becomes 160 high.
    return imageWidth / float(ratio(product["width"], product["height"], 1));
}

template <class Kind>
Ref<Cell> mockCell(CollectionView& list, int index, const Json& item) {
    const auto cell = list.dequeue<Kind>(Kind::reuseId, index);
    cell->setMockItem(item);
    return cell;
}

void fadeIn(const Ref<View>& picture) {
    if (IContext::getCtx()->state->isUseAniProdShow) {
        // The fade starts from an invisible picture; ProdCell::prepareForReuse makes it opaque
        // again if the cell is reused midway.
        picture->setAlpha(0);
        animate(0.6, [&] { picture->setAlpha(1); });
    } else if (IContext::debugLevel() > 10) {
        picture->setAlpha(0);
        basic(picture, "show", Animated::Alpha, 1);
    }
}

}  // namespace

ProductItems::ProductItems(KelbViewController& screen) : screen_(&screen) {}

ProductItems::~ProductItems() {
    // What has been seen since the last report would otherwise be lost with this object.
    commitViewedProdsRank();
}

Ref<Waterfall> ProductItems::createWaterFlowLayout(int headerHeight) {
    const auto layout = make<Waterfall>();
    layout->headerHeight = headerHeight;
    configCardLayout(*layout);
    return layout;
}

void ProductItems::configCardLayout(Waterfall& layout) {
    configLayout(layout, envs().cardColumnCount, envs().prodCardSpacing);
}

void ProductItems::configRowLayout(Waterfall& layout) {
    configLayout(layout, 1, rowSpacing);
}

QSizeF ProductItems::collectionViewSizeForItem(CollectionView&, int index, const Ref<RecordList>& items) {
    const Json item = sizedItem(items, index);
    // A card is as high as its picture and the strip below it: on a phone, 240 + 80 = 320.
    const double height =
        item.isMockItem() ? MockCardCell::heightFor(item) : item.intValueForKey("height") + ProdCardCell::infoHeight();
    return QSizeF(item.intValueForKey("width"), height);
}

QSizeF ProductItems::collectionViewRowSizeForItem(CollectionView& list, int index, const Ref<RecordList>& items) {
    const Json item = sizedItem(items, index);
    const double screenWidth = envs().screenWidth;
    // Leaves 10 at either side, the same as the insets that configRowLayout sets.
    const double rowWidth = screenWidth - 2 * rowSpacing;
    if (!item.isMockItem()) return {rowWidth, ProdRowCell::heightFor(rowImageHeight(item, envs().prodRowWidth))};
    // The labels have to wrap at the width that the cell will have, here the column width of the
    // layout; with any other kind of layout the width of a row stands in.
    const auto layout = list.layout().as<Waterfall>();
    return {screenWidth, MockRowCell::heightFor(item, layout ? layout->columnWidth(list.width()) : rowWidth)};
}

Ref<Cell> ProductItems::collectionViewCellForItem(CollectionView& list, int index, const Ref<Record>& item) {
    // Related links are turned away first, as all that follows reads the record as a product.
    if (item->json.isMockItem()) return mockCell<MockCardCell>(list, index, item->json);
    const auto cell = list.dequeue<ProdCardCell>(ProdCardCell::reuseId, index);
    cell->setImageSize(item->json.intValueForKey("width"), item->json.intValueForKey("height"));
    fillProdCell(*cell, index, item);
    return cell;
}

Ref<Cell> ProductItems::collectionViewRowCellForItem(CollectionView& list, int index, const Ref<Record>& item) {
    if (item->json.isMockItem()) return mockCell<MockRowCell>(list, index, item->json);
    const auto cell = list.dequeue<ProdRowCell>(ProdRowCell::reuseId, index);
    const int imageWidth = envs().prodRowWidth;
    // The fraction is cut off, so the picture can be up to a point shorter than the height that
    // was reserved for the row.
    cell->setImageSize(imageWidth, int(rowImageHeight(item->json, imageWidth)));
    fillProdCell(*cell, index, item);
    cell->setSold(item->json.safeString("sold"));
    return cell;
}

void ProductItems::fillProdCell(ProdCell& cell, int index, const Ref<Record>& item) {
    const Json product = item->json;
    cell.indexPath = index;
    cell.prodId = product.safeString("products_id");
    cell.imageURL = product.safeString("image_url");
    cell.discountNumber = product.floatValueForKey("discount");

    cell.prodName->setText(product.kq_productName());
    cell.setProductPrice(productPriceText(product), product.floatValueForKey("final_price"));
    cell.setActivityImageURL(product["activity_label"]["logo"].toText());
    // A card on a phone has neither stars nor a buy button, while both kinds of cell have a wish
    // button.
    if (cell.stars) showProductScore(*cell.stars, product);
    cell.wishBtn->setCellProd(product);
    if (cell.buyBtn) cell.buyBtn->setCellProd(item, screen_.ref());

    // The cell calls this itself, so it lives.
    cell.loadImage({this, [this, &cell] {
                        // Keyed by id, so a product that scrolls past several times is reported
                        // once per batch. Only a first try that succeeds gets here, so a picture
                        // that arrives after a reload neither counts as viewed nor fades in.
                        viewedProdsInScene.set(cell.prodId, "1");
                        fadeIn(cell.loadedImage());
                    }});
    if (screen_) screen_->addFuture(cell.loadedImage());
}

void ProductItems::commitViewedProdsRank() {
    Json ids = Json::list();
    // The exchange leaves an empty dictionary behind, so no batch is reported twice, and a call
    // with nothing new sends nothing.
    for (const QString& id : std::exchange(viewedProdsInScene, Json::dict()).keys()) ids.append(id);
    if (ids.count() > 0) ProductTracker::sharedInstance()->markBatchGCD(ids, 0);
}
