#pragma once

#include <array>

#include "ui/base/kelb_view_controller.h"
#include "ui/base/paged_rows.h"

class CommunityStickBar;
class Segments;

// The forum's main screen: pictures and films, topics, and the customer's own posts, each list under a tab.
class CommunityViewController : public KelbViewController {
public:
    // Below the bar and the tabs.
    static constexpr int listsTop = 114;

    void viewDidLoad() override;
    void viewWillAppear(bool animated) override;
    void doBackPrev() override;

    int getActiveTabIdx() const { return currentTab_; }
    QString activeFilterValue() const { return lists_[currentTab_].filterValue; }

private:
    enum Tab { Media, Topics, MyPosts };
    // A list is narrowed by its filter value or by its search key, never by both.
    struct List {
        Ref<ListView> view;
        PagedRows* rows = nullptr;
        QString filterValue;
        QString searchKey;
    };

    void drawIt();
    template <class T>
    void addList(Tab tab, const Ref<T>& list, const QString& identifier);
    PagedRows::Request requestOf(Tab tab, const QString& path, const QString& filterParameter);

    void onSegChange(int tab);
    void showTab(int tab);
    void showSegTableView(int tab);
    void narrow(const QString& filterValue, const QString& searchKey);
    void loadNarrowed(const QString& filterValue, const QString& searchKey);
    void onNotifyCommuntityTopicAdded();
    void onNotifyCommuntityFilterValueSelect(const Json& value);
    void onNotifyCommuntityFilterSearchKey(const QString& key);
    void doPostNew();

    std::array<List, 3> lists_;
    int currentTab_ = Media;
    Ref<Segments> tabSeg_;
    Ref<CommunityStickBar> stickBar_;
    // The third tab has sent the customer to the login.
    bool awaitsLogin_ = false;
};
