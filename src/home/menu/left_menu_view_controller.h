#pragma once

#include "toolkit/screens/view_controller.h"

class LeftMenuHeader;
class LeftMenuRow;
class ScrollView;

// The drawer's pane with the customer and the shop's menu. It opens nothing itself: a tap is announced, and the home
// screen follows it.
class LeftMenuViewController : public ViewController {
public:
    void viewDidLoad() override;
    void viewDidAppear(bool animated) override;
    void viewWillDisappear(bool animated) override;
    void viewDidDisappear(bool animated) override;

private:
    void initMenuView();
    void drawUserInfo();
    void initNotitys();
    void onNotifyUserAvatarPhotoChange(const Image& picture);
    void onNotifyUserAutoLogining();
    void onNotifyUserAutoLoginFinish();

    void updateUserInfoView();
    void setUserInfoStateToGuest();
    void showLoginRunning();
    void tapLeftUserInfo();

    void redrawMenus();
    void addMenu(const Json& entry);
    void activate(const Ref<LeftMenuRow>& row);
    void activeMenuByKey(const QString& key);
    void tapMenu(Recognizer& tap);

    Ref<ScrollView> scroller_;
    Ref<LeftMenuHeader> header_;
    Ref<View> menusView_;
    Weak<LeftMenuRow> lastActiveMenu_;
};
