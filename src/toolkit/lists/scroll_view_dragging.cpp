// How a scroll view follows finger and wheel, and what it does when they let go.

#include "toolkit/lists/scroll_axis.h"
#include "toolkit/lists/scroll_view.h"
#include "toolkit/touch/gestures.h"

namespace {

constexpr double pageSeconds = 0.3;
constexpr double fastestFling = 8000;
// A listener that holds the offset past an edge must not keep the content flying for ever.
constexpr double longestFlightSeconds = 6;

}  // namespace

ScrollAxis ScrollView::rulesFor(Qt::Orientation axis) const {
    if (axis == Qt::Horizontal) return {minOffset().x(), maxOffset().x(), bounces_};
    return {minOffset().y(), maxOffset().y(), bounces_};
}

QPointF ScrollView::alongFreeAxes(QPointF vector) const {
    return {canScroll(Qt::Horizontal) ? vector.x() : 0, canScroll(Qt::Vertical) ? vector.y() : 0};
}

// The longer leg of the pan picks the axis, and a tie counts as vertical. A pan of (5, 3) asks for
// horizontal, so a view that can only scroll vertically lets it go.
bool ScrollView::mayBeginDragging() const {
    const QPointF way = pan_->translation(pan_->view());
    return canScroll(std::abs(way.x()) > std::abs(way.y()) ? Qt::Horizontal : Qt::Vertical);
}

// True only when a flight begun by the finger was stopped here. One begun by the wheel is stopped
// too and sets caught_, but answers false.
bool ScrollView::catchMotion() {
    // A page that the wheel turns goes on turning.
    if (!decelerating_ || (movedByWheel_ && paging_)) return false;
    stopScrolling();
    caught_ = true;
    return !movedByWheel_;
}

void ScrollView::followPan() {
    switch (pan_->state()) {
        case Recognizer::State::Began: return beginDragging();
        case Recognizer::State::Changed: return drag();
        // The last step comes before the release: endDragging() clears dragging_, after which
        // drag() does nothing, and releaseVelocity() may read the translation that drag() has just
        // stored.
        case Recognizer::State::Ended: drag(); return endDragging(releaseVelocity());
        default: return endDragging({});
    }
}

void ScrollView::beginDragging() {
    stopScrolling();
    dragging_ = true;
    movedByWheel_ = pan_->touch().isWheel;
    // From zero, so the drag() below also takes in the way the finger went before the pan was
    // recognised.
    followedTranslation_ = {};
    onBeginDragging();
    if (const auto delegate = delegate_.hold()) delegate->willBeginDragging(*this);
    drag();
}

// Step by step rather than from the start of the drag, so that an offset set meanwhile holds.
void ScrollView::drag() {
    if (!dragging_) return;
    const QPointF translation = pan_->translation(this);
    // The old translation minus the new one, because the offset runs against the finger: from 10
    // to 25 gives -15.
    const QPointF by = alongFreeAxes(std::exchange(followedTranslation_, translation) - translation);
    QPointF offset = contentOffset();
    if (by.x() != 0) offset.setX(rulesFor(Qt::Horizontal).dragged(offset.x(), by.x()));
    if (by.y() != 0) offset.setY(rulesFor(Qt::Vertical).dragged(offset.y(), by.y()));
    moveTo(offset);
}

QPointF ScrollView::releaseVelocity() const {
    // A notch of the wheel is far shorter than a page, and still means the next one.
    const bool turnsPage = paging_ && pan_->touch().isWheel;
    // The translation already followed serves as velocity. One of -3 gives -24000, is negated and
    // then clamped to 8000.
    const QPointF velocity = turnsPage ? followedTranslation_ * fastestFling : pan_->velocity(pan_->view());
    return alongFreeAxes({std::clamp(-velocity.x(), -fastestFling, fastestFling),
                          std::clamp(-velocity.y(), -fastestFling, fastestFling)});
}

void ScrollView::endDragging(QPointF velocity) {
    if (!std::exchange(dragging_, false)) return;
    onEndDragging();
    // The delegate hears whether the content will go on before it does. If a handler has started a
    // motion of its own, that one runs on and letGo() is left out.
    if (const auto delegate = delegate_.hold()) delegate->didEndDragging(*this, !isAtRest(velocity));
    if (!motion_.isRunning()) letGo(velocity);
}

QPointF ScrollView::pageOffset(QPointF velocity) const {
    return {rulesFor(Qt::Horizontal).pageOffset({contentOffset().x(), velocity.x()}, width()),
            rulesFor(Qt::Vertical).pageOffset({contentOffset().y(), velocity.y()}, height())};
}

bool ScrollView::isAtRest(QPointF velocity) const {
    // With paging, speed alone does not count: the view rests when the page chosen for this
    // velocity is where it already stands.
    if (paging_) return pageOffset(velocity) == contentOffset();
    return rulesFor(Qt::Horizontal).isAtRest({contentOffset().x(), velocity.x()}) &&
           rulesFor(Qt::Vertical).isAtRest({contentOffset().y(), velocity.y()});
}

void ScrollView::letGo(QPointF velocity) {
    if (isAtRest(velocity)) return endScrolling();
    if (paging_)
        glideTo(pageOffset(velocity), pageSeconds, Curve::EaseOut);
    else
        coast(velocity);
    decelerating_ = motion_.isRunning();
}

void ScrollView::coast(QPointF velocity) {
    const double friction = deceleration_ == Deceleration::Fast ? 10 : 2;
    // The step keeps its own velocity and flight time between calls, but reads the offset afresh,
    // so that one set by a handler is carried on from.
    const auto step = [this, velocity, friction, flown = 0.0](double seconds) mutable {
        const auto x = rulesFor(Qt::Horizontal).flown({contentOffset().x(), velocity.x()}, seconds, friction);
        const auto y = rulesFor(Qt::Vertical).flown({contentOffset().y(), velocity.y()}, seconds, friction);
        velocity = {x.velocity, y.velocity};
        flown += seconds;
        moveTo({x.offset, y.offset});
        // When decelerating_ is off after the move, the step leaves the motion alone and reports
        // no end.
        if (!decelerating_ || (!isAtRest(velocity) && flown < longestFlightSeconds)) return;
        motion_.stop();
        endScrolling();
    };
    motion_.runFreely({this, step});
}

void ScrollView::endScrolling() {
    decelerating_ = false;
    if (const auto delegate = delegate_.hold()) delegate->didEndScrolling(*this);
}
