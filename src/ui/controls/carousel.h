#pragma once

#include "ui/view/view.h"

class Carousel;

class CarouselDelegate {
public:
    virtual ~CarouselDelegate() = default;

    virtual int carouselCount(Carousel& carousel) { return 0; }
    // Unless replaced: the carousel's size, its width shared among the items of a page.
    virtual QSizeF carouselItemSize(Carousel& carousel);
    // `reusable` is a view that has left the screen, or nothing.
    virtual Ref<View> carouselView(Carousel& carousel, int index, const Ref<View>& reusable) { return nullptr; }

    virtual void carouselDidChange(Carousel& carousel) {}
    virtual void carouselDidTap(Carousel& carousel, int index) {}
    virtual void carouselWillBeginDragging(Carousel& carousel) {}
};

// Views side by side that the customer swipes through, endlessly when it wraps around.
class Carousel : public View {
public:
    explicit Carousel(QRectF frame = {});

    void setDelegate(const Weak<CarouselDelegate>& delegate);
    bool paging() const { return paging_; }
    void setPaging(bool paging) { paging_ = paging; }
    bool wraps() const { return wraps_; }
    void setWraps(bool wraps);
    bool bounces() const { return bounces_; }
    void setBounces(bool bounces) { bounces_ = bounces; }
    int itemsPerPage() const { return itemsPerPage_; }
    void setItemsPerPage(int count);
    void setScrollEnabled(bool enabled);

    void reload();
    void reloadItem(int index);
    int count();
    int current() const { return current_; }
    Ref<View> currentView();
    // Nothing for an item that is not on the screen.
    Ref<View> viewAt(int index);
    // 0 seconds jump. When it wraps, any index is good and it takes the shorter way.
    void scrollTo(int index, double seconds);
    // Ends a running movement on the nearest item.
    void stop();
    bool isDragging() const;

private:
    int current_ = 0;
    int itemsPerPage_ = 1;
    bool paging_ = true;
    bool wraps_ = false;
    bool bounces_ = true;
};
