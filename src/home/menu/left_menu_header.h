#pragma once

#include "toolkit/view/view.h"

class HtmlLabel;
class ImageView;

// The top of the menu: the customer's portrait, name, coupons and points, or the invitation to sign in.
class LeftMenuHeader : public View {
public:
    explicit LeftMenuHeader(double width);

    void showCustomer();
    void showGuest();
    // While the stored login is being checked.
    void showLoginRunning();

    void drawUserCreditInfos();
    void setAvatar(const Image& picture);

private:
    void clear();
    void drawName();
    void drawAvatar();
    void drawVipBadge();

    Ref<ImageView> avatar_;
    Ref<Label> name_;
    Ref<HtmlLabel> credits_;
    Ref<Label> vipBadge_;
    Ref<Spinner> loginSpinner_;
};
