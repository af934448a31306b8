#pragma once

#include "toolkit/view/view.h"

class CommunityViewController;
class CommuntitySearchView;
class PostFilterView;

// The dark bar that floats over the forum's lists, with the filter panel and the search box that it opens and the mask
// that they share. It puts all of them on the screen's view.
class CommunityStickBar : public Counted {
public:
    explicit CommunityStickBar(CommunityViewController& controller);

    bool isFilterOpen() const { return isQuickFilterOpen_; }
    bool isSearchOpen() const { return isSearchOpen_; }
    void hideFilter();
    void hideSearch();

private:
    void drawIt();
    void tapQuickFilter();
    void tapQuickSearch();
    void tapMask();

    void initFilterView();
    void active();
    void activeFilterByTab(int tab);
    void activeSearch();

    void addBelowBar(const Ref<View>& view);
    void slideIn(const Ref<View>& view);
    void slideOut(const Ref<View>& view);
    void onNotifyCommuntityTabChange(const Json& tab);

    const Weak<CommunityViewController> controller_;
    Ref<View> filterIcon_, mask_, filterView_;
    // One for each tab.
    QList<Ref<PostFilterView>> filters_;
    Ref<CommuntitySearchView> searchView_;
    bool isQuickFilterOpen_ = false;
    bool isSearchOpen_ = false;
};
