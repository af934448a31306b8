/*
 * Lists the purchased products, marks the one whose id is in prodId_ and hands a picked one to
 * onProdSelected. A pick changes prodId_ and redraws the rows, so drawRow moves the mark, and
 * shortly after that the choice is reported and the screen closes.
 */
#include "account/products/my_buyed_view_controller.h"

#include "app/core/kq_language.h"
#include "platform/queues/main_queue.h"
#include "toolkit/lists/cell.h"
#include "toolkit/pictures/image_view.h"
#include "toolkit/screens/screen_registry.h"
#include "toolkit/text/label.h"
#include "ui/base/closing.h"
#include "ui/base/paged_table.h"

SCREEN(MyBuyedViewController);

MyBuyedViewController::MyBuyedViewController(const QString& prodId) : prodId_(prodId) {}

void MyBuyedViewController::viewDidLoad() {
    KelbViewController::viewDidLoad();
    setNaviTitle(KQLanguage::get("ACCOUNT.PURCHASES"));
    list_ = containerView()->addSubview(make<PagedTable>(
        containerView()->bounds(), *this, PagedRows::pagesOf(*this, "/index.php?com=customer&t=purchaseHistory")));
    list_->tellsFailedNextPage = true;
    list_->idOf = [](const Json& product) { return product.kq_productId(); };
    list_->setRowHeight(90);
    list_->setCell<Cell>({this, &MyBuyedViewController::drawRow});
    list_->onSelect = {this, &MyBuyedViewController::pick};
    list_->loadFirstPage(PagedRows::Wait::PageLoading);
}

void MyBuyedViewController::drawRow(Cell& cell, const Ref<Record>& product) {
    const Json& json = product->json;
    const Ref<View> row = cell.content();
    row->removeAllSubviews();
    row->addSubview(make<ImageView>(QRectF(10, 10, 70, 70), Image(), ContentMode::Fit))
        ->load(json.kq_productImageUrl());
    // The texts start at 90, right of the picture, and end 45 before the edge: in a row 375 wide
    // they get 240 and stop at 330.
    row->addLabel({90, 12, row->width() - 135, 40}, "14,#ink,line2", json.kq_productName());
    row->addLabel({90, 56, row->width() - 135, 20}, "b14,#accent", json.safeString("products_price"));
    row->rtlChilds();
    cell.setIdentifier("Bought-" + json.kq_productId());
    cell.setChecked(json.kq_productId() == prodId_);
}

// The mark is seen to move before the screen goes.
void MyBuyedViewController::pick(const Ref<Record>& product) {
    // The exchange returns the old value, so the first tap passes and later ones stop here. The
    // flag is not set back: one screen reports one pick at most.
    if (std::exchange(hasPicked_, true)) return;
    prodId_ = product->json.kq_productId();
    list_->reload();
    MainQueue::after(0.1, this, [this, product] {
        // The customer may have left during the 0.1 seconds, and then nothing is reported.
        if (isGone()) return;
        onProdSelected(product->json);
        closeScreen(*this);
    });
}
