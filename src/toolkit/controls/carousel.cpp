/*
 * Keeps views only for the items in sight, on a paging track, and maps an unbounded row of places
 * to the delegate's item indexes. Each reload asks the delegate for count and size, arranges the
 * track and fills it; after that, every scroll passes through didScroll, which sets the current
 * index, exchanges views and then tells the delegate. Views that leave go to a pool and are
 * offered to the delegate again. Loading waits for the first layout or the first question that
 * needs the data.
 */
#include "toolkit/controls/carousel.h"

#include "toolkit/lists/scroll_view.h"
#include "toolkit/touch/gestures.h"

namespace {

// So many places lie on each side of a carousel that wraps; nobody swipes that far.
constexpr int endlessPlaces = 20'000;

// Its items show beside it too, and take the finger there.
class Track : public ScrollView {
public:
    Track() {
        // The track is narrower than the carousel when items are, so the carousel does the
        // clipping and neighbours stay visible.
        setClips(false);
        setPaging(true);
        setIndicators(false);
        setScrollsToTop(false);
    }

    bool pointInside(QPointF) const override { return true; }
};

int wrapped(int number, int count) {
    // The remainder of a negative number is negative in C++: for -1 of 5 it is -1, and adding 5
    // makes it 4.
    return (number % count + count) % count;
}

}  // namespace

QSizeF CarouselDelegate::carouselItemSize(Carousel& carousel) {
    return {carousel.width() / carousel.itemsPerPage(), carousel.height()};
}

Carousel::Carousel(QRectF frame) : View(frame) {
    setClips(true);
    track_ = addSubview(make<Track>());
    track_->onTap(this, &Carousel::didTap);
    track_->onOffset.add(this, &Carousel::didScroll);
    track_->onBeginDragging.add(this, [this] {
        if (delegate_) delegate_->carouselWillBeginDragging(*this);
    });
}

void Carousel::setDelegate(const Weak<CarouselDelegate>& delegate) {
    delegate_ = delegate;
    loaded_ = false;
    setNeedsLayout();
}

void Carousel::setWraps(bool wraps) {
    wraps_ = wraps;
    if (loaded_) reload();
}

void Carousel::setItemsPerPage(int count) {
    itemsPerPage_ = std::max(1, count);
    if (loaded_) reload();
}

bool Carousel::isDragging() const {
    return track_->isDragging();
}

void Carousel::loadIfNeeded() {
    if (!loaded_) reload();
}

void Carousel::layoutSubviews() {
    if (!loaded_ || size() != arrangedFor_) reload();
}

void Carousel::reload() {
    // Set first, so that a delegate may call count() while it is being asked without starting
    // another reload.
    loaded_ = true;
    arrangedFor_ = size();
    // Views of the old data may have another size or content, so none is used again.
    for (const auto& view : std::exchange(viewsByPlace_, {})) view->removeFromSuperview();
    pool_.clear();
    count_ = delegate_ ? std::max(0, delegate_->carouselCount(*this)) : 0;
    itemSize_ = delegate_ ? delegate_->carouselItemSize(*this) : QSizeF(0, 0);
    arrange();
    // Called here too, so that the views are made even if the offset did not move.
    didScroll();
}

void Carousel::arrange() {
    const double pageWidth = itemSize_.width() * itemsPerPage_;
    const double beyond = isEndless() ? endlessPlaces * pageWidth : 0;
    track_->setFrame({(width() - pageWidth) / 2, 0, pageWidth, height()});
    track_->setContentSize({count_ * itemSize_.width(), height()});
    // The insets let the track scroll to places below 0 and past the last item, without any
    // content there.
    track_->setInsets({beyond, 0, beyond, 0});
    // After a reload with fewer items the last one becomes current: 5 turns into 2 when 3 are
    // left.
    track_->setContentOffset(offsetOf(std::min(current_, count_ - 1)));
}

bool Carousel::isEndless() const {
    return wraps_ && count_ > itemsPerPage_;
}

int Carousel::indexAt(int place) const {
    // With no items the clamp below would have its upper limit under its lower one, which is
    // undefined.
    if (count_ == 0) return 0;
    return isEndless() ? wrapped(place, count_) : std::clamp(place, 0, count_ - 1);
}

int Carousel::nearestPlace() const {
    return itemSize_.width() > 0 ? qRound(track_->contentOffset().x() / itemSize_.width()) : 0;
}

QPointF Carousel::offsetOf(int place) const {
    // Held within the track's limits, so a place near the end may come to rest away from the
    // page's left edge.
    return {std::clamp(place * itemSize_.width(), track_->minOffset().x(), track_->maxOffset().x()), 0};
}

void Carousel::didScroll() {
    const int before = std::exchange(current_, indexAt(nearestPlace()));
    // The views come before the delegate's call, so currentView() already fits the new index
    // there.
    updateViews();
    if (current_ != before && delegate_) delegate_->carouselDidChange(*this);
}

void Carousel::updateViews() {
    if (count_ == 0 || !(itemSize_.width() > 0)) return;
    // The carousel's left edge, measured on the track. With a width of 375 and items of 300 the
    // track begins at 37.5, so at offset 0 this is -37.5 and places -1 to 1 are in sight; without
    // wrapping, -1 falls away.
    const double left = track_->contentOffset().x() - track_->x();
    // A hair's breadth of a neighbour does not count as seen.
    int first = int(std::floor((left + 0.01) / itemSize_.width()));
    int last = int(std::floor((left + width() - 0.01) / itemSize_.width()));
    if (!isEndless()) first = std::max(first, 0), last = std::min(last, count_ - 1);

    // keys() is a copy, so entries can be taken out on the way. Leaving views are pooled first, to
    // serve the arriving places at once.
    for (const int place : viewsByPlace_.keys()) {
        if (place >= first && place <= last) continue;
        pool_.append(viewsByPlace_.take(place));
        pool_.last()->removeFromSuperview();
    }
    for (int place = first; place <= last; ++place)
        if (!viewsByPlace_.contains(place)) show(place, pool_.isEmpty() ? nullptr : pool_.takeLast());
}

void Carousel::show(int place, const Ref<View>& reusable) {
    const auto view = delegate_ ? delegate_->carouselView(*this, indexAt(place), reusable) : nullptr;
    // The place stays empty, and the delegate is asked again at the next scroll.
    if (!view) return;
    // A screen that keeps its own views may hand out one that stands at another place or waits in the pool.
    pool_.removeOne(view);
    viewsByPlace_.removeIf([&](const auto& entry) { return entry.value() == view; });
    viewsByPlace_[place] = view;
    if (view->size().isEmpty()) view->setSize(itemSize_);
    view->setCenter({(place + 0.5) * itemSize_.width(), height() / 2});
    track_->addSubview(view);
}

void Carousel::reloadItem(int index) {
    for (const int place : viewsByPlace_.keys()) {
        // A wrapping carousel can show one item at several places. show() may also take a view
        // from a place still ahead in this list, hence the second test.
        if (indexAt(place) != index || !viewsByPlace_.contains(place)) continue;
        const auto old = viewsByPlace_.take(place);
        old->removeFromSuperview();
        show(place, old);
    }
}

int Carousel::count() {
    loadIfNeeded();
    return count_;
}

Ref<View> Carousel::currentView() {
    loadIfNeeded();
    return viewAt(current_);
}

Ref<View> Carousel::viewAt(int index) {
    loadIfNeeded();
    for (const int place : viewsByPlace_.keys())
        if (indexAt(place) == index) return viewsByPlace_[place];
    return nullptr;
}

void Carousel::scrollTo(int index, double seconds) {
    // A finger on the track wins over a glide, but not over a jump.
    if (count() == 0 || (isDragging() && seconds > 0)) return;
    int place = index;
    if (isEndless()) {
        const int forward = wrapped(index - current_, count_);
        // Counts from the place now shown, which may be many rounds away from 0. Of 5 items, going
        // from 4 to 0 is 1 forward; from 0 to 3 is 3 forward, more than half, so it becomes 2
        // back.
        place = nearestPlace() + (2 * forward <= count_ ? forward : forward - count_);
    }
    track_->glideTo(offsetOf(place), seconds);
}

void Carousel::stop() {
    if (!isDragging()) track_->setContentOffset(offsetOf(nearestPlace()));
}

void Carousel::didTap(Recognizer& tap) {
    if (!(itemSize_.width() > 0)) return;
    const int place = int(std::floor(tap.location(track_).x() / itemSize_.width()));
    if (viewsByPlace_.contains(place) && delegate_) delegate_->carouselDidTap(*this, indexAt(place));
}
