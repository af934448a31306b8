#pragma once

#include "ui/base/kelb_view_controller.h"

class ListStickBar;
class PagedProducts;

// All of the customer's wishes, whatever their group, as cards or as rows.
class MyWishlistViewController : public KelbViewController {
public:
    void viewDidLoad() override;
    void backToTop() override;

private:
    void drawCardList();
    void doSwitchListMode();
    void scrollViewDidScroll(QPointF offset);

    Ref<PagedProducts> list_;
    Ref<ListStickBar> listStickBar_;
    Ref<Label> lbListMode_;
};
