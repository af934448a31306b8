/*
 * Covers a host with a background and a card, animates both in and out and leaves the host at the
 * end. Derived classes supply the card's frame through arrangeCard(). isOpen_ falls at the start
 * of closing, so a second close or choice is ignored while the card is still fading.
 */
#include "toolkit/overlays/popup.h"

#include "toolkit/controls/control_look.h"
#include "toolkit/motion/animation.h"
#include "toolkit/overlays/toast.h"
#include "toolkit/text/text_input.h"
#include "toolkit/touch/stray_taps.h"
#include "toolkit/view/button.h"
#include "toolkit/window/window.h"

namespace {

constexpr double margin = 10;

}  // namespace

Popup::Popup(Entrance entrance, bool dims) : entrance_(entrance), dims_(dims) {
    // It takes all touches of its host, so a raised bar must not look as if it could still be used.
    setZPosition(std::numeric_limits<double>::max());
    background_ = addSubview(make<Button>());
    background_->setIdentifier("PopupBackground");
    background_->onTap(this, &Popup::didTapOutside);
    card_ = addSubview(make<View>());
    // Without dimming the background stays clear but still catches taps, and the card's look is
    // left to the derived class.
    if (!dims) return;
    background_->setBackground(ControlLook::dim);
    card_->setBackground(Qt::white);
    card_->setCornerRadius(ControlLook::cardRadius);
    card_->setClips(true);
}

void Popup::open(const Ref<View>& host) {
    // It keeps its superview until leaveHost(), so it cannot be opened again while it is closing.
    if (superview()) return;
    isOpen_ = true;
    // Keys must not go on typing into a field behind the card.
    if (const Ref<TextInput> edited = TextInput::current(); edited && dims_) edited->blur();
    if (dims_) Toast::giveWay();

    if (host && !host.as<Window>()) {
        cover(host);
    } else {
        const auto own = make<Window>(Window::Kind::Alert);
        own->show();
        cover(own);
    }
    StrayTaps::frontChanges();
    // Layout comes first, because setAway() reckons the rise from the card's place.
    Animation::without([this] {
        layoutIfNeeded();
        setAway(true);
    });
    animate({.seconds = 0.25, .curve = Curve::EaseOut}, [this] { setAway(false); });
}

void Popup::close(bool animated) {
    if (!std::exchange(isOpen_, false)) return;
    const Ref<Popup> self = this;
    StrayTaps::frontChanges();
    endEditing();
    willLeave();
    // When animated, touches end at once: for the whole window if it is the popup's own, but in a
    // shared host for the popup alone, so the host can be used again.
    if (!animated) return leaveHost();
    (superview().as<Window>() ? superview() : Ref<View>(this))->setUserInteraction(false);
    animate({.seconds = ControlLook::changeSeconds, .curve = Curve::EaseIn}, [this] { setAway(true); },
            {this, &Popup::leaveHost});
}

void Popup::finish(Callback<> handler) {
    if (!isOpen_) return;
    const Ref<Popup> self = this;
    // The handler is a copy and does not depend on the button it came from. It runs while the card
    // is still animating out.
    close();
    handler();
}

void Popup::layoutSubviews() {
    background_->setFrame(bounds());
    card_->setFrame(arrangeCard(uncoveredBounds().adjusted(margin, margin, -margin, -margin)));
}

QRectF Popup::atBottom(QSizeF size, QRectF room) {
    return {{room.center().x() - size.width() / 2, room.bottom() - size.height()}, size};
}

QRectF Popup::beside(QRectF target, QSizeF size, QRectF room) {
    // A target at 100 and a height of 150 would put the card at -50, so it goes below. Where the
    // room is too small, its left and top edges win.
    const double above = target.top() - size.height();
    const double x = std::min(target.center().x() - size.width() / 2, room.right() - size.width());
    const double y = std::min(above >= room.top() ? above : target.bottom(), room.bottom() - size.height());
    return {{std::max(x, room.left()), std::max(y, room.top())}, size};
}

void Popup::setAway(bool isAway) {
    background_->setAlpha(isAway ? 0 : 1);
    // A rising card at 590 in a height of 800 starts 210 lower, just out of sight, and does not
    // fade.
    if (entrance_ == Entrance::Rise)
        return card_->setTransform(Transform::shifted(0, isAway ? height() - card_->y() : 0));
    card_->setAlpha(isAway ? 0 : 1);
    card_->setTransform(isAway ? Transform::scaled(0.92, 0.92) : Transform());
}

void Popup::leaveHost() {
    // Leaving the host drops its hold on the popup, which may be the last.
    const Ref<Popup> self = this;
    if (const auto own = superview().as<Window>()) own->hide();
    removeFromSuperview();
}
