#pragma once

#include "ui/base/kelb_view_controller.h"

class AccountHeader;
class AccountMenu;

// The account hub: who is logged in, the ways to all that is theirs, and the logout. Its numbers are fetched anew
// whenever it appears.
class MyAccountViewController : public KelbViewController {
public:
    void viewDidLoad() override;
    void viewWillAppear(bool animated) override;

    void doLanguage();
    void doCurrencySet();

private:
    void drawIt();
    void drawOrderRows();
    void drawWalletRows();
    void drawSettingRows();

    void load();
    void takeSummary(const Json& summary);
    void takeOrderCounts(const Json& reply);
    void tapHeader();
    void tapMessages();
    void tapSetEmail();
    void claimGift();

    Ref<ScrollView> page_;
    Ref<AccountHeader> header_;
    Ref<AccountMenu> menu_;
    Json orderStatuses_;
    bool hasMessages_ = false;
    // Grows with each load, and with whatever makes the one under way out of date.
    int loads_ = 0;
};
