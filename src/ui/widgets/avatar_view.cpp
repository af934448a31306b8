#include "ui/widgets/avatar_view.h"

#include "app/core/notify.h"
#include "app/util/text_util.h"
#include "platform/core/notifications.h"
#include "ui/widgets/customer_avatar.h"

AvatarView::AvatarView(QRectF frame, const QString& url, bool isLocalUser) : View(frame) {
    if (isLocalUser) Notifications::observe(Notify::userAvatarPhotoChange, this, &AvatarView::onNotifyUserImgChange);
    if (TextUtil::isEmpty(url))
        setContents(CustomerAvatar::defaultPortrait());
    else
        replacePicture()->load(TextUtil::fixUrlEncode(url), CustomerAvatar::defaultPortrait());
}

void AvatarView::setImage(const Image& image) {
    replacePicture()->setImage(image);
}

void AvatarView::onNotifyUserImgChange(const Image& picture) {
    if (picture) setImage(picture);
}

Ref<ImageView> AvatarView::replacePicture() {
    removeAllSubviews();
    setCornerRadius(width() / 2);
    setClips(true);
    return addSubview(make<ImageView>(bounds()));
}
