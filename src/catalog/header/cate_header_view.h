#pragma once

#include "toolkit/view/view.h"
#include "ui/base/kelb_view_controller.h"

class CateNode;
class CateSelector;
class HeaderChoices;
class HeaderControls;
class HeaderFilterSelector;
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
    int lastSelectOrder() const;
    int lastSelectWarehouse() const;
    void updateLastSelectWarehouse(int warehouse);
    QStringList allowWarehouse() const;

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
    void stayAbovePanels();

    void tapFilterHeader();
    void tapApplyFilter();
    void filterProds();
    void drawSortAndFilter();
    void updateOrderFilterWarehouses();
    void removeSortView();
    void showPriceFields();

    void drawIt();
    void drawNavTokens();
    void drawCateNodeToken(const QString& name);
    void drawSearchBar();
    void clearRow();
    void fitRow();
    void aniNavCateTriangle(bool up);
    void tapListStyle();
    void tapSearchView();

    const Weak<KelbViewController> controller_;
    const Ref<HeaderChoices> choices_;
    Ref<CateSelector> cateSelector_;
    Ref<HeaderFilterSelector> filterSelector_;

    // None of these in hidden mode.
    Ref<ScrollView> horiScroller_;
    Ref<View> horiContainer_;
    Ref<Label> listStyleLabel_;
    Ref<Label> cateDownMark_;
    Ref<HeaderControls> navFilterView_;

    QString currentQueryCateId_;
    // None for a smart category or a search.
    Ref<CateNode> currentCateNode_;
    QString lastKeyword_;
    int listStyle_;
};
