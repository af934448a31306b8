#pragma once

#include "ui/base/kelb_view_controller.h"
#include "ui/base/paged_products.h"

class ListStickBar;
class PagedTable;

// A screen that is one list.
class PromotionScreen : public KelbViewController {
public:
    PromotionScreen();
    ~PromotionScreen() override;

    void backToTop() override;

protected:
    // The list fills the container from `top` down.
    Ref<PagedProducts> addProducts(const PagedRows::Request& request, double top = 0);
    Ref<PagedTable> addTable(const PagedRows::Request& request, double top = 0);
    void addStickBar(const QString& analyPage);

    void loadList();
    // After the customer has chosen another category or order.
    void reloadList();
    // For what stands beside the rows in a first page that has come.
    virtual void didLoadList(const Json& reply) {}

private:
    QRectF listFrame(double top) const;
    void adopt(const Ref<ListView>& list, PagedRows& rows);
    void takePage(const PagedRows::Page& page);

    Ref<ListView> list_;
    // The same object as `list_`.
    PagedRows* rows_ = nullptr;
    Ref<ListStickBar> stickBar_;
};
