#pragma once

#include "ui/base/kelb_view_controller.h"

class HistoryPage;
class WishListPage;

// The drawer's pane with the wish list and the products seen last, side by side above a tab bar. Its requests go on
// while it is closed.
class RightWishNewViewController : public KelbViewController {
public:
    void viewDidLoad() override;
    void viewWillAppear(bool animated) override;
    void viewDidAppear(bool animated) override;
    void viewDidDisappear(bool animated) override;

    void willRotate(bool toLandscape, double seconds) override;
    void willAnimateRotation(bool toLandscape, double seconds) override;
    void didRotate() override;

    // The pages have title bars of their own.
    void drawTopNaviBar() override {}
    RichText emptyTitle(ListView& list) override;

private:
    enum class Tab { Wish, History };

    void initBaseView();
    Ref<View> addTab(Tab tab, const QString& identifier, const Action& action);
    QRectF pageFrame(Tab tab) const;
    void drawWishContainer();
    void drawHistoryContainer();

    void tapTabWish();
    void tapTabHistory();
    void slideTo(Tab tab);
    void activeTabIndicator();
    void showIconHistoryAni();

    Tab activeTab_ = Tab::Wish;
    Ref<View> bottomBar_;
    Ref<View> iconWish_, iconHistory_;
    // Each is nothing until it is first needed.
    Ref<WishListPage> wishPage_;
    Ref<HistoryPage> historyPage_;
};
