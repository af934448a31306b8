#pragma once

#include "ui/base/kelb_view_controller.h"
#include "ui/base/renewal.h"

class ListStickBar;
class SavedProductList;

// The account's page of products that were put aside from the cart. The shop sends them all on its first page.
class MySaveForLaterViewController : public KelbViewController {
public:
    void viewDidLoad() override;
    void viewDidAppear(bool animated) override;
    void backToTop() override;

    void reloadPage();

private:
    void takeProducts(const Json& reply);
    void drawCardList(const Json& products);
    void scrollViewDidScroll();

    const Renewal renewal_;
    Ref<SavedProductList> list_;
    Ref<ListStickBar> stickBar_;
};
