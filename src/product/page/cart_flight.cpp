/*
 * Flies the picture of an added product from the middle of the host to the cart's badge. start()
 * takes the picture from the cache or downloads it, animationDownImg() sends it along the arc, and
 * animationDidStop() fades it out while the badge flips. The callbacks hold copies of the
 * CartFlight with weak views, so a flight does not need its caller to stay alive.
 */
#include "product/page/cart_flight.h"

#include <QPainterPath>
#include <numbers>

#include "app/core/notify.h"
#include "app/net/kq_img_handler.h"
#include "app/util/text_util.h"
#include "platform/core/ratio.h"
#include "toolkit/motion/animation.h"
#include "toolkit/view/layer.h"
#include "ui/widgets/ui_util.h"

namespace {

constexpr double pictureWidth = 35;

Ref<Layer> flyingPicture(const Image& product, const QString& accProdImgs) {
    QList<Image> accessories;
    for (const QString& url : accProdImgs.split(u',', Qt::SkipEmptyParts))
        if (const Image cached = KQImgHandler::getImageFromCache(TextUtil::fixUrlEncode4ImageUrl(url)))
            accessories.append(cached);
    const Image image =
        accessories.isEmpty() ? product : KQImgHandler::combineImagesToOne(accessories << product, pictureWidth, 10);

    // A picture 400 wide and 500 high gets 35 * 500 / 400 = 43.75, cut to 43.
    const double height = std::trunc(pictureWidth * ratio(image.height(), image.width(), 1));
    const auto picture = make<Layer>(QRectF(0, 0, pictureWidth, height), "CartFlight");
    picture->setContents(image);
    picture->setCornerRadius(8);
    picture->setClips(true);
    picture->setKeepsPicture(true);
    return picture;
}

void announceCount() {
    Notifications::post(Notify::cartNumChanged);
}

// Two half turns of 0.2 seconds each, one after the other. The badge is checked at each turn, as
// it may go away between them.
void flip(const Weak<View>& badge) {
    const auto turn = [badge](double angle) {
        if (badge) badge->setTransform({.angleX = angle});
    };
    animate(
        0.2, [turn] { turn(std::numbers::pi); },
        [turn] {
            animate(
                0.2, [turn] { turn(0); }, &announceCount);
        });
}

}  // namespace

void CartFlight::start(const QString& imageUrl, const QString& accProdImgs) const {
    if (const Image cached = KQImgHandler::getImageFromCacheGridOrView(imageUrl))
        return animationDownImg(cached, accProdImgs);
    KQImgHandler::downImg(
        imageUrl, [flight = *this, accProdImgs](const Image& image) { flight.animationDownImg(image, accProdImgs); });
}

void CartFlight::animationDownImg(const Image& image, const QString& accProdImgs) const {
    // With no place to start from or to land on, the flight is skipped but the new count is still
    // announced.
    if (!host || !badge) return announceCount();
    const QPointF from = host->bounds().center();
    // The layer is a child of the host, so the badge's centre is needed in the host's coordinates.
    const QPointF to = badge->convert(badge->bounds().center(), host.ref());
    QPainterPath arc(from);
    // The bend lies a third of the way across and 400 above the middle height. From (200, 400) to
    // (350, 50) that is (250, -175).
    arc.quadTo({from.x() + (to.x() - from.x()) / 3, (from.y() + to.y()) / 2 - 400}, to);

    const Ref<Layer> picture = host->addLayer(flyingPicture(image, accProdImgs));
    // Placed at the end of the arc beforehand, so that it rests there once the keyframes are over.
    picture->setCenter(to);
    keyframes(picture, "buy", Keyframes::along(arc, 0.8, Curve::EaseIn),
              [flight = *this, picture] { flight.animationDidStop(picture); });
}

void CartFlight::animationDidStop(const Ref<Layer>& picture) const {
    if (cartIcon) UIUtil::aniClick(cartIcon.ref());
    animate(
        1, [picture] { picture->setAlpha(0); },
        [picture, refresh = refreshBadge] {
            picture->removeFromSuperview();
            refresh();
        });
    // Runs beside the fade above and is the shorter of the two, 0.4 seconds against 1, so the
    // count is announced before refresh() is called.
    flip(badge);
}
