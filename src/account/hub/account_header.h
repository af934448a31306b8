#pragma once

#include "toolkit/view/view.h"

class AvatarView;

// The top of the account hub: portrait, name and e-mail address, or for a guest the way to the login.
class AccountHeader : public View {
public:
    explicit AccountHeader(double width);

    void showUser();
    // It shakes when it comes.
    void showGift(bool isOffered);

    Callback<> onTapGift;

private:
    QString avatarAddress_;
    Ref<AvatarView> avatar_;
    Ref<Label> name_, mail_;
    Ref<View> gift_;
};
