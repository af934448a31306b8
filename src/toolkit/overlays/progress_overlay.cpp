/*
 * Covers a view, or the key window, with a shield that carries a small card: a spinner or a
 * progress circle above two labels, or the labels alone. The setters store their value in the
 * subviews and ask for a new layout, and layoutSubviews() sizes the card to fit its content.
 * hitTest() lets touches through to a way back below. hide(), called directly or by the timer of
 * hideAfter(), ends the overlay for good.
 */
#include "toolkit/overlays/progress_overlay.h"

#include "toolkit/controls/control_look.h"
#include "toolkit/controls/progress_circle.h"
#include "toolkit/controls/ring_spinner.h"
#include "toolkit/lists/scroll_view.h"
#include "toolkit/overlays/way_back.h"
#include "toolkit/window/window.h"

namespace {

constexpr QRectF indicatorFrame(0, 0, 36, 36);
constexpr double indicatorStroke = 3;
constexpr double widestText = 280;

// Climbs through the superviews, so that a hit on a label inside the button counts as well.
bool belongsToWayBack(Ref<View> view) {
    while (view && !view.as<WayBack>()) view = view->superview();
    return bool(view);
}

}  // namespace

Ref<ProgressOverlay> ProgressOverlay::show(const Ref<View>& host, bool animated, Mode mode) {
    const auto overlay = make<ProgressOverlay>(mode);
    const Ref<View> covered = host ? host : Ref<View>(Window::key());
    // With nothing to cover, the caller still gets an overlay whose setters work; it has no
    // superview, so isShown() is false.
    if (!covered) return overlay;
    overlay->cover(covered);
    // The customer may still swipe back from a page that waits.
    overlay->setTakesDrags(bool(covered.as<ScrollView>()));
    if (!animated) return overlay;
    // The start value is set outside any animation, so that the fade begins at 0 also when show()
    // is called within an animation block.
    Animation::without([&] { overlay->card_->setAlpha(0); });
    animate(ControlLook::changeSeconds, [&] { overlay->card_->setAlpha(1); });
    return overlay;
}

ProgressOverlay::ProgressOverlay(Mode mode) {
    setIdentifier("ProgressOverlay");
    card_ = addSubview(make<View>());
    card_->setCornerRadius(14);
    card_->setShadow(ControlLook::cardShadow);
    spinner_ = card_->addSubview(make<RingSpinner>(indicatorFrame));
    spinner_->setStroke(indicatorStroke);
    spinner_->setColor(ControlLook::accent);
    circle_ = card_->addSubview(make<ProgressCircle>(indicatorFrame));
    circle_->setStroke(indicatorStroke);
    circle_->setColor(ControlLook::accent);
    text_ = card_->addSubview(ControlLook::label({}, Font(15), {}));
    detail_ = card_->addSubview(ControlLook::label({}, {}, {}));
    // Comes last, because setMode() touches the card, the labels and both indicators.
    setMode(mode);
}

void ProgressOverlay::setMode(Mode mode) {
    mode_ = mode;
    const bool isText = mode == Mode::Text;
    card_->setBackground(isText ? ControlLook::darkCard : Qt::white);
    text_->setColor(isText ? Qt::white : ControlLook::ink);
    detail_->setColor(isText ? Qt::white : ControlLook::quietInk);
    detail_->setFont(isText ? text_->font() : Font(13));
    circle_->setHidden(mode != Mode::Progress);
    mode == Mode::Spinner ? spinner_->start() : spinner_->stop();
    setNeedsLayout();
}

QString ProgressOverlay::text() const {
    return text_->text();
}

void ProgressOverlay::setText(const QString& text) {
    text_->setText(text);
    setNeedsLayout();
}

QString ProgressOverlay::detail() const {
    return detail_->text();
}

void ProgressOverlay::setDetail(const QString& detail) {
    detail_->setText(detail);
    setNeedsLayout();
}

double ProgressOverlay::progress() const {
    return circle_->progress();
}

void ProgressOverlay::setProgress(double progress) {
    circle_->setProgress(progress, true);
}

void ProgressOverlay::setSquare(bool square) {
    isSquare_ = square;
    setNeedsLayout();
}

QRectF ProgressOverlay::cardFrame() {
    // A text set just before has only marked the layout as due; without this the frame would be
    // that of the old text.
    layoutIfNeeded();
    return card_->frame();
}

// Only where nothing else covers the way back.
Ref<View> ProgressOverlay::hitTest(QPointF point) {
    const Ref<View> hit = TouchShield::hitTest(point);
    if (!hit || !window()) return hit;
    // The overlay steps aside for the second search, as the window would otherwise find the
    // overlay again. It must be switched on again before the return, or the lock would be lost.
    setUserInteraction(false);
    const Ref<View> below = window()->hitTest(convert(point));
    setUserInteraction(true);
    return belongsToWayBack(below) ? below : hit;
}

void ProgressOverlay::hide(bool animated) {
    // The flag is set before the fade starts, so isShown() is false while the card can still be
    // seen.
    if (std::exchange(isHiding_, true)) return;
    end_.cancel();
    setUserInteraction(false);
    if (!animated) return removeFromSuperview();
    animate(ControlLook::changeSeconds, [this] { setAlpha(0); }, {this, &View::removeFromSuperview});
}

void ProgressOverlay::hideAfter(double seconds, bool animated) {
    // The latest call counts: after 5 seconds and then 2, the overlay goes after 2.
    end_.cancel();
    end_ = MainQueue::after(seconds, this, [this, animated] { hide(animated); });
}

void ProgressOverlay::layoutSubviews() {
    const Ref<View> wheel = indicator();
    const QSizeF padding = wheel ? QSizeF(22, 22) : QSizeF(18, 12);
    // A spinner in a view 320 wide leaves 320 - 88 = 232 for the text; the upper limit takes
    // effect from a width of 368.
    const double room = std::clamp(width() - 4 * padding.width(), indicatorFrame.width(), widestText);
    double inner = wheel ? wheel->width() : 0;
    for (const Ref<Label>& label : {text_, detail_}) inner = std::max(inner, label->sizeThatFits({room, 0}).width());

    // Both labels are stacked from 0 here and moved together below, once the size of the card is
    // known.
    double bottom = ControlLook::stack(*text_, 0, wheel ? wheel->height() : 0, inner, wheel ? 12 : 0);
    bottom = ControlLook::stack(*detail_, 0, bottom, inner, bottom > 0 ? 6 : 0);
    QSizeF size = QSizeF(inner, bottom) + 2 * padding;
    // Both sides become the longer one: 120 x 80 turns into 120 x 120.
    if (isSquare_) size = size.expandedTo(size.transposed());

    // Not simply the padding, since a square card has room to spare: content of 76 x 36 in 120 x
    // 120 starts at (22, 42).
    const QPointF corner((size.width() - inner) / 2, (size.height() - bottom) / 2);
    if (wheel) wheel->setOrigin({(size.width() - wheel->width()) / 2, corner.y()});
    for (const Ref<Label>& label : {text_, detail_}) label->setOrigin(label->origin() + corner);
    card_->setSize(size);
    card_->setCenter(uncoveredBounds().center());
}

// Null in text mode, which layoutSubviews() takes as the sign for the smaller padding and no gap
// above the text.
Ref<View> ProgressOverlay::indicator() const {
    if (mode_ == Mode::Spinner) return spinner_;
    return mode_ == Mode::Progress ? circle_ : nullptr;
}
