#pragma once

#include "toolkit/view/view.h"

class ImageView;

// A portrait loaded from an address. That of the logged-in customer follows a change of their picture.
class AvatarView : public View {
public:
    AvatarView(QRectF frame, const QString& url, bool isLocalUser = false);

    void setImage(const Image& image);

private:
    void onNotifyUserImgChange(const Image& picture);
    Ref<ImageView> replacePicture();
};
