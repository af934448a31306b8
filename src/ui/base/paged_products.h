#pragma once

#include "ui/base/paged_collection.h"

class ProductItems;

// Products in pages, as cards or as rows, each listed once; a tap opens one. `paged_rows.h` has the rules.
//
//     list_ = containerView()->addSubview(
//         make<PagedProducts>(containerView()->bounds(), *this, initListStyle, PagedRows::pagesOf(*this, path)));
//     switcher->onChange = {list_, &PagedProducts::setListStyle};
//     list_->loadFirstPage(PagedRows::Wait::PageLoading);
class PagedProducts : public PagedCollection {
public:
    static constexpr int cardStyle = 0;
    static constexpr int rowStyle = 1;

    PagedProducts(QRectF frame, KelbViewController& screen, int listStyle, Request request = {});

    // Sets columns and background too.
    void setListStyle(int style);
    bool showsRows() const { return showsRows_; }

    // Yes for replies whose prices are dollars: the cells show them in the customer's currency. Other lists load anew
    // when it changes.
    bool convertsPrices = false;
    // Before a tapped product opens.
    Callback<void(const Json& product)> willOpen;
    // What `onSelect` does at first. A row of links opens nothing.
    void openProduct(const Ref<Record>& row);

    // Tells the tracker which products were seen, and forgets them.
    void commitViewedProdsRank();

    QSizeF itemSize(CollectionView& list, int index) override;

private:
    Ref<Cell> productCell(const Ref<Record>& row, IndexPath path);

    const Ref<ProductItems> items_;
    bool showsRows_ = false;
};
