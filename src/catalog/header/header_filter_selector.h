#pragma once

#include "toolkit/view/view.h"

class HeaderChoices;
class KelbLinearScroller;
class XSmartCate;

// The filter panel of a CateHeaderView: the list's attribute values as chips to tick or, for a smart category, its
// sub-categories. Ticks wait for Apply; Close drops them.
class HeaderFilterSelector : public View {
public:
    explicit HeaderFilterSelector(const Ref<HeaderChoices>& choices);

    Callback<> onTicksChange;
    Callback<> onApply;
    Callback<void(const XSmartCate&)> onCategory;

    // Each replaces the content. The chips show the applied ticks.
    void addFilterValuesToSelector();
    void showCategoriesOf(const Ref<XSmartCate>& smartCate);

    // It fills the page from `top` down.
    void showFilterSelector(View& page, double top);
    // Leaves the ticks waiting.
    void hideFilterSelector();
    bool isShowing() const { return isShowing_; }
    // While it opens or closes.
    bool isPoping() const { return isPoping_; }

private:
    void drawFilterSelector();
    void clearContent();
    void addGroup(const Json& group);
    Ref<Label> makeChip(const Json& group, const Json& value);
    void addCategoryRow(const Ref<XSmartCate>& entry);
    void endContent();

    void tapFilterValue(Label& chip, const Json& value);
    void tapSmartCateFilterCateRow(const Ref<View>& row, const XSmartCate& entry);
    void tapApplyFilter();
    void tapCloseFilterView();

    const Ref<HeaderChoices> choices_;
    Ref<KelbLinearScroller> filterScroller_;
    Ref<View> buttonBar_;
    bool isShowing_ = false;
    bool isPoping_ = false;
};
