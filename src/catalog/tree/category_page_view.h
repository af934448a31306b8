#pragma once

#include "catalog/tree/category_page_view_delegate.h"

class CateSelector;
class KelbViewController;
class XSmartCate;

// The categories page over a product list. It writes a choice into the list's filter state.
class CategoryPageView : public Counted {
public:
    CategoryPageView(KelbViewController* controller, const Ref<CateNewestModel>& model);

    Weak<CategoryPageViewDelegate> delegate;
    // Set it again when the list has taken another state.
    Ref<CateNewestModel> newestModel;

    // Opens the page, or closes it when it is open.
    void showCateListView();
    // From then on the page slides sideways and stays open after a choice.
    void activeCateSelectorFromLeft();
    void hideCateSelector();
    // Yes while it is open.
    bool getShowOrHidden() const;

private:
    void doControllerGoCate(const XSmartCate& entry);

    Ref<CateSelector> selector_;
};
