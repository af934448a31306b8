#include "home/wishes/drawer_product_list.h"

#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "platform/core/main_queue.h"
#include "platform/core/record.h"
#include "product/product_handler.h"
#include "routing/route_handler.h"
#include "toolkit/controls/endless_scroll.h"
#include "toolkit/controls/pull_to_refresh.h"
#include "ui/base/kelb_view_controller.h"
#include "ui/base/kq_ui_handler.h"
#include "ui/drawer/drawer_controller.h"

namespace {

using Look = DrawerProductList::Look;

QString reuseIdOf(Look look) {
    return look == Look::WishCard ? "WishCard" : look == Look::WishRow ? "WishRow" : "HistoryCard";
}

Ref<Waterfall> layoutFor(Look look) {
    const bool showsCards = look == Look::WishCard;
    const double spacing = showsCards ? IContext::getCtx()->envs->prodCardSpacing : 10;
    const auto layout = make<Waterfall>();
    layout->keepsRatio = true;
    layout->columns = showsCards ? DrawerProductCell::cardColumnCount : 1;
    layout->insets = {spacing, spacing, spacing, spacing};
    layout->columnSpacing = spacing;
    layout->itemSpacing = showsCards ? spacing : 0;
    return layout;
}

}  // namespace

DrawerProductList::DrawerProductList(QRectF frame, KelbViewController& screen, Look look, PagedList::Request request)
    : CollectionView(frame, layoutFor(look)),
      screen_(&screen),
      pages_(make<PagedList>(request)),
      rows_(make<RecordList>()) {
    setClips(true);
    setAutoresizing(FlexibleHeight);
    setDelegate(this);
    EndlessScroll::attach(this, {this, [this] { pages_->loadNext({this, &DrawerProductList::takeNextPage}); }});
    KQUIHandler::customInfiniteScrollingView(this);
    PullToRefresh::attach(this, {this, [this] { loadFirstPage(onRefreshed); }});
    EmptyView::attach(this, &screen);
    setLook(look);
}

void DrawerProductList::setLook(Look look) {
    look_ = look;
    registerCell<DrawerProductCell>(reuseIdOf(look));
    setBackground(look == Look::WishCard ? QColor(0xf4, 0xf4, 0xf4) : Qt::white);
    setLayout(layoutFor(look));
    reload();
}

Json DrawerProductList::products() const {
    return rows_->toJson();
}

void DrawerProductList::loadFirstPage(PagedList::Done done) {
    addedIds_.clear();
    removedIds_.clear();
    EndlessScroll::of(this)->stop();
    // Nobody knows yet whether the list is empty.
    EmptyView::of(this)->setAlpha(0);
    pages_->loadFirst({this, [this, done](const PagedList::Page& page) {
                           takeFirstPage(page);
                           done(page);
                       }});
}

void DrawerProductList::refresh() {
    PullToRefresh::of(this)->trigger();
}

void DrawerProductList::clear() {
    pages_->reset(shownPage_ = 0);
    rows_->clear();
    reload();
    stopWaiting();
}

void DrawerProductList::takeFirstPage(const PagedList::Page& page) {
    if (page.failed()) {
        pages_->reset(shownPage_);
    } else {
        shownPage_ = page.number;
        rows_->records.removeIf(
            [this](const Ref<Record>& row) { return !addedIds_.contains(row->json.kq_productId()); });
        rows_->appendRows(unlistedAmong(page.rows()));
    }
    // After a failure too: the text of an empty list is asked for only then.
    reload();
    stopWaiting();
}

void DrawerProductList::takeNextPage(const PagedList::Page& page) {
    EndlessScroll::of(this)->stop();
    if (page.failed()) return;
    shownPage_ = page.number;
    appendDatas(rows_, unlistedAmong(page.rows()));
}

void DrawerProductList::stopWaiting() {
    PullToRefresh::of(this)->stop();
    EndlessScroll::of(this)->stop();
    EmptyView::of(this)->setAlpha(1);
}

Json DrawerProductList::unlistedAmong(const Json& candidates) const {
    Json kept = Json::list();
    for (const Json& product : ProductHandler::filterSameProds(products(), candidates))
        if (product.isDict() && !removedIds_.contains(product.kq_productId())) kept.append(product);
    return kept;
}

int DrawerProductList::indexOfProduct(const QString& productId) const {
    for (int index = 0; index < rows_->count(); ++index)
        if (rows_->at(index)->json.kq_productId().compare(productId, Qt::CaseInsensitive) == 0) return index;
    return -1;
}

void DrawerProductList::putFirst(const Json& product) {
    const QString productId = product.kq_productId();
    addedIds_.insert(productId);
    removedIds_.remove(productId);
    const int index = indexOfProduct(productId);
    if (index < 0) return appendDataToHeader(rows_, make<Record>(product));
    if (index == 0) return;
    rows_->records.move(index, 0);
    moveItem(index, 0);
}

void DrawerProductList::removeProduct(const QString& productId) {
    removedIds_.insert(productId);
    const int index = indexOfProduct(productId);
    if (index < 0) return;
    // The row's buttons share the record.
    rows_->at(index)->json.set("price_alert", 0);
    deleteItemsAtIndexPath(index, rows_);
}

void DrawerProductList::setPriceAlert(const QString& productId, bool isSet) {
    const int index = indexOfProduct(productId);
    if (index < 0) return;
    rows_->at(index)->json.set("price_alert", int(isSet));
    if (look_ == Look::WishRow) reloadItems({index});
}

int DrawerProductList::itemCount(CollectionView&) {
    return rows_->count();
}

QSizeF DrawerProductList::itemSize(CollectionView&, int index) {
    return DrawerProductCell::sizeFor(look_, *rows_->at(index));
}

Ref<Cell> DrawerProductList::itemCell(CollectionView&, int index) {
    const auto cell = dequeue<DrawerProductCell>(reuseIdOf(look_), index);
    cell->show(look_, rows_->at(index), screen_.ref());
    return cell;
}

void DrawerProductList::didSelectItem(CollectionView&, int index) {
    RouteHandler::openProdDetailFromJson(rows_->at(index)->json);
    MainQueue::after(0.3, this, [this] {
        if (const auto drawer = screen_ ? screen_->drawerController() : nullptr) drawer->closeDrawerAnimated(true);
    });
}
