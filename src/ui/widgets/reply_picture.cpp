/*
 * Adds an image view and fills it by download or from the app's pictures.
 */
#include "ui/widgets/reply_picture.h"

#include "app/util/text_util.h"

Ref<ImageView> addReplyPicture(View& parent, QRectF frame, const QString& addressOrName, ContentMode mode) {
    const auto picture = parent.addSubview(make<ImageView>(frame));
    picture->setMode(mode);
    // Any text that begins with "http", in either case, counts as an address.
    if (addressOrName.startsWith("http", Qt::CaseInsensitive))
        picture->setImageWithURL(TextUtil::fixUrlEncode4ImageUrl(addressOrName), SpinnerStyle::Gray);
    else
        picture->setImage(Image::named(addressOrName));
    return picture;
}
