#pragma once

#include "catalog/tree/category_page_view_delegate.h"
#include "platform/json/json.h"
#include "toolkit/view/view.h"

class CategoryPageView;
class DropDownMenu;
class KelbViewController;

// The bar above a product list, with its buttons for the categories, the order and the filter.
class CateScreeningView : public View, public CategoryPageViewDelegate {
public:
    static constexpr double barHeight = 45;

    // In hidden mode it has no height and draws nothing, but still follows the list.
    CateScreeningView(KelbViewController* controller, bool isHiddenMode);

    // After every first page, with its reply and the parameters it was asked with. Until then the bar is empty.
    void rebuildHeader(const Json& reply, const Json& params, const Ref<CateNewestModel>& model);
    // Records by id, whose "v" the filter button shows in place of its word.
    void setSelectedFilters(const Json& filters) { selectedFilters_ = filters; }

    bool getCateSelectorShowing();
    // The categories and the orders.
    void closeMenus();
    void filtrateSourceModel(const Ref<CateNewestModel>& model) override;

private:
    bool isCovered() const;
    void drawIt();
    void drawFiltrate();
    Ref<CategoryPageView> pageView();

    void tapCategory();
    void tapSortHeader();
    void tapSortRow(int index);
    void tapFilterHeaderNew();
    void cateFilterReload();

    Weak<KelbViewController> controller_;
    Ref<CateNewestModel> newestModel_;
    Ref<CategoryPageView> pageView_;
    Ref<DropDownMenu> sortMenu_;
    Json selectedFilters_;
    bool isHiddenHeaderMode_;
    // The customer has picked an order here.
    bool isInitSort_ = false;
};
