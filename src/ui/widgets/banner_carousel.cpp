/*
 * Shows banners in a wrapping Carousel and keeps the page dots in step with it. The constructor
 * settles the height first, then builds the carousel, the dots and the shadow, fills in the
 * addresses and starts a repeating timer. Each tick ends in slideTo(), as does nudge(), and the
 * carousel reports back through carouselDidChange(), which moves the dots. Pausing or dragging
 * doesn't stop the timer: step() lets those ticks pass unused.
 */
#include "ui/widgets/banner_carousel.h"

#include "app/core/app_envs.h"
#include "app/core/i_context.h"
#include "app/util/text_util.h"
#include "platform/core/random.h"
#include "platform/device/device.h"
#include "toolkit/controls/page_dots.h"
#include "toolkit/pictures/image_view.h"

namespace {

constexpr double secondsOfRestAfterDrag = 3;
constexpr double nudgeSeconds = 0.8;
// One nudge in five goes back, the others forward.
constexpr int nudgesPerBackwardNudge = 5;

int bannersPerPage() {
    return Device::current().isPad() && IContext::getCtx()->envs->isLandscape ? 2 : 1;
}

}  // namespace

BannerCarousel::BannerCarousel(QRectF frame, const Variant& variant, const QStringList& imageUrls)
    : View(frame), variant_(variant) {
    setIdentifier("BannerCarousel");
    // Must come before the children are made, since they take their frames from the new height.
    // Two banners a page turn 375 into 187, also for a variant that doesn't pair them.
    setHeight(std::trunc(height() / bannersPerPage()));

    carousel_ = addSubview(make<Carousel>(bounds()));
    carousel_->setDelegate(this);
    carousel_->setWraps(true);
    carousel_->setItemsPerPage(itemsPerPage());

    dots_ = addSubview(make<PageDots>(QRectF(0, height() - 20, width(), 20)));
    dots_->setCurrentColor({0xff, 0x64, 0x07});
    dots_->setColor({0xff, 0xff, 0xff, 0xb0});
    dots_->setUserInteraction(false);

    addShadowStrip();
    setImageUrls(imageUrls);
    startAutoSwipe();
}

int BannerCarousel::itemsPerPage() const {
    return variant_.pairsBanners ? bannersPerPage() : 1;
}

void BannerCarousel::addShadowStrip() {
    const auto strip = addSubview(make<View>(QRectF(0, height() - 5, width(), 5)));
    strip->setContents(Image::named("detail_shadow"));
    strip->setAlpha(0.3);
    strip->setUserInteraction(false);
}

void BannerCarousel::setImageUrls(const QStringList& imageUrls) {
    // After the exchange the old list is compared with the new one, so an unchanged list causes no
    // reload.
    if (std::exchange(imageUrls_, imageUrls) == imageUrls) return;
    dots_->setCount(int(imageUrls_.size()));
    const bool hidesDots = (variant_.hidesSingleDot && imageUrls_.size() == 1) ||
                           (variant_.hidesDotsOfOnePage && imageUrls_.size() <= itemsPerPage());
    dots_->setAlpha(hidesDots ? 0 : 1);
    carousel_->reload();
    dots_->setCurrent(current());
}

void BannerCarousel::nudge() {
    const int index = current() + (Random::below(nudgesPerBackwardNudge) == 0 ? -1 : 1);
    // Back from banner 0 gives -1, which becomes 1: the customer still sees another banner.
    slideTo(std::abs(index), nudgeSeconds);
}

void BannerCarousel::startAutoSwipe() {
    MainQueue::every(variant_.secondsPerBanner, this, &BannerCarousel::step);
}

void BannerCarousel::step() {
    if (!isPaused_ && !restAfterDrag_.isActive()) slideTo(current() + 1, variant_.slideSeconds);
}

void BannerCarousel::slideTo(int index, double seconds) {
    // Past the last banner it goes on at the first: with 4 banners, index 4 becomes 0.
    carousel_->scrollTo(index < imageUrls_.size() ? index : 0, seconds);
}

Ref<View> BannerCarousel::carouselView(Carousel& carousel, int index, const Ref<View>& reusable) {
    Ref<ImageView> picture = reusable.as<ImageView>();
    if (!picture) {
        picture = make<ImageView>(QRectF({0, 0}, carouselItemSize(carousel)));
        picture->setClips(true);
        picture->setMode(variant_.stretches ? ContentMode::Stretch : ContentMode::Fill);
    }
    // The banner that this view showed before may have failed.
    picture->showReloadBtn(false);
    picture->setImageWithURL(TextUtil::fixUrlEncode4ImageUrl(imageUrls_.value(index)), SpinnerStyle::Gray);
    return picture;
}

void BannerCarousel::carouselDidChange(Carousel&) {
    dots_->setCurrent(current());
}

void BannerCarousel::carouselWillBeginDragging(Carousel&) {
    // A new drag restarts the rest, which counts from the start of the drag. The callback is empty
    // because step() only asks whether the timer is active.
    restAfterDrag_.cancel();
    restAfterDrag_ = MainQueue::after(secondsOfRestAfterDrag, this, [] {});
}
