/*
 * Shows the default portrait, round and bordered, and loads the customer's own over it. An empty
 * address ends the constructor early, so the default and its border stay.
 */
#include "ui/widgets/customer_avatar.h"

#include "app/core/i_context.h"
#include "app/util/text_util.h"
#include "ui/style/decoration.h"

Image CustomerAvatar::defaultPortrait() {
    return Image::named("ico_notSignIn_portrait.png");
}

CustomerAvatar::CustomerAvatar(QRectF frame, const QString& url) : ImageView(frame, defaultPortrait()) {
    setCornerRadius(width() / 2);
    setClips(true);
    setBorder(Decoration::hairline(), QColor(0xcc, 0xcc, 0xcc));
    if (TextUtil::isEmpty(url)) return;

    const auto dropBorder = [this](const Loaded& loaded) {
        // A load without a picture keeps the border.
        if (loaded.image) setBorderWidth(0);
    };
    load(TextUtil::fixUrlEncode(url), drawnImage(), {.retryFailed = true}, {this, dropBorder});
}

CustomerAvatar::~CustomerAvatar() {
    IContext::debugLog("///CustomerAvatar dealloc");
}
