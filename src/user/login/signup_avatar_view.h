#pragma once

#include "toolkit/pictures/image_view.h"

// The portrait that the avatar service knows for an e-mail address. Without one it is empty.
class SignupAvatarView : public ImageView {
public:
    explicit SignupAvatarView(QRectF frame);

    // The portrait of another address goes at once: it must not become the new account's.
    void fetchUserPhoto(const QString& mail);

private:
    void showProfile(const Json& profile);
    void fadeIn();

    QString mail_;
    bool isFetching_ = false;
};
