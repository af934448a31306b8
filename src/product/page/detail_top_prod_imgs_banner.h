#pragma once

#include "platform/queues/main_queue.h"
#include "toolkit/controls/carousel.h"
#include "toolkit/media/photo_browser.h"

class ImageView;
class KelbViewController;

// The pictures at the top of the product page. They move on by themselves, follow the chosen option, slide under the
// title as the page scrolls, and open on the whole screen.
class DetailTopProdImgsBanner : public View, public CarouselDelegate, public PhotoBrowserDelegate {
public:
    // The picture on the card from which the page was opened. It comes first, and is shown as it is until a sharper one
    // has arrived.
    struct Jump {
        QString url;
        Image image;
    };

    DetailTopProdImgsBanner(const Json& product, const Weak<KelbViewController>& page, const QString& uuid,
                            const Jump& jump);

    // The badge of the product's campaign, when it has one, in the top corner of that view.
    static void addActivityBadge(View& parent, const Json& product);

    void startAutoSwipe();
    void suspendState() { timer_.stop(); }
    void resumeState() { startAutoSwipe(); }
    // Shows another picture to a customer who comes back.
    void autoSwipeThumbNext();
    void swipeToFirst() { thumbView_->scrollTo(0, 0.1); }
    void scrollViewDidScroll(double offset, View& titleShadow);
    void clearVars();

    QStringList thumbImgs() const { return thumbImgs_; }
    int current() const { return thumbView_->current(); }
    Ref<View> getCurrentItemView() const { return thumbView_->currentView(); }
    Image getFirstThumbImage() const { return firstThumbImage_; }

private:
    class Item;

    int carouselCount(Carousel& carousel) override { return int(thumbImgs_.size()); }
    QSizeF carouselItemSize(Carousel& carousel) override;
    Ref<View> carouselView(Carousel& carousel, int index, const Ref<View>& reusable) override;
    void carouselDidTap(Carousel& carousel, int index) override { tapThumbImg(index); }
    void carouselWillBeginDragging(Carousel& carousel) override;
    int photoCount(PhotoBrowser& browser) override { return int(thumbImgs_.size()); }
    Photo photoAt(PhotoBrowser& browser, int index) override;
    Photo thumbnailAt(PhotoBrowser& browser, int index) override;

    void addCounter();
    void didLoadImage(const ImageView& picture);
    void step();
    void onNotifyProductSwipeImgChange(const QString& imagePath);
    void tapThumbImg(int index) { openBrowser("Thumb_Click", index, false); }
    void tapThumbCounterView() { openBrowser("Thumb_Counter_Click", current(), true); }
    void openBrowser(const char* event, int firstIndex, bool startsOnGrid);

    const Json product_;
    const Weak<KelbViewController> page_;
    Jump jump_;
    QStringList thumbImgs_;
    Ref<Carousel> thumbView_;
    Image firstThumbImage_;
    Timer timer_;
    // Active during the pause that follows a drag.
    Timer pendingSwipeTimer_;
};
