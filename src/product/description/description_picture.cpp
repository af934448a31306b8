/*
 * Loads, sizes and releases one picture. show() asks once, take() receives the answer, and letGo()
 * resets the state so that show() can ask again.
 */
#include "product/description/description_picture.h"

#include "app/core/i_context.h"
#include "app/util/text_util.h"
#include "platform/device/device.h"
#include "ui/style/decoration.h"
#include "ui/style/shop_look.h"

namespace {

// What is narrower is an icon, and keeps its size.
constexpr double iconWidth = 50;

}  // namespace

DescriptionPicture::DescriptionPicture(double width, const QString& url)
    : ImageView(QRectF(0, 0, width, 50)), url_(url) {
    setIdentifier("DescPicture");
    setBackground(ShopLook::page);
    onTap(this, &DescriptionPicture::tapDetailImage);
}

void DescriptionPicture::show() {
    if (!isAsked_) asyncDownEmbedImg();
}

void DescriptionPicture::letGo() {
    // A failed picture shows the placeholder, so it counts neither as come nor as loading, and
    // stays failed until it is tapped.
    if (!hasCome_ && !isLoading()) return;
    cancelLoad();
    setImage({});
    isAsked_ = hasCome_ = false;
}

void DescriptionPicture::asyncDownEmbedImg() {
    isAsked_ = true;
    setMode(ContentMode::Stretch);
    load(TextUtil::fixUrlEncode(url_), {}, {.retryFailed = true}, {this, &DescriptionPicture::take});
}

void DescriptionPicture::take(const Loaded& loaded) {
    hasCome_ = bool(loaded.image);
    if (!hasCome_) {
        setMode(ContentMode::Center);
        return setImage(Image::named("no-image-emb"));
    }
    const QSizeF own = loaded.image.size();
    double shown = IContext::debugLevel() > 10 && Device::current().isPad() ? Decoration::screenWidth() / 2 : width();
    if (own.width() < iconWidth) shown = std::min(shown, own.width());
    // A picture of 600 by 300 in a width of 300 becomes 150 high; an icon 20 wide stays 20 wide.
    setSize({shown, own.height() / own.width() * shown});
    // letGo() keeps the height, so a later arrival need not have the pieces stacked again.
    if (!std::exchange(knowsHeight_, true)) onResize();
}

void DescriptionPicture::tapDetailImage() {
    hasCome_ ? onOpen() : tapReloadDetailImg();
}

void DescriptionPicture::tapReloadDetailImg() {
    popBackgroundColor(ShopLook::faint, 0.1);
    // With the placeholder gone isLoading() is true again, and letGo() can end the new request.
    setImage({});
    asyncDownEmbedImg();
}
