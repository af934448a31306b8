#pragma once

#include <QStringList>

#include "platform/queues/main_queue.h"
#include "toolkit/controls/carousel.h"

class PageDots;

// The banners at the top of a list. They move on by themselves for as long as this view lives.
class BannerCarousel : public View, public CarouselDelegate {
public:
    struct Variant {
        double secondsPerBanner;
        double slideSeconds;
        bool hidesSingleDot = false;
        // Also for two banners side by side.
        bool hidesDotsOfOnePage = false;
        // No: a pad held sideways halves the height, but shows one banner at a time.
        bool pairsBanners = true;
        // Yes: a picture of another shape is stretched, not cut.
        bool stretches = false;
    };

    // The frame is that for one banner. A pad held sideways shows two side by side, and the view is half as high.
    BannerCarousel(QRectF frame, const Variant& variant, const QStringList& imageUrls);

    void setImageUrls(const QStringList& imageUrls);
    int current() const { return carousel_->current(); }
    Callback<void(int index)> onBannerTap;

    void setPaused(bool paused) { isPaused_ = paused; }
    // Shows another banner to a customer who comes back to the screen.
    void nudge();

    int carouselCount(Carousel& carousel) override { return int(imageUrls_.size()); }
    Ref<View> carouselView(Carousel& carousel, int index, const Ref<View>& reusable) override;
    void carouselDidChange(Carousel& carousel) override;
    void carouselDidTap(Carousel& carousel, int index) override { onBannerTap(index); }
    void carouselWillBeginDragging(Carousel& carousel) override;

private:
    int itemsPerPage() const;
    void addShadowStrip();
    void startAutoSwipe();
    void step();
    void slideTo(int index, double seconds);

    const Variant variant_;
    QStringList imageUrls_;
    Ref<Carousel> carousel_;
    Ref<PageDots> dots_;
    // Active during the rest that follows a drag.
    Timer restAfterDrag_;
    bool isPaused_ = false;
};
