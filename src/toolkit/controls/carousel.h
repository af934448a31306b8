#pragma once

#include <QMap>

#include "toolkit/view/view.h"

class Carousel;
class ScrollView;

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
    bool wraps() const { return wraps_; }
    void setWraps(bool wraps);
    int itemsPerPage() const { return itemsPerPage_; }
    void setItemsPerPage(int count);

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

protected:
    void layoutSubviews() override;

private:
    void loadIfNeeded();
    void arrange();
    bool isEndless() const;
    int indexAt(int place) const;
    int nearestPlace() const;
    QPointF offsetOf(int place) const;
    void didScroll();
    void updateViews();
    void show(int place, const Ref<View>& reusable);
    void didTap(Recognizer& tap);

    Weak<CarouselDelegate> delegate_;
    // As wide as one page. A place is a slot on it; when the carousel wraps, places run on beyond both ends.
    Ref<ScrollView> track_;
    QMap<int, Ref<View>> viewsByPlace_;
    QList<Ref<View>> pool_;
    QSizeF itemSize_{0, 0};
    QSizeF arrangedFor_;
    int count_ = 0;
    int current_ = 0;
    int itemsPerPage_ = 1;
    bool wraps_ = false;
    bool loaded_ = false;
};
