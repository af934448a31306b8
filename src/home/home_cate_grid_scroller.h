#pragma once

#include "platform/json/json.h"
#include "toolkit/lists/scroll_view.h"
#include "ui/drawer/rtl_helper.h"

class CateHeaderView;
class XSmartCate;

// The strip of tiles on the home screen: all categories, the shop's promotions, then the smart categories.
class HomeCateGridScroller : public ScrollView, public RTLArrange {
public:
    explicit HomeCateGridScroller(const Json& homeData);

    // In place of the promotions shown so far.
    void appendBlocks(const Json& blocks);
    // Orders the smart categories by the customer's interest.
    void redrawCates();
    // Takes the category selector off the root view. To be called before the strip is dropped.
    void clearForRedraw();

    void rtlContents() override;

private:
    class Tile;

    void drawGridCatalogsCore();
    Ref<Tile> addGridCatalog(const Ref<XSmartCate>& cate);
    void moveTiles(const QList<Ref<XSmartCate>>& ranked);
    void tapGridCatalog(Tile& tile);
    void activeCateHeader();
    void goCate(const QString& cateId);

    const int gridWidth_;
    Json blocks_;
    Ref<View> gridContainer_;
    Ref<CateHeaderView> cateHeader_;
    // The tiles of the smart categories by `sid`, and how many others stand before them.
    QHash<int, Ref<Tile>> cateToViews_;
    int leadingTiles_ = 0;
};
