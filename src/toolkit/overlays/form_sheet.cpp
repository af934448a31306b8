/*
 * Takes a sheet once through its phases, from New to Closed; steps that come late check the phase
 * and do nothing when it has moved on. open() puts the sheet into a new window, adds the content,
 * lays out and animates the card in. close() animates it out, and didClose() takes the window
 * down. Layout runs from the stage through cardFrame(), while setAway() switches between the
 * resting and the hidden look. The content's appearance calls are made here by hand, because the
 * sheet does not forward its own.
 */
#include "toolkit/overlays/form_sheet.h"

#include "platform/queues/main_queue.h"
#include "toolkit/controls/control_look.h"
#include "toolkit/motion/animation.h"
#include "toolkit/overlays/touch_shield.h"
#include "toolkit/text/text_input.h"
#include "toolkit/view/button.h"
#include "toolkit/window/status_bar.h"
#include "toolkit/window/window.h"

namespace {

constexpr double slideSeconds = 0.3;

}  // namespace

// Hands its uncovered room to the sheet at each layout, so the card can give way to the keyboard.
class FormSheet::Stage : public TouchShield {
public:
    Callback<void(QRectF room)> onLayout;

protected:
    void layoutSubviews() override { onLayout(uncoveredBounds()); }
};

Ref<FormSheet> FormSheet::of(const Ref<ViewController>& screen) {
    if (!screen) return nullptr;
    return screen.as<FormSheet>() ? screen.as<FormSheet>() : screen->ancestor<FormSheet>();
}

void FormSheet::closeSheetOf(const Ref<ViewController>& screen, bool animated, Callback<> completion) {
    if (const Ref<FormSheet> sheet = of(screen)) return sheet->close(animated, completion);
    // Posted rather than called, so the completion comes after this call has returned.
    MainQueue::post(completion);
}

FormSheet::FormSheet(const Ref<ViewController>& content, QSizeF size) : content_(content), size_(size) {
    setFillsScreen(false);
    background_ = ControlLook::button({}, {}, {}, {this, [this] {
                                                       if (closesOnBackgroundTap_) close();
                                                   }});
    background_->setIdentifier("SheetBackground");
    background_->setBackground(ControlLook::dim);
    card_ = make<View>(QRectF({}, size));
    card_->setIdentifier("FormSheet");
    card_->setBackground(Qt::white);
    card_->setCornerRadius(ControlLook::cardRadius);
    card_->setClips(true);
}

Ref<View> FormSheet::loadView() {
    const auto stage = make<Stage>();
    stage->addSubview(background_);
    stage->addSubview(card_);
    stage->onLayout = {this, [this](QRectF room) {
                           background_->setFrame(view()->bounds());
                           card_->setFrame(cardFrame(room));
                           // Before addChild() and after didClose() the content is not the sheet's
                           // to resize.
                           if (content_->parent() == this) content_->view()->setFrame(card_->bounds());
                       }};
    return stage;
}

void FormSheet::setSize(QSizeF size) {
    size_ = size;
    arrange();
}

void FormSheet::setTopInset(double inset) {
    topInset_ = inset;
    arrange();
}

void FormSheet::setCornerRadius(double radius) {
    card_->setCornerRadius(radius);
}

// A sheet with an inset moves up as far as it can when the keyboard would hide it.
QRectF FormSheet::cardFrame(QRectF room) const {
    // The height is limited by the screen, not by the keyboard, so the card keeps its size when
    // keys come up. On a screen of 800 with a room from 20 to 800, a height of 620 leaves 160, and
    // without an inset the card stands at 20 + 80 = 100. If the room ends at 500, the rest is
    // negative and the card stands at 20.
    const QSizeF size = size_.boundedTo({room.width(), background_->height() - room.top()});
    const double lowest = room.height() - size.height();
    const bool isKeyboardUp = room.bottom() < background_->height();
    const double inset = !topInset_ ? lowest / 2 : isKeyboardUp ? std::min(*topInset_, lowest) : *topInset_;
    return {{(room.width() - size.width()) / 2, room.top() + std::max(0.0, inset)}, size};
}

void FormSheet::arrange() {
    // Before opening, a new value is just stored, and a card on its way out is left alone. Laying
    // out at once lets a surrounding animate() catch the change.
    if (!isOpen()) return;
    view()->setNeedsLayout();
    view()->layoutIfNeeded();
}

void FormSheet::open(bool animated, Callback<> presented) {
    // A later call opens nothing but still gets its completion.
    if (phase_ != Phase::New) return MainQueue::post(presented);
    phase_ = Phase::Opening;
    presented_ = presented;
    if (const Ref<TextInput> edited = TextInput::current()) edited->blur();

    const bool wasStatusBarHidden = StatusBar::isHidden();
    const auto window = make<Window>();
    if (const Ref<Window> below = Window::top()) window->setLevel(below->level());
    window->makeKeyAndVisible();
    window->setRoot(this);
    addChild(content_, card_);
    // Gives the content its size before it begins to appear. The sheet may be closed during these
    // steps, so the phase is asked again before going on.
    Animation::without([this] { arrange(); });
    if (phase_ == Phase::Opening) content_->beginAppearance(true, animated);
    // Every appearance decides about the status bar anew, but the opener has measured with it as it was.
    StatusBar::setHidden(wasStatusBarHidden);
    // The room may differ once the status bar is back as it was.
    Animation::without([this] { arrange(); });
    if (phase_ == Phase::Opening) comeIn(animated && entrance_ != Entrance::None ? slideSeconds : 0);
}

void FormSheet::comeIn(double seconds) {
    if (seconds == 0) return MainQueue::post(this, &FormSheet::didOpen);
    // Needs the card's frame from arrange(), since the hidden place is reckoned from it. Drop then
    // runs 14 too far and Bounce grows to 1.05, and both come back in another 0.12 seconds.
    Animation::without([this] { setAway(true); });
    const auto overshoot = [this] {
        setAway(false);
        if (entrance_ == Entrance::Drop) card_->setTransform(Transform::shifted(0, 14));
        if (entrance_ == Entrance::Bounce) card_->setTransform(Transform::scaled(1.05, 1.05));
    };
    const auto comeToRest = [this] {
        // A sheet closed meanwhile is already animating out.
        if (phase_ != Phase::Opening) return;
        if (card_->transform().isIdentity()) return didOpen();
        animate(0.12, [this] { card_->setTransform({}); }, {this, &FormSheet::didOpen});
    };
    animate({.seconds = seconds, .curve = Curve::EaseOut}, overshoot, {this, comeToRest});
}

void FormSheet::didOpen() {
    if (phase_ != Phase::Opening) return;
    phase_ = Phase::Open;
    content_->endAppearance();
    // Emptied before the call, so that close() does not post it again when the handler closes the
    // sheet.
    std::exchange(presented_, nullptr)();
}

void FormSheet::close(bool animated, Callback<> dismissed) {
    // A sheet that was never opened stays New and can still be opened.
    if (phase_ == Phase::New || phase_ == Phase::Closed) return MainQueue::post(dismissed);
    // The completion of a repeated call is kept too, but only the first call starts the closing.
    dismissed_.append(dismissed);
    if (std::exchange(phase_, Phase::Closing) == Phase::Closing) return;

    const Ref<FormSheet> self = this;
    MainQueue::post(std::exchange(presented_, nullptr));
    onWillDismiss(content_);
    if (presented()) dismiss(false);
    view()->setUserInteraction(false);
    content_->beginAppearance(false, animated);
    // What is shown over the key window from now on must not go with this one.
    view()->window()->resignKey();
    const double seconds = animated && entrance_ != Entrance::None ? slideSeconds : 0;
    animate({.seconds = seconds, .curve = Curve::EaseIn}, [this] { setAway(true); }, {this, &FormSheet::didClose});
}

void FormSheet::didClose() {
    phase_ = Phase::Closed;
    // Asked for before the sheet stops being the window's root.
    const Ref<Window> window = view()->window();
    // The content may have another parent by now; then its appearance is no longer the sheet's
    // affair.
    if (content_->parent() == this) {
        content_->endAppearance();
        content_->removeFromParent();
    }
    window->setRoot(nullptr);
    window->hide();
    onDismissed(content_);
    for (const Callback<>& completion : std::exchange(dismissed_, {})) completion();
}

void FormSheet::setAway(bool isAway) {
    background_->setAlpha(isAway ? 0 : 1);
    const bool slides = entrance_ != Entrance::Bounce && entrance_ != Entrance::None;
    card_->setAlpha(isAway && !slides ? 0 : 1);
    if (!isAway) return card_->setTransform({});
    // A card from 100 to 720 on a screen of 800 goes down by 700 or up by 720, just out of sight.
    // Bounce fades and shrinks instead.
    const double way = entrance_ == Entrance::FromBottom ? background_->height() - card_->y() : -card_->bottom();
    card_->setTransform(slides ? Transform::shifted(0, way) : Transform::scaled(0.7, 0.7));
}
