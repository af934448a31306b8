#include "toolkit/lists/scroll_view.h"

#include "platform/core/per_app.h"
#include "toolkit/lists/scroll_indicator.h"
#include "toolkit/touch/gestures.h"
#include "toolkit/touch/touches.h"
#include "toolkit/view/view_state.h"
#include "toolkit/window/window.h"

namespace {

constexpr double glideSeconds = 0.3;

Ref<ScrollView> frontmostList(const Ref<View>& view, QRectF screen) {
    if (view->hidden() || view->alpha() <= faintestAlpha) return nullptr;
    const auto list = view.as<ScrollView>();
    if (list && list->scrollsToTop() && list->canScroll(Qt::Vertical) &&
        list->convert(list->bounds()).intersects(screen))
        return list;

    const auto children = view->subviews();
    for (auto child = children.rbegin(); child != children.rend(); ++child)
        if (auto found = frontmostList(*child, screen)) return found;
    return nullptr;
}

void scrollFrontmostListToTop() {
    const auto window = Window::top();
    if (const auto list = window ? frontmostList(window, window->bounds()) : nullptr)
        list->scrollTo({list->contentOffset().x(), list->minOffset().y()}, true);
}

// One listener serves all scroll views.
struct StatusBarWatch {
    struct Owner : Counted {};

    StatusBarWatch() {
        Touches::onStatusBarTap().add(owner.get(), [] { scrollFrontmostListToTop(); });
    }

    Ref<Owner> owner = make<Owner>();
};
PerApp<StatusBarWatch> statusBarWatch;

// The shortest way that brings a stretch into sight; its start wins when it is too long.
double shiftToShow(double start, double end, double seenStart, double seenEnd) {
    return std::min(std::max(0.0, end - seenEnd), start - seenStart);
}

}  // namespace

ScrollView::ScrollView(QRectF frame) : View(frame) {
    setClips(true);
    pan_ = addRecognizer(make<Pan>(Action(this, &ScrollView::followPan)));
    pan_->setTakesWheel(true);
    pan_->mayBegin = {this, &ScrollView::mayBeginDragging};
    pan_->catchesMotion = {this, &ScrollView::catchMotion};
    pan_->onMissed = {this, [this] {
                          if (std::exchange(caught_, false)) letGo({});
                      }};
    *statusBarWatch;
}

ScrollView::~ScrollView() = default;

void ScrollView::setContentSize(QSizeF size) {
    if (size == contentSize_) return;
    const Ref<ScrollView> held = this;
    contentSize_ = size;
    onContentSize(size);
}

QMarginsF ScrollView::allInsets() const {
    return std::accumulate(reserved_.begin(), reserved_.end(), insets_);
}

QPointF ScrollView::minOffset() const {
    const QMarginsF insets = allInsets();
    return {0 - insets.left(), 0 - insets.top()};
}

QPointF ScrollView::maxOffset() const {
    const QMarginsF insets = allInsets();
    const QPointF min = minOffset();
    return {std::max(min.x(), contentSize_.width() + insets.right() - width()),
            std::max(min.y(), contentSize_.height() + insets.bottom() - height())};
}

QPointF ScrollView::nearestRest(QPointF offset) const {
    const QPointF min = minOffset(), max = maxOffset();
    return {std::clamp(offset.x(), min.x(), max.x()), std::clamp(offset.y(), min.y(), max.y())};
}

void ScrollView::setContentOffset(QPointF offset) {
    // A correction from inside didScroll belongs to the running motion, which still has to spring back.
    if (!telling_) stopScrolling();
    moveTo(offset);
}

void ScrollView::moveTo(QPointF offset) {
    if (offset == contentOffset()) return;
    const Ref<ScrollView> held = this;
    setBoundsOrigin(offset);
    offsetChanged();
    for (const auto& indicator : std::as_const(indicators_))
        if (indicator->alpha() > 0) indicator->follow(*this);
    if (dragging_ || decelerating_) flashIndicators();
    if (telling_) return;

    // What a listener changes is told once more and no further, so that two of them cannot chase each other.
    telling_ = true;
    tellOffset();
    if (contentOffset() != offset) tellOffset();
    telling_ = false;
}

void ScrollView::tellOffset() {
    onOffset(contentOffset());
    if (const auto delegate = delegate_.hold()) delegate->didScroll(*this);
}

void ScrollView::scrollTo(QPointF offset, bool animated) {
    if (animated && !Animation::isInBlock()) return glideTo(offset, glideSeconds);
    setContentOffset(offset);
}

void ScrollView::glideTo(QPointF offset, double seconds, Curve curve) {
    stopScrolling();
    const auto step = [this, from = contentOffset(), offset](double part) {
        moveTo(part == 1 ? offset : from + (offset - from) * part);
        if (part == 1) endScrolling();
    };
    motion_.run(seconds, curve, {this, step});
}

void ScrollView::scrollRectToVisible(QRectF rect, bool animated) {
    const QRectF seen = uncoveredBounds();
    const QPointF shift(shiftToShow(rect.left(), rect.right(), seen.left(), seen.right()),
                        shiftToShow(rect.top(), rect.bottom(), seen.top(), seen.bottom()));
    if (!shift.isNull()) scrollTo(nearestRest(contentOffset() + shift), animated);
}

void ScrollView::stopScrolling() {
    motion_.stop();
    decelerating_ = false;
    caught_ = false;
}

void ScrollView::returnToEdges(bool animated) {
    const QPointF rest = nearestRest(contentOffset());
    if (dragging_ || rest == contentOffset()) return;
    if (!animated) return setContentOffset(rest);
    animate(glideSeconds, [&] { setContentOffset(rest); });
}

bool ScrollView::scrollEnabled() const {
    return pan_->enabled();
}

void ScrollView::setScrollEnabled(bool enabled) {
    pan_->setEnabled(enabled);
}

bool ScrollView::canScroll(Qt::Orientation axis) const {
    if (!scrollEnabled()) return false;
    if (axis == Qt::Vertical && alwaysBounces_ && bounces_) return true;
    const QPointF range = maxOffset() - minOffset();
    return (axis == Qt::Vertical ? range.y() : range.x()) > 0.5;
}

void ScrollView::setIndicators(bool shown) {
    showsIndicators_ = shown;
    if (shown) return;
    for (const auto& indicator : std::exchange(indicators_, {})) indicator->removeFromSuperview();
}

void ScrollView::flashIndicators() {
    if (!showsIndicators_) return;
    for (const auto axis : {Qt::Horizontal, Qt::Vertical}) {
        if (!canScroll(axis)) continue;
        auto& indicator = indicators_[axis];
        if (!indicator) addLayer(indicator = make<ScrollIndicator>(axis));
        indicator->follow(*this);
        indicator->flash();
    }
}

Image ScrollView::contentPicture(double scale) {
    layoutIfNeeded();
    if (contentSize_.isEmpty()) return {};

    // The offset changes unheard: for the screen nothing has scrolled.
    const auto lookAt = [this](QRectF part) {
        setSize(part.size());
        setBoundsOrigin(part.topLeft());
        offsetChanged();
    };
    const QRectF seen = bounds();
    for (const auto& indicator : std::as_const(indicators_)) indicator->setHidden(true);
    lookAt({{}, contentSize_});
    const Image whole = picture(scale);
    lookAt(seen);
    layoutIfNeeded();
    return whole;
}
