#pragma once

#include "toolkit/view/view.h"
#include "ui/base/kelb_view_controller.h"

class CateNode;
class CateSelector;
class XSmartCate;

// The older header of a product list: a strip with the category or search word, the list's controls and the style
// button, and the panels that these open. Hidden, it has no height and offers only its category selector.
class CateHeaderView : public View, public CateSelectorHeader {
public:
    static constexpr double navHeight = 45;

    // The owner places it.
    CateHeaderView(KelbViewController* controller, bool isHiddenMode, int listStyle);
    ~CateHeaderView() override;

    Callback<void(const QString& cateId)> onGoCate;
    // 0 cards, 1 rows.
    Callback<void(int listStyle)> onChangeListStyle;
    Callback<void(const QString& filterJson, const Ref<CateNode>& node, int sort, int warehouse,
                  const QString& minPrice, const QString& maxPrice)>
        onFilterProds;

    // With the result of a first page and the parameters of its request.
    void rebuildHeader(const Json& result, const Json& params);
    void rebuildSearchHeader(const Json& result, const Json& params);
    // Takes the panels off the screen.
    void clearSelf();

    // Indexes of ListSort and ListWarehouse, and the codes of the warehouses that can be chosen.
    int lastSelectOrder() const { return lastSelectOrder_; }
    int lastSelectWarehouse() const { return lastSelectWarehouse_; }
    void updateLastSelectWarehouse(int warehouse) { lastSelectWarehouse_ = warehouse; }
    QStringList allowWarehouse() const { return allowWarehouse_; }

    // The category selector. Opening it while it is open closes it.
    void activeCateSelector() override;
    // From then on it slides sideways and stays open after a choice.
    void activeCateSelectorFromLeft();
    void hideCateSelector();
    bool isCateSelectorShowing() const;
    // From then on nothing closes it, and its close button leaves the screen.
    void disableCloseButton();

    bool isFilterSelectorShowing() const;

private:
    void doControllerGoCate(const XSmartCate& entry);

    // The strip: cate_header_view_strip.cpp
    void drawIt();
    void drawCateToken();
    void drawNameToken(const QString& name);
    void drawSearchBar();
    void clearRow();
    void fitRow();
    void aniNavCateTriangle(bool up);
    void tapListStyle();
    void tapSearchView();

    // The controls and the filter selector: cate_header_view_controls.cpp
    void drawSortAndFilter();
    void removeSortView();
    void hideFilterSelector();

    const Weak<KelbViewController> controller_;
    Ref<CateSelector> cateSelector_;
    Ref<View> filterBigContainer_;

    // None of these in hidden mode.
    Ref<ScrollView> horiScroller_;
    Ref<View> horiContainer_;
    Ref<Label> listStyleLabel_;
    Ref<Label> cateDownMark_;
    Ref<View> navFilterView_;
    // How much of the controls a search header keeps in sight.
    double lbPriceRight_ = 0;

    Json cateListJson_;
    QString currentQueryCateId_;
    // None for a smart category or a search.
    Ref<CateNode> currentCateNode_;
    QString lastKeyword_;
    QStringList allowWarehouse_;
    int listStyle_;
    int lastSelectOrder_ = 0;
    int lastSelectWarehouse_ = 0;
    // Attribute values by id: those ticked, and those applied.
    Json selectedFilters_ = Json::dict();
    Json lastSelectedFilters_ = Json::dict();
};
